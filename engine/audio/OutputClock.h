/// Tells how far the audio device has come, smoothly, from its jittery requests for blocks.
#pragma once

#include <cstdint>

namespace engine {

/// A delay-locked loop: it learns the device's true rate and averages out when the requests come.
/// Times are seconds of a steady clock.
class OutputClock {
public:
    explicit OutputClock(double sampleRate) : secondsPerFrame(1 / sampleRate) {}

    /// The device asks at `now` for the `frames` frames from `firstFrame` on.
    void OnBlock(double now, std::int64_t firstFrame, int frames);
    /// The frame that is handed over at `now`. Half a block late, so that late requests don't stop it.
    double FrameAt(double now) const;
    /// The device pauses: it says nothing until the next block.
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
