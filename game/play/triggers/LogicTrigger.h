/// Connects the objects of a stage without code. The scene lists calls, which are made when the object appears, when it
/// disappears, and when it is triggered.
///
///     Gate
///         +LogicTrigger  OnEnableEvent=[Lamp:Object.SetActive(yes)]  delayTime_5_3=0.5
#pragma once

#include "engine/object/Event.h"
#include "engine/object/Routine.h"
#include "engine/physics/Contacts.h"
#include "engine/view/Quality.h"
#include "game/core/BaseObjectUpdateManager.h"
#include "game/core/DoTrigger.h"
#include "game/data/GameMode.h"

#include <string>
#include <vector>

namespace rvx {

class LogicTrigger : public DoTrigger {
public:
    void Describe(engine::Describer&);

    engine::Event<> OnTrigger, OnStart, OnEnableEvent;
    engine::Event<> OnDisableEvent, OnDestroyEvent; ///< never delayed
    /// Seconds. If the object is deactivated meanwhile, nothing is called.
    float delayTime_5_3 = 0;

    void Trigger() override { Invoke(&LogicTrigger::OnTrigger); }

    void OnStarted() override { Invoke(&LogicTrigger::OnStart); }
    void OnEnabled() override { Invoke(&LogicTrigger::OnEnableEvent); }
    void OnDisabled() override { OnDisableEvent(); }
    void OnDestroyed() override { OnDestroyEvent(); }

private:
    using Calls = engine::Event<> LogicTrigger::*;

    void Invoke(Calls calls);
    static engine::Routine DelayedInvoke(engine::Ref<LogicTrigger> trigger, Calls calls);
};

/// Triggers when it starts, if the song is played at one of these difficulties.
class DifficultyTrigger : public LogicTrigger {
public:
    void Describe(engine::Describer&);
    std::vector<Difficulty> difficultyLevels;
    void OnStarted() override;
};

/// Triggers when it starts, if the player has chosen one of these quality levels.
class QualityTrigger : public LogicTrigger {
public:
    void Describe(engine::Describer&);
    std::vector<engine::QualityLevel> qualityLevels;
    void OnStarted() override;
};

/// Triggers when its event is sent by any object of the scene.
class EventTrigger : public LogicTrigger {
public:
    void Describe(engine::Describer&);

    std::string eventName;

    void CheckAndTrigger(std::string_view sent);
    void SendEvent(std::string sent);

    void OnEnabled() override;
    void OnDisabled() override;
};

/// Sends events to the EventTriggers of the scene. Each scene that uses events needs one.
class EventTriggerManager : public BaseObjectUpdateManager<EventTrigger> {
public:
    void Describe(engine::Describer&);
    static inline engine::Ref<EventTriggerManager> instance; ///< the last one that was created

    /// Calls the triggers of this event before it returns.
    void SendEvent(std::string eventName);

    void OnCreated() override { instance = this; }
    void OnFrame() override {}

private:
    bool isCircle = false; ///< events trigger each other endlessly, so the remaining ones are dropped
};

/// Triggers when the box collider of its object touches that of another detector.
class ColliderDetector : public engine::Component, public engine::IContactListener {
public:
    void Describe(engine::Describer&);

    TriggerList triggers, triggersExit; ///< called when the boxes begin to touch, and when they part
    std::string myID;
    std::vector<std::string> otherIDs; ///< ids of the detectors to which it reacts; the other detector has its own list

    void FireEnterTriggers() { TriggerAll(triggers); }
    void FireExitTriggers() { TriggerAll(triggersExit); }

    void OnContactStarted(engine::BoxCollider2D& other) override;
    void OnContactEnded(engine::BoxCollider2D& other) override;

private:
    bool Accepts(const engine::BoxCollider2D& other) const;
};

} // namespace rvx
