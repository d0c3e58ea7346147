/// Reads stereo samples at any speed, with a windowed sinc filter. At higher speeds the filter passes lower frequencies
/// only, which prevents aliasing.
#pragma once

#include <vector>

namespace engine {

class Resampler {
public:
    static constexpr int Taps = 16;
    static constexpr int Before = Taps / 2 - 1; ///< frames that are read before the position; one less than after it

    Resampler();

    /// Writes `count` frames. The first position has a whole and a fractional part: `input` starts `Before` frames
    /// before the whole part, and `fraction` is the other one.
    void Run(const float* input, double fraction, double step, float* output, int count) const;

private:
    static constexpr int Phases = 128;
    /// The weights for one fractional position, and their differences to the weights of the next phase.
    struct Phase {
        alignas(16) float weight[Taps], slope[Taps];
    };
    struct Band {
        double highestStep;
        std::vector<Phase> phases;
    };
    std::vector<Band> bands;
};

} // namespace engine
