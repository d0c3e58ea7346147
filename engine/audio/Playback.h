/// One sound that a source plays or holds, as the main thread knows it.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/Playhead.h"

#include <array>

namespace engine {

struct Playback {
    enum class State { Stopped, Paused, Playing };

    AudioClipRef clip;
    State state = State::Stopped;
    std::int64_t rest = 0;                   ///< clip frame at which it stands, or begins with the next commit
    std::int64_t first = 0, end = 0;         ///< the stretch of the clip that it plays
    std::int64_t loopStart = 0, loopEnd = 0; ///< a loop when the end lies behind the start
    float volume = 1;                        ///< a factor beside the source's volume
    bool begins = false;                     ///< started or moved in this frame, not yet handed to the mixer
    std::uint64_t voice = 0;                 ///< the mixer's number for it

    /// The whole clip, from its beginning.
    void Hold(AudioClipRef newClip);
    /// Stands at `frame` from now on, and plays on from there if it plays.
    void MoveTo(std::int64_t frame);
    /// Stops its way through the clip exactly where `output` sees it.
    void RestAt(double output, State newState);
    /// The clip frame that `output` sees.
    double PositionAt(double output) const;
    bool HasEndedAt(double output) const;

    /// A new speed or loop takes effect with samples that the output clock has yet to reach: until then the earlier
    /// heads hold.
    void Follow(const Playhead& head);
    const Playhead& Newest() const { return heads[headCount - 1]; }

private:
    std::array<Playhead, 4> heads;
    std::size_t headCount = 0;
};

} // namespace engine
