/// Finds where sounds begin in a clip: drums, notes, syllables.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/object/Routine.h"

#include <atomic>

namespace engine {

struct RhythmAnalysis {
    std::vector<float> onsets; ///< seconds
};

class RhythmAnalyzer : public Component {
public:
    void Describe(Describer&);

    Event<> onInitialized; ///< raised when the first part is analysed, unless it is the whole clip

    /// Analyses a clip in the background. The result first gets the sounds of the first `firstSeconds`, later those of
    /// the whole clip. A new call ends an earlier one.
    std::shared_ptr<const RhythmAnalysis> Analyze(AudioClipRef clip, float firstSeconds);
    bool IsDone() const { return isDone; }

    void OnDisabled() override { End(); }

private:
    using Wanted = std::shared_ptr<std::atomic<bool>>;

    Routine AnalyzeParts(AudioClipRef clip, float firstSeconds, std::shared_ptr<RhythmAnalysis> result, Wanted wanted);
    void End();

    RoutineRef running;
    Wanted isWanted; ///< false tells the worker to stop
    bool isDone = false;
};

} // namespace engine
