#include "tools/songs/Master.h"

#include "tools/songs/Effects.h"
#include "tools/songs/Measure.h"

#include <algorithm>
#include <deque>

namespace rvx::songs {

namespace {

void Scale(Stereo& sound, const std::vector<float>& gain)
{
    for (size_t i = 0; i < sound.Frames(); i++) {
        sound.left[i] *= gain[i];
        sound.right[i] *= gain[i];
    }
}

/// Returns the gain that keeps all peaks below the ceiling. It falls before a peak comes, and rises slowly after it.
std::vector<float> LimiterGain(const Stereo& band, const Stereo& voices, double loudness)
{
    constexpr size_t ahead = sampleRate * 3 / 1000;
    size_t frames = band.Frames();
    double ceiling = Gain(peakCeiling);
    std::vector<float> needed(frames + ahead, 1);
    for (size_t i = 0; i < frames; i++) {
        double peak = 0;
        for (auto [b, v] : {std::pair(band.left[i], voices.left[i]), std::pair(band.right[i], voices.right[i])})
            peak = std::max({peak, std::abs(b + v) * loudness, std::abs(b) * loudness, std::abs(v) * loudness});
        needed[i] = peak > ceiling ? static_cast<float>(ceiling / peak) : 1;
    }
    // Takes the lowest gain of the coming window, then its mean. So the gain falls smoothly and is low enough in time.
    std::vector<float> least(frames + ahead), gain(frames);
    std::deque<size_t> window;
    for (size_t i = frames + ahead; i-- > 0;) {
        while (!window.empty() && needed[window.back()] >= needed[i])
            window.pop_back();
        window.push_back(i);
        while (window.front() > i + ahead)
            window.pop_front();
        least[i] = needed[window.front()];
    }
    double release = 1 - std::exp(-1 / (0.09 * sampleRate)), held = 1, sum = 0;
    std::vector<float> slow(frames);
    for (size_t i = 0; i < frames; i++) {
        held = least[i] < held ? least[i] : held + release * (least[i] - held);
        slow[i] = static_cast<float>(held);
        sum += slow[i] - (i >= ahead ? slow[i - ahead] : 0);
        gain[i] = static_cast<float>(sum / std::min(i + 1, ahead) * loudness);
    }
    return gain;
}

} // namespace

void Colour(Stereo& band, Stereo& voices)
{
    constexpr double most = 5, share = 0.8;
    std::vector<BandLevel> levels = ThirdLevels(Sum(band, voices));
    auto wanted = [](double hertz) { return -2 * std::log2(hertz) - 2 * std::max(0.0, std::log2(hertz / 4000)); };
    double offset = 0;
    for (const BandLevel& third : levels)
        offset += (third.level - wanted(third.hertz)) / static_cast<double>(levels.size());
    // One filter for each octave, from the mean of its thirds. The lowest frequencies stay unchanged, because they
    // belong to the kick.
    for (size_t i = 3; i + 1 < levels.size(); i += 3) {
        double strays = 0;
        for (size_t third = i - 1; third <= i + 1; third++)
            strays += (levels[third].level - wanted(levels[third].hertz) - offset) / 3;
        Biquad filter = Biquad::Peak(levels[i].hertz, 1.1, std::clamp(-strays * share, -most, most));
        Filter(band, filter);
        Filter(voices, filter);
    }
}

void Master(Stereo& band, Stereo& voices, double loudness)
{
    // Limiting reduces the loudness again, so the gain is corrected up to two times.
    double gain = Gain(loudness - MeasureLoudness(Sum(band, voices)).integrated);
    for (int pass = 0; pass < 3; pass++) {
        Stereo limitedBand = band, limitedVoices = voices;
        std::vector<float> curve = LimiterGain(band, voices, gain);
        Scale(limitedBand, curve);
        Scale(limitedVoices, curve);
        double missing = loudness - MeasureLoudness(Sum(limitedBand, limitedVoices)).integrated;
        if (pass == 2 || std::abs(missing) < 0.1) {
            band = std::move(limitedBand);
            voices = std::move(limitedVoices);
            return;
        }
        gain *= Gain(missing);
    }
}

} // namespace rvx::songs
