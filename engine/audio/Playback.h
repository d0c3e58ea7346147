/// One sound of a source: its clip, state and position, as the main thread knows them.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/Playhead.h"

#include <array>

namespace engine {

struct Playback {
    enum class State { Stopped, Paused, Playing };

    AudioClipRef clip;
    State state = State::Stopped;
    /// The clip frame where the sound is stopped or paused, or starts with the next commit.
    std::int64_t startFrame = 0;
    std::int64_t first = 0, end = 0;         ///< the part of the clip that is played
    std::int64_t loopStart = 0, loopEnd = 0; ///< loops if loopEnd > loopStart
    float volume = 1;                        ///< multiplied by the source's volume
    double silence = 0;                      ///< seconds for which the sound goes on after the end of its clip
    bool begins = false;                     ///< started or moved, but not yet passed to the mixer
    std::uint64_t voice = 0;                 ///< number of its voice in the mixer

    /// Sets the clip and moves to its beginning. The whole clip will be played, without a loop.
    void Hold(AudioClipRef newClip);
    /// Moves to a frame of the clip. If the sound is playing, it continues from there.
    void MoveTo(std::int64_t frame);
    /// Sets the new state, and stays at the clip frame that is heard at the output frame `output`.
    void RestAt(double output, State newState);
    /// Returns the clip frame that is heard at an output frame.
    double PositionAt(double output) const;
    bool HasEndedAt(double output) const;

    /// Adds a playhead with a new speed or loop. The output clock reaches its first sample only later; until then the
    /// earlier playheads apply.
    void Follow(const Playhead& head);
    const Playhead& Newest() const { return heads[headCount - 1]; }

private:
    std::array<Playhead, 4> heads;
    std::size_t headCount = 0;
};

} // namespace engine
