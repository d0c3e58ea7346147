/// Reads stereo samples at any speed: a windowed sinc, narrower the faster it goes, so that nothing folds back.
#pragma once

#include <vector>

namespace engine {

class Resampler {
public:
    static constexpr int Taps = 16;
    static constexpr int Before = Taps / 2 - 1; ///< frames that it reads before the position, and one more after it

    Resampler();

    /// Writes `count` frames. `input` starts `Before` frames before the whole part of the first position, `fraction` is
    /// the part behind the point.
    void Run(const float* input, double fraction, double step, float* output, int count) const;

private:
    static constexpr int Phases = 128;
    /// For each phase the weights, and their difference to the next phase.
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
