/*
 * Finds the times in a clip where many frequencies suddenly become louder. `Analyze` returns an
 * empty result at once, and a routine fills it in two parts, so that the beginning is ready early.
 * For each part, a background job compares the spectra of successive windows, and then the routine
 * searches all values so far for peaks. A shared flag tells the job to stop when the analysis ends
 * or another one begins.
 */
#include "engine/audio/RhythmAnalyzer.h"

#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/base/Workers.h"
#include "engine/object/Describe.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

extern "C" {
#include <libavutil/tx.h>
}

namespace engine {

DESCRIBE(RhythmAnalyzer)
{
    FIELDS(onInitialized)
    RUNTIME(isDone)
}

namespace {

constexpr int WindowSize = 1024;     ///< frames of the clip
constexpr double StepSeconds = 0.01; ///< between two windows

/// Measures how loud each frequency is in a window of the clip. The scale is logarithmic, like human hearing.
class Spectrum {
public:
    using Levels = std::array<float, WindowSize / 2>;

    Spectrum()
    {
        const float scale = 1;
        // The buffers are plain members without a special alignment, so the transform must accept
        // unaligned ones.
        if (av_tx_init(&context, &transform, AV_TX_FLOAT_RDFT, 0, WindowSize, &scale, AV_TX_UNALIGNED) < 0)
            throw std::runtime_error("no Fourier transform");
    }
    ~Spectrum() { av_tx_uninit(&context); }
    Spectrum(const Spectrum&) = delete;

    Levels Of(AudioClip& clip, std::int64_t first)
    {
        clip.Prepare(first, WindowSize);
        clip.Read(first, WindowSize, stereo.data());
        // Fades the window in and out, from 0 at its edge to 2 in its middle. Hard edges would
        // spread each tone over many frequencies.
        for (int i = 0; i < WindowSize; ++i)
            input[i] = (stereo[i * 2] + stereo[i * 2 + 1]) * (1 - std::cos(2 * Pi * i / WindowSize));
        transform(context, output.data(), input.data(), sizeof(float));
        Levels levels;
        // Silence gives 0 here, where a plain logarithm would give minus infinity.
        for (int i = 0; i < WindowSize / 2; ++i)
            levels[i] = std::log1p(std::hypot(output[i].re, output[i].im));
        return levels;
    }

private:
    AVTXContext* context = nullptr;
    av_tx_fn transform = nullptr;
    std::array<float, WindowSize * 2> stereo;
    std::array<float, WindowSize> input;
    std::array<AVComplexFloat, WindowSize / 2 + 1> output;
};

/// Returns how much louder the frequencies become from each window to the next, for the steps from `firstStep` to
/// `endStep`.
std::vector<float> MeasureRise(AudioClip& clip, int firstStep, int endStep, const std::atomic<bool>& isWanted)
{
    Spectrum spectrum;
    auto levelsAt = [&](int step) {
        // Centres the window on the time of the step: at 48000 Hz, step 100 reads from frame
        // 47488. The first windows begin before the clip, at negative frames.
        return spectrum.Of(clip, std::int64_t(step * StepSeconds * clip.SampleRate()) - WindowSize / 2);
    };
    std::vector<float> rise;
    // Starts one step early, so that the first value of a later part also has a predecessor and
    // the parts join without a gap.
    Spectrum::Levels before = levelsAt(firstStep - 1);
    for (int step = firstStep; step < endStep && isWanted; ++step) {
        const Spectrum::Levels now = levelsAt(step);
        float sum = 0;
        // Counts only increases. If one frequency rises by 0.5 and another falls by 0.5, the sum
        // is 0.5, so a new note shows even while an old one fades.
        for (std::size_t i = 0; i < now.size(); ++i)
            sum += std::max(now[i] - before[i], 0.0f);
        rise.push_back(sum / float(now.size()));
        before = now;
    }
    return rise;
}

/// Returns the times of peaks that stand out from the values around them.
std::vector<float> FindOnsets(const std::vector<float>& rise)
{
    constexpr int Near = 3, Around = 15; // steps
    constexpr float Factor = 1.6f, Least = 0.02f;
    std::vector<float> onsets;
    const int count = int(rise.size());
    for (int i = 0; i < count; ++i) {
        // Near both ends the ranges become shorter, and the average is divided by their real
        // length: for step 0 it covers 16 values, not 31.
        const auto at = [&](int step) { return rise.begin() + std::clamp(step, 0, count); };
        const auto first = at(i - Around), end = at(i + Around + 1);
        const float usual = std::accumulate(first, end, 0.0f) / float(end - first);
        // Of equal values the first is found, so a flat top gives one onset.
        const bool isPeak = std::max_element(at(i - Near), at(i + Near + 1)) == rise.begin() + i;
        // With a usual value of 0.05, a peak must exceed 0.1. The constant part keeps tiny changes
        // in near silence from counting.
        if (isPeak && rise[std::size_t(i)] > usual * Factor + Least)
            onsets.push_back(float(i * StepSeconds));
    }
    return onsets;
}

} // namespace

std::shared_ptr<const RhythmAnalysis> RhythmAnalyzer::Analyze(AudioClipRef clip, float firstSeconds)
{
    End();
    isDone = false;
    // Each analysis has its own flag. A job of the previous one may still be running, and its flag
    // must stay false.
    isWanted = std::make_shared<std::atomic<bool>>(true);
    auto result = std::make_shared<RhythmAnalysis>();
    running = Start(this, AnalyzeParts(std::move(clip), firstSeconds, result, isWanted));
    return result;
}

/// Stops the analysis. The result keeps what was found so far, and IsDone becomes true, so that waiting code continues.
void RhythmAnalyzer::End()
{
    if (isWanted)
        *isWanted = false;
    Stop(std::exchange(running, nullptr));
    isDone = true;
}

Routine RhythmAnalyzer::AnalyzeParts(AudioClipRef clip, float firstSeconds, std::shared_ptr<RhythmAnalysis> result,
                                     Wanted wanted)
{
    const int end = int(clip->Length() / StepSeconds);
    std::vector<float> rise;
    // With 10 first seconds of a clip of 180, the parts end at steps 1000 and 18000. If the clip
    // is no longer than the first part, both end at the same step: the second adds nothing, and
    // `onInitialized` isn't called.
    for (int part : {std::min(int(firstSeconds / StepSeconds), end), end}) {
        // The job begins where the measured values end. If the first job failed, that is still
        // step 0, so the second one measures the whole clip.
        const Job<std::vector<float>> job = RunInBackground([clip, wanted, first = int(rise.size()), part] {
            return Result<std::vector<float>>(MeasureRise(*clip, first, part, *wanted));
        });
        auto isMeasured = [job] { return job.Done(); };
        co_await Until(isMeasured);
        if (job.Get())
            rise.insert(rise.end(), job.Get()->begin(), job.Get()->end());
        else
            LogError("{}", job.Get().Message());
        // Searches the first part again too, because peaks near its end were judged without the
        // values that follow. This replaces the list, so readers must not keep iterators into it.
        result->onsets = FindOnsets(rise);
        if (part < end)
            onInitialized();
    }
    isDone = true;
}

} // namespace engine
