/// A part of a song between two changes of tempo. Its tempo is toBpm. Exception: in the list that TempoOfNotes returns,
/// the tempo is fromBpm, and changes to toBpm at endTime.
#pragma once

#include <string>

namespace engine {
class Describer;
}

namespace rvx {

struct BPMInfo {
    static constexpr float OpenEnd = 999999; ///< endTime of the last part
    static constexpr int OpenCount = 999999; ///< curStepAtEndTime and curBeatAtEndTime of the last part

    BPMInfo() = default;
    BPMInfo(float startTime, float endTime, int fromBpm, int toBpm)
        : startTime(startTime), endTime(endTime), fromBpm(fromBpm), toBpm(toBpm)
    {}
    void Describe(engine::Describer&);

    float startTime = 0; ///< seconds
    float endTime = 0;
    int fromBpm = 0; ///< tempo before the change
    int toBpm = 0;
    int curStepAtStartTime = 0; ///< counted from the start of the song; a step is a quarter of a beat
    int curBeatAtStartTime = 0;
    int curStepAtEndTime = 0;
    int curBeatAtEndTime = 0;

    std::string ToString() const;
};

} // namespace rvx
