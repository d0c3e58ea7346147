/*
 * Converts frames that the mixer puts out to frames of the clip. While a started sound has
 * playheads, the one that applies at the given output frame determines the position; otherwise
 * `startFrame` does. `MoveTo` drops the playheads, and `Follow` must add them in the order of
 * their starts, because the search goes back from the newest.
 */
#include "engine/audio/Playback.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Playback::Hold(AudioClipRef newClip)
{
    clip = std::move(newClip);
    first = loopStart = loopEnd = 0;
    end = clip ? clip->Frames() + std::llround(silence * clip->SampleRate()) : 0;
    MoveTo(0);
}

void Playback::MoveTo(std::int64_t frame)
{
    startFrame = frame;
    begins = state == State::Playing;
    headCount = 0;
}

void Playback::RestAt(double output, State newState)
{
    // Rounds up, so that the time doesn't go back, not even by a part of a sample.
    auto frame = static_cast<std::int64_t>(std::ceil(PositionAt(output) - 1e-6));
    // `PositionAt` needs the old state and `MoveTo` the new one, so the state changes between
    // them.
    state = newState;
    MoveTo(std::min(frame, clip ? std::max(clip->Frames(), end) : 0));
}

double Playback::PositionAt(double output) const
{
    if (state != State::Playing || begins || headCount == 0)
        return static_cast<double>(startFrame);
    std::size_t i = headCount - 1;
    while (i > 0 && output < static_cast<double>(heads[i].start))
        --i;
    // Before the oldest playhead starts, its first position applies.
    return heads[i].PositionAt(std::max(output, static_cast<double>(heads[i].start)));
}

bool Playback::HasEndedAt(double output) const
{
    return state == State::Playing && !begins && headCount > 0 && Newest().HasEndedAt(output);
}

void Playback::Follow(const Playhead& head)
{
    if (headCount > 0 && Newest().start == head.start) {
        heads[headCount - 1] = head;
        return;
    }
    if (headCount == heads.size()) {
        std::rotate(heads.begin(), heads.begin() + 1, heads.end());
        --headCount;
    }
    heads[headCount++] = head;
}

} // namespace engine
