/// Triggers something once, at a moment of the song, or so many seconds after a scene was opened.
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
    int numTriggerRandom = 0;                                             ///< so many of them at random; below 1 all
    engine::Ref<TimeLevelLoadTriggerManager> timeLevelLoadTriggerManager; ///< counts from the opening of the scene

    float TimeTrigger() const { return timeTrigger; }
    void CheckAndTrigger(float time);
    /// For a clock that may have gone back: it can trigger again then.
    void DebugCheckAndTrigger(float time);
    /// What lies before this time will not happen any more.
    void SkipAll(float time);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool isTriggered = false;
};

/// By the time of the song, while one is played.
class TimeMusicTriggerManager : public BaseObjectUpdateManager<TimeMusicTrigger> {
public:
    void Describe(engine::Describer&);
    static inline engine::Ref<TimeMusicTriggerManager> instance; ///< the newest

    void OnCreated() override { instance = this; }
    void OnFrame() override;
};

/// By the time since the scene was opened.
class TimeLevelLoadTriggerManager : public BaseObjectUpdateManager<TimeMusicTrigger> {
public:
    void Describe(engine::Describer&);
    static inline engine::Ref<TimeLevelLoadTriggerManager> instance; ///< the first; others remove themselves

    void OnCreated() override;
    void OnFrame() override;
};

} // namespace rvx
