/// Where in a clip a sound is, as a pure function of how many frames the mixer has put out. The audio thread and the
/// game both ask this function, so what is read and what is heard can't drift apart.
#pragma once

#include <cmath>
#include <cstdint>

namespace engine {

struct Playhead {
    std::int64_t start = 0; ///< output frame at which it began
    double position = 0;    ///< clip frame at that moment
    double step = 1;        ///< clip frames for each output frame
    std::int64_t end = 0;   ///< clip frame at which it is over, unless it loops
    std::int64_t loopStart = 0, loopEnd = 0;

    bool Loops() const { return loopEnd > loopStart; }
    /// Counts on through loops; `Wrap` leads back into the clip.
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
