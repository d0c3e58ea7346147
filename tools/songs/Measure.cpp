/*
 * Measures finished sounds. Loudness and true peaks come from libebur128, and the functions that
 * compare or cut sounds pass their excerpts through MeasureLoudness. The spectrum comes from
 * band-pass filters, while silences and onsets are found directly in the samples. The functions
 * share no state, and times in seconds are converted to frames with sampleRate.
 */
#include "tools/songs/Measure.h"

#include "tools/songs/Effects.h"

#include <algorithm>
#include <ebur128.h>

namespace rvx::songs {

Loudness MeasureLoudness(const Stereo& sound)
{
    ebur128_state* state = ebur128_init(2, sampleRate, EBUR128_MODE_I | EBUR128_MODE_LRA | EBUR128_MODE_TRUE_PEAK);
    // The library expects the samples of both channels in turn.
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
    // The lower bound keeps the logarithm finite: complete silence gives -180 dB.
    loudness.truePeak = 20 * std::log10(std::max({left, right, 1e-9}));
    ebur128_destroy(&state);
    return loudness;
}

double LoudnessBetween(const Stereo& sound, double from, double to)
{
    // Times past the end are moved to the end. `from` must not be negative or later than `to`.
    size_t first = std::min(sound.Frames(), static_cast<size_t>(from * sampleRate));
    size_t last = std::min(sound.Frames(), static_cast<size_t>(to * sampleRate));
    Stereo part;
    part.left.assign(sound.left.begin() + first, sound.left.begin() + last);
    part.right.assign(sound.right.begin() + first, sound.right.begin() + last);
    return MeasureLoudness(part).integrated;
}

// Picks the tenths of a second in which the left channel of the voices exceeds a threshold, and
// joins them. The same blocks are taken from both tracks, so the band's level in pauses of the
// singing has no influence. The band must reach as far as the last block that is sung.
std::optional<double> VoicesAgainst(const Stereo& band, const Stereo& voices, double from, double to)
{
    constexpr size_t block = sampleRate / 10;
    constexpr float sings = 0.02f;
    size_t last = std::min(voices.Frames(), static_cast<size_t>(to * sampleRate));
    Stereo sungBand, sungVoices;
    auto copy = [](const Stereo& sound, size_t first, Stereo& out) {
        out.left.insert(out.left.end(), sound.left.begin() + first, sound.left.begin() + first + block);
        out.right.insert(out.right.end(), sound.right.begin() + first, sound.right.begin() + first + block);
    };
    for (size_t first = static_cast<size_t>(from * sampleRate); first + block <= last; first += block) {
        auto begin = voices.left.begin() + first;
        if (std::any_of(begin, begin + block, [](float x) { return std::abs(x) > sings; })) {
            copy(band, first, sungBand);
            copy(voices, first, sungVoices);
        }
    }
    // Integrated loudness is built from blocks of 400 ms, so a very short excerpt would give no
    // useful value.
    if (sungVoices.Frames() < sampleRate / 2)
        return std::nullopt;
    return MeasureLoudness(sungVoices).integrated - MeasureLoudness(sungBand).integrated;
}

std::vector<BandLevel> ThirdLevels(const Stereo& sound)
{
    std::vector<BandLevel> levels;
    // Counts thirds of an octave from 1 kHz: -13 gives about 50 Hz, 0 gives 1000 Hz and 11 about
    // 12.7 kHz.
    for (int third = -13; third <= 11; third++) {
        double hertz = 1000 * std::exp2(third / 3.0);
        // Two equal filters in a row separate the bands more sharply than one. The copy is made
        // before any sample runs through, so each has its own state.
        Biquad first = Biquad::BandPass(hertz, 3.5), second = first;
        double sum = 1e-12;
        for (size_t i = 0; i < sound.Frames(); i++) {
            double x = second.Run(first.Run((sound.left[i] + sound.right[i]) * 0.5));
            sum += x * x;
        }
        levels.push_back({hertz, 10 * std::log10(sum / static_cast<double>(std::max<size_t>(sound.Frames(), 1)))});
    }
    return levels;
}

std::vector<Silence> FindSilences(const Stereo& sound, double end)
{
    constexpr float nothing = 0.0015f;
    constexpr double breath = 0.3;
    std::vector<Silence> silences;
    size_t frames = std::min(sound.Frames(), static_cast<size_t>(end * sampleRate)), since = 0;
    // Goes one step past the last frame, so that a silence that lasts until the end is also
    // closed. The check of `i < frames` comes first and prevents a read beyond the samples.
    for (size_t i = 0; i <= frames; i++) {
        if (i < frames && std::abs(sound.left[i]) < nothing && std::abs(sound.right[i]) < nothing)
            continue;
        double length = static_cast<double>(i - since) / sampleRate;
        if (length > breath)
            silences.push_back({static_cast<double>(since) / sampleRate, length});
        // After a loud frame 9 the silence starts at 10. If frame 20 is the next loud one, its
        // length is 20 - 10 = 10 frames.
        since = i + 1;
    }
    return silences;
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
    // Compares the level of the next four milliseconds with that of the twelve before.
    auto power = [&](size_t from, size_t to) {
        double sum = 1e-7;
        for (size_t i = from; i < to; i++)
            sum += sound.left[i] * sound.left[i] + sound.right[i] * sound.right[i];
        return sum / (to - from);
    };
    std::optional<double> onset;
    double steepest = 2; // the level must at least double
    for (double time = expected - reach; time <= expected + reach; time += 0.001) {
        double frame = time * sampleRate;
        // Both windows must lie inside the sound, so times too near its start or end are skipped.
        if (frame < 12 * step || frame + 4 * step > sound.Frames())
            continue;
        size_t at = static_cast<size_t>(frame);
        double rise = power(at, at + 4 * step) / power(at - 12 * step, at);
        // Of equally steep rises, the earliest is kept.
        if (rise > steepest) {
            steepest = rise;
            onset = time;
        }
    }
    return onset;
}

} // namespace rvx::songs
