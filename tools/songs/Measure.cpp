#include "tools/songs/Measure.h"

#include "tools/songs/Effects.h"

#include <algorithm>
#include <ebur128.h>

namespace rvx::songs {

Loudness MeasureLoudness(const Stereo& sound)
{
    ebur128_state* state = ebur128_init(2, sampleRate, EBUR128_MODE_I | EBUR128_MODE_LRA | EBUR128_MODE_TRUE_PEAK);
    std::vector<float> frames(sound.Frames() * 2);
    for (size_t i = 0; i < sound.Frames(); i++) {
        frames[2 * i] = sound.left[i];
        frames[2 * i + 1] = sound.right[i];
    }
    ebur128_add_frames_float(state, frames.data(), sound.Frames());
    Loudness loudness;
    ebur128_loudness_global(state, &loudness.integrated);
    ebur128_loudness_range(state, &loudness.range);
    double left = 0, right = 0;
    ebur128_true_peak(state, 0, &left);
    ebur128_true_peak(state, 1, &right);
    loudness.truePeak = 20 * std::log10(std::max({left, right, 1e-9}));
    ebur128_destroy(&state);
    return loudness;
}

double LoudnessBetween(const Stereo& sound, double from, double to)
{
    size_t first = std::min(sound.Frames(), static_cast<size_t>(from * sampleRate));
    size_t last = std::min(sound.Frames(), static_cast<size_t>(to * sampleRate));
    Stereo part;
    part.left.assign(sound.left.begin() + first, sound.left.begin() + last);
    part.right.assign(sound.right.begin() + first, sound.right.begin() + last);
    return MeasureLoudness(part).integrated;
}

std::array<double, 10> OctaveLevels(const Stereo& sound)
{
    auto power = [](const std::vector<float>& samples) {
        double sum = 1e-12;
        for (float x : samples)
            sum += x * x;
        return sum;
    };
    std::array<double, 10> levels{};
    double whole = power(sound.left);
    for (size_t i = 0; i < levels.size(); i++) {
        Biquad first = Biquad::BandPass(31.25 * (1 << i), 1.2), second = first;
        std::vector<float> octave;
        octave.reserve(sound.Frames());
        for (float x : sound.left)
            octave.push_back(static_cast<float>(second.Run(first.Run(x))));
        levels[i] = 10 * std::log10(power(octave) / whole);
    }
    return levels;
}

Stereo Sum(const Stereo& a, const Stereo& b)
{
    Stereo sum(std::max(a.Frames(), b.Frames()));
    sum.Add(a);
    sum.Add(b);
    return sum;
}

std::optional<double> FindOnset(const Stereo& sound, double expected, double reach)
{
    constexpr size_t step = sampleRate / 1000;
    // The level of the next four milliseconds against the twelve before.
    auto power = [&](size_t from, size_t to) {
        double sum = 1e-7;
        for (size_t i = from; i < to; i++)
            sum += sound.left[i] * sound.left[i] + sound.right[i] * sound.right[i];
        return sum / (to - from);
    };
    std::optional<double> onset;
    double steepest = 2; // a doubling is the least that counts
    for (double time = expected - reach; time <= expected + reach; time += 0.001) {
        double frame = time * sampleRate;
        if (frame < 12 * step || frame + 4 * step > sound.Frames())
            continue;
        size_t at = static_cast<size_t>(frame);
        double rise = power(at, at + 4 * step) / power(at - 12 * step, at);
        if (rise > steepest) {
            steepest = rise;
            onset = time;
        }
    }
    return onset;
}

} // namespace rvx::songs
