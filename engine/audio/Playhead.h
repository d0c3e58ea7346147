/// Calculates the position of a sound in its clip from the number of frames that the mixer has put out. The audio
/// thread and the game use the same calculation, so that the samples and the game's time can't drift apart.
#pragma once

#include <cmath>
#include <cstdint>

namespace engine {

struct Playhead {
    std::int64_t start = 0; ///< output frame from which this playhead applies
    double position = 0;    ///< clip frame at that moment
    double step = 1;        ///< clip frames for each output frame
    std::int64_t end = 0;   ///< clip frame at which the sound ends, unless it loops
    std::int64_t loopStart = 0, loopEnd = 0;

    bool Loops() const { return loopEnd > loopStart; }
    /// Returns the position as if the sound didn't loop. `Wrap` converts it to a position in the clip.
    double Unrolled(double output) const { return position + (output - static_cast<double>(start)) * step; }
    std::int64_t Wrap(std::int64_t frame) const
    {
        return Loops() && frame >= loopEnd ? loopStart + (frame - loopStart) % (loopEnd - loopStart) : frame;
    }
    double PositionAt(double output) const
    {
        double unrolled = Unrolled(output);
        if (Loops() && unrolled >= static_cast<double>(loopEnd))
            return static_cast<double>(loopStart) +
                   std::fmod(unrolled - static_cast<double>(loopStart), static_cast<double>(loopEnd - loopStart));
        return unrolled;
    }
    bool HasEndedAt(double output) const { return !Loops() && Unrolled(output) >= static_cast<double>(end); }
};

} // namespace engine
