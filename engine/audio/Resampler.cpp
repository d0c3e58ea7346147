#include "engine/audio/Resampler.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {
namespace {

constexpr double Pi = 3.14159265358979323846;

double Sinc(double x) { return std::abs(x) < 1e-9 ? 1 : std::sin(Pi * x) / (Pi * x); }

double Blackman(double x) // from -1 to 1
{
    return std::abs(x) >= 1 ? 0 : 0.42 + 0.5 * std::cos(Pi * x) + 0.08 * std::cos(2 * Pi * x);
}

/// The weights of the frames around a position that lies `fraction` behind the middle one. They add up to 1.
std::array<double, Resampler::Taps> Weights(double fraction, double cutoff)
{
    std::array<double, Resampler::Taps> weights;
    double sum = 0;
    for (int i = 0; i < Resampler::Taps; ++i) {
        double distance = i - Resampler::Before - fraction;
        weights[i] = Sinc(distance * cutoff) * Blackman(distance / (Resampler::Taps / 2));
        sum += weights[i];
    }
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
            auto next = Weights(static_cast<double>(p + 1) / Phases, 1 / step);
            for (int i = 0; i < Taps * 2; ++i) {
                band.phases[p].weight[i] = static_cast<float>(here[i / 2]);
                band.phases[p].slope[i] = static_cast<float>(next[i / 2] - here[i / 2]);
            }
        }
    }
}

void Resampler::Run(const float* input, double fraction, double step, float* output, int count) const
{
    using Vec4 = float __attribute__((vector_size(16)));
    struct Unaligned {
        Vec4 value;
    } __attribute__((packed, may_alias));

    if (step == 1 && fraction == 0) {
        std::copy_n(input + Before * 2, count * 2, output);
        return;
    }
    auto band =
        std::find_if(bands.begin(), bands.end() - 1, [&](const Band& b) { return step <= b.highestStep + 0.01; });
    const Phase* phases = band->phases.data();
    for (int i = 0; i < count; ++i) {
        double position = fraction + i * step;
        auto whole = static_cast<int>(position);
        auto phasePosition = static_cast<float>(position - whole) * Phases;
        int index = std::min(static_cast<int>(phasePosition), Phases - 1);
        float between = phasePosition - static_cast<float>(index);
        const Phase& phase = phases[index];
        const float* frames = input + whole * 2;

        Vec4 sum{};
        for (int t = 0; t < Taps * 2; t += 4) {
            Vec4 weight = *reinterpret_cast<const Vec4*>(phase.weight + t);
            Vec4 slope = *reinterpret_cast<const Vec4*>(phase.slope + t);
            sum += reinterpret_cast<const Unaligned*>(frames + t)->value * (weight + slope * between);
        }
        output[i * 2] = sum[0] + sum[2];
        output[i * 2 + 1] = sum[1] + sum[3];
    }
}

} // namespace engine
