/*
 * Checks that the analyzer finds the beginnings of sounds in made-up clips. Analyze returns its
 * result object at once, and Wait then alternates background work and frames until the onsets have
 * been filled in.
 */
#include "engine/audio/RhythmAnalyzer.h"

#include "engine/base/Workers.h"
#include "tests/engine/object/Probe.h"

#include <cmath>

using namespace engine;
using namespace test;

namespace {

/// Returns a clip with a short tone at each of these times.
AudioClipRef Tones(const std::vector<double>& times, double length)
{
    constexpr int Rate = 44100;
    // The samples start as silence. A tone lasts 4410 samples, so each time must lie at least 0.1
    // seconds before the end of the clip. It fades by a factor of e every 500 samples and is
    // nearly silent when it stops.
    std::vector<float> samples(std::size_t(length * Rate));
    for (double time : times)
        for (int i = 0; i < Rate / 10; ++i)
            samples[std::size_t(time * Rate) + std::size_t(i)] = 0.5f * float(std::sin(i * 0.1) * std::exp(-i / 500.0));
    return AudioClip::FromSamples("tones", Rate, 1, std::move(samples));
}

class Rhythm : public WorldTest {
protected:
    Ref<RhythmAnalyzer> analyzer = CreateObject("Analyzer")->Add<RhythmAnalyzer>();

    void Wait()
    {
        // The limit turns an analysis that never ends into a failure instead of a hang.
        for (int i = 0; i < 1000 && !analyzer->IsDone(); ++i) {
            FinishAllWork();
            Frames();
        }
        EXPECT_TRUE(analyzer->IsDone());
    }
};

} // namespace

TEST_F(Rhythm, FindsWhereSoundsBegin)
{
    const std::vector<double> times{0.5, 1, 1.25, 2, 3.3};
    int firstParts = 0;
    // Counts the calls, as onInitialized must come exactly once for a clip.
    analyzer->onInitialized.Add(analyzer, [&] { ++firstParts; });
    const auto found = analyzer->Analyze(Tones(times, 4), 1.5f);
    EXPECT_FALSE(analyzer->IsDone());
    Wait();
    EXPECT_EQ(firstParts, 1);
    ASSERT_EQ(found->onsets.size(), times.size());
    for (std::size_t i = 0; i < times.size(); ++i)
        EXPECT_NEAR(found->onsets[i], times[i], 0.025);
}

TEST_F(Rhythm, ForgetsAClipForTheNextOne)
{
    // The long clip is replaced before any work was done for it, so its result must stay empty
    // although it contains two tones.
    const auto first = analyzer->Analyze(Tones({1, 2}, 100), 5);
    const auto second = analyzer->Analyze(Tones({0.5}, 1), 5);
    Wait();
    EXPECT_TRUE(first->onsets.empty());
    EXPECT_EQ(second->onsets.size(), 1u);
}
