/*
 * Prepares tables of filter weights once, so that reading needs little more than multiplications
 * and additions. The constructor fills one band for each of seven speeds. `Run` chooses a band by
 * the step, blends two neighbouring phases for each output frame, and sums 16 weighted input
 * frames.
 */
#include "engine/audio/Resampler.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

namespace engine {
namespace {

/// Two stereo frames, or four weights.
using Vec4 = float __attribute__((vector_size(16)));

Vec4 Load(const float* values)
{
    Vec4 loaded;
    std::memcpy(&loaded, values, sizeof loaded);
    return loaded;
}

constexpr double Pi = 3.14159265358979323846;

double Sinc(double x) { return std::abs(x) < 1e-9 ? 1 : std::sin(Pi * x) / (Pi * x); }

double Blackman(double x) // from -1 to 1
{
    return std::abs(x) >= 1 ? 0 : 0.42 + 0.5 * std::cos(Pi * x) + 0.08 * std::cos(2 * Pi * x);
}

/// Returns the weights of the frames around a position that lies `fraction` behind the middle frame. They add up to 1.
std::array<double, Resampler::Taps> Weights(double fraction, double cutoff)
{
    std::array<double, Resampler::Taps> weights;
    double sum = 0;
    for (int i = 0; i < Resampler::Taps; ++i) {
        double distance = i - Resampler::Before - fraction;
        weights[i] = Sinc(distance * cutoff) * Blackman(distance / (Resampler::Taps / 2));
        sum += weights[i];
    }
    // Keeps the level of a constant signal the same for each fraction and cutoff.
    for (double& weight : weights)
        weight /= sum;
    return weights;
}

} // namespace

Resampler::Resampler()
{
    for (double step : {1.0, 1.12, 1.25, 1.5, 2.0, 3.0, 4.0}) {
        Band& band = bands.emplace_back(Band{step, std::vector<Phase>(Phases)});
        for (int p = 0; p < Phases; ++p) {
            auto here = Weights(static_cast<double>(p) / Phases, 1 / step);
            // The last phase leads to the fraction 1, which equals the fraction 0 of the next
            // frame, so the weights don't jump there.
            auto next = Weights(static_cast<double>(p + 1) / Phases, 1 / step);
            for (int i = 0; i < Taps; ++i) {
                band.phases[p].weight[i] = static_cast<float>(here[i]);
                band.phases[p].slope[i] = static_cast<float>(next[i] - here[i]);
            }
        }
    }
}

// The input must hold `Taps` frames from the last whole position on: 100 frames with step 1.5 and
// fraction 0.5 end at 149, so they need 165.
void Resampler::Run(const float* input, double fraction, double step, float* output, int count) const
{
    if (step == 1 && fraction == 0) {
        std::copy_n(input + Before * 2, count * 2, output);
        return;
    }
    // A step of 1.005 still uses the first band, 1.05 the one for 1.12. The search leaves out the
    // last band, which serves all higher steps.
    auto band =
        std::find_if(bands.begin(), bands.end() - 1, [&](const Band& b) { return step <= b.highestStep + 0.01; });
    const Phase* phases = band->phases.data();
    for (int i = 0; i < count; ++i) {
        double position = fraction + i * step;
        auto whole = static_cast<int>(position);
        auto phasePosition = static_cast<float>(position - whole) * Phases;
        // At 2.3, `whole` is 2 and `phasePosition` 38.4: phase 38 plus 0.4 of its slope. Rounding
        // to float can give 128, which becomes phase 127 plus its whole slope.
        int index = std::min(static_cast<int>(phasePosition), Phases - 1);
        float between = phasePosition - static_cast<float>(index);
        const Phase& phase = phases[index];
        const float* frames = input + whole * 2;

        Vec4 even{}, odd{};
        for (int t = 0; t < Taps; t += 4) {
            Vec4 weight = Load(phase.weight + t) + Load(phase.slope + t) * between;
            // The samples alternate between left and right, so each weight is needed twice.
            even += Load(frames + t * 2) * __builtin_shufflevector(weight, weight, 0, 0, 1, 1);
            odd += Load(frames + t * 2 + 4) * __builtin_shufflevector(weight, weight, 2, 2, 3, 3);
        }
        Vec4 sum = even + odd;
        output[i * 2] = sum[0] + sum[2];
        output[i * 2 + 1] = sum[1] + sum[3];
    }
}

} // namespace engine
