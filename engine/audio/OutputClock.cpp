#include "engine/audio/OutputClock.h"

#include <cmath>

namespace engine {

void OutputClock::OnBlock(double now, std::int64_t firstFrame, int frames)
{
    constexpr double Bandwidth = 0.5;    // Hz: slow enough to smooth the jitter, fast enough to follow the device
    constexpr double LargestError = 0.1; // seconds; if it is larger, the device had paused, and the clock starts anew
    constexpr double Tau = 6.283185307179586;

    double error = now - nextBlockTime;
    if (!running || std::abs(error) > LargestError) {
        running = true;
        blockTime = now;
        nextBlockTime = now + frames * secondsPerFrame;
    } else {
        double omega = Tau * Bandwidth * frames * secondsPerFrame;
        blockTime = nextBlockTime;
        nextBlockTime += std::sqrt(2.0) * omega * error + frames * secondsPerFrame;
        secondsPerFrame += omega * omega * error / frames;
    }
    blockStart = firstFrame;
    blockFrames = frames;
}

double OutputClock::FrameAt(double now) const
{
    double part = (now - blockTime) / (nextBlockTime - blockTime);
    return static_cast<double>(blockStart) + (part - 0.5) * blockFrames;
}

} // namespace engine
