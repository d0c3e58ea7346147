/// Calculates a smooth position of the output from the irregular times at which the audio device requests blocks.
#pragma once

#include <cstdint>

namespace engine {

/// A delay-locked loop. It learns the device's real sample rate and evens out the times of the requests. Times are
/// seconds of a steady clock.
class OutputClock {
public:
    explicit OutputClock(double sampleRate) : secondsPerFrame(1 / sampleRate) {}

    /// Call this when the device requests a block: at the time `now`, `frames` frames from `firstFrame` on.
    void OnBlock(double now, std::int64_t firstFrame, int frames);
    /// Returns the frame that is sent to the output at the time `now`. It is half a block late, so that the clock
    /// doesn't stop when a request is late.
    double FrameAt(double now) const;
    /// Call this when the device pauses. The clock starts again with the next block.
    void Reset() { running = false; }
    bool IsRunning() const { return running; }

private:
    double secondsPerFrame;
    bool running = false;
    double blockTime = 0, nextBlockTime = 0;
    std::int64_t blockStart = 0;
    int blockFrames = 0;
};

} // namespace engine
