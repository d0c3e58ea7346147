/// Triggers something on chosen beats, steps and sections of the song: each time that their number, divided by
/// `num...`, leaves the remainder `num...Offset`.
#pragma once

#include "game/core/BaseObjectUpdateManager.h"
#include "game/core/DoTrigger.h"

namespace rvx {

class BeatTrigger : public engine::Component {
public:
    void Describe(engine::Describer&);

    int numLoop = 1, numLoopOffset = 0;
    TriggerList OnLoopTrigger; ///< for modes that count loops; songs don't have any
    int numSection = 1, numSectionOffset = 0;
    TriggerList OnSectionTrigger;
    int numBeat = 1, numBeatOffset = 0;
    TriggerList OnBeatTrigger;
    int numStep = 1, numStepOffset = 0;
    TriggerList OnStepTrigger;

    void CheckAndTrigger(int beat, int step, int section, int loop);
    void UpdateCurrent(int beat, int step, int section, int loop); ///< doesn't trigger anything

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Check(const char* what, int index, int last, int period, int offset, const TriggerList& list) const;

    int currentSectionIndex = 0, currentBeatIndex = 0, currentStepIndex = 0, currentLoopIndex = 0;
};

class BeatTriggerManager : public BaseObjectUpdateManager<BeatTrigger> {
public:
    void Describe(engine::Describer&);
    static inline engine::Ref<BeatTriggerManager> instance; ///< the last one that was created

    void OnCreated() override { instance = this; }
    void OnFrame() override;
};

} // namespace rvx
