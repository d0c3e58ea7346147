/// Triggers something once, either at a time of the song or some seconds after a scene was opened.
#pragma once

#include "game/core/BaseObjectUpdateManager.h"
#include "game/core/DoTrigger.h"

namespace rvx {

class TimeLevelLoadTriggerManager;

class TimeMusicTrigger : public engine::Component {
public:
    void Describe(engine::Describer&);

    float timeTrigger = 0; ///< seconds
    TriggerList listTrigger;
    /// Number of triggers that are chosen at random. Below 1, all of them are called.
    int numTriggerRandom = 0;
    /// If set, the time since the scene was opened counts, too.
    engine::Ref<TimeLevelLoadTriggerManager> timeLevelLoadTriggerManager;

    float TimeTrigger() const { return timeTrigger; }
    void CheckAndTrigger(float time);
    /// Like CheckAndTrigger, but if the time has gone back, the trigger can be called again.
    void DebugCheckAndTrigger(float time);
    /// If the time of this trigger is before `time`, it won't be called any more.
    void SkipAll(float time);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool isTriggered = false;
};

/// Follows the time of the song, during a play.
class TimeMusicTriggerManager : public BaseObjectUpdateManager<TimeMusicTrigger> {
public:
    void Describe(engine::Describer&);
    static inline engine::Ref<TimeMusicTriggerManager> instance; ///< the last one that was created

    void OnCreated() override { instance = this; }
    void OnFrame() override;
};

/// Follows the time since the scene was opened.
class TimeLevelLoadTriggerManager : public BaseObjectUpdateManager<TimeMusicTrigger> {
public:
    void Describe(engine::Describer&);
    static inline engine::Ref<TimeLevelLoadTriggerManager> instance; ///< the first one; others destroy themselves

    void OnCreated() override;
    void OnFrame() override;
};

} // namespace rvx
