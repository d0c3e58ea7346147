/// Wires the objects of a stage together without code: calls that stand in the scene are made when the object appears,
/// when it goes, and when somebody triggers it.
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
    float delayTime_5_3 = 0;                        ///< seconds; ends without a call when the object goes meanwhile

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

/// Triggers at its start when the song is played this hard.
class DifficultyTrigger : public LogicTrigger {
public:
    void Describe(engine::Describer&);
    std::vector<Difficulty> difficultyLevels;
    void OnStarted() override;
};

/// Triggers at its start when the player has chosen one of these.
class QualityTrigger : public LogicTrigger {
public:
    void Describe(engine::Describer&);
    std::vector<engine::QualityLevel> qualityLevels;
    void OnStarted() override;
};

/// Triggers when anybody in the scene sends the name of its event.
class EventTrigger : public LogicTrigger {
public:
    void Describe(engine::Describer&);

    std::string eventName;

    void CheckAndTrigger(std::string_view sent);
    void SendEvent(std::string sent);

    void OnEnabled() override;
    void OnDisabled() override;
};

/// Carries events from one EventTrigger to the others. One for each scene that uses them.
class EventTriggerManager : public BaseObjectUpdateManager<EventTrigger> {
public:
    void Describe(engine::Describer&);
    static inline engine::Ref<EventTriggerManager> instance; ///< the newest

    /// All have heard it when this returns.
    void SendEvent(std::string eventName);

    void OnCreated() override { instance = this; }
    void OnFrame() override {}

private:
    bool isCircle = false; ///< events send each other without end: the rest of them is dropped
};

/// Triggers when the box on its object meets that of a detector it reacts to.
class ColliderDetector : public engine::Component, public engine::IContactListener {
public:
    void Describe(engine::Describer&);

    TriggerList triggers, triggersExit; ///< when they meet, and when they part
    std::string myID;
    std::vector<std::string> otherIDs; ///< those it reacts to; the other side decides for itself

    void FireEnterTriggers() { TriggerAll(triggers); }
    void FireExitTriggers() { TriggerAll(triggersExit); }

    void OnContactStarted(engine::BoxCollider2D& other) override;
    void OnContactEnded(engine::BoxCollider2D& other) override;

private:
    bool Accepts(const engine::BoxCollider2D& other) const;
};

} // namespace rvx
