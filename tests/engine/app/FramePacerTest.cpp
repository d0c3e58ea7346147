#include "engine/app/FramePacer.h"

#include <cmath>
#include <gtest/gtest.h>
#include <random>

namespace {

constexpr double Work = 0.004; // seconds that the work of each frame takes

/// Simulates 600 frames. Returns how many of them stayed on the screen for too long because the next one came too late.
/// Sleeps last a little longer than asked for, like real ones.
int MissedRefreshes(double refreshRate, int framesPerSecond)
{
    engine::FramePacer pacer;
    const int rate = int(std::lround(refreshRate)), held = engine::FramePacer::RefreshesFor(framesPerSecond, rate);
    std::mt19937 random(1);
    std::uniform_real_distribution<double> late(0.0001, 0.001);
    double now = 1, lastShown = 1 * refreshRate;
    int missed = 0;
    for (int frame = 0; frame < 600; ++frame) {
        const double next = std::floor((now + Work) * refreshRate) + 1;
        // The driver shows each frame for at least `held` refreshes
        const double shown = frame > 0 ? std::max(next, lastShown + held) : next;
        missed += frame > 0 && shown > lastShown + held;
        lastShown = shown;
        now = shown / refreshRate; // presenting waits until the frame is shown
        if (const double rest = pacer.Rest(now, rate / held); rest > 0)
            now += rest + late(random);
    }
    return missed;
}

} // namespace

TEST(FramePacer, LetsTheScreenSetThePace)
{
    for (double refreshRate : {59.94, 60.0, 60.3})
        EXPECT_EQ(MissedRefreshes(refreshRate, 60), 0) << refreshRate;
    for (double refreshRate : {120.0, 143.98, 165.0, 240.0})
        for (int wanted : {30, 60, 120})
            EXPECT_EQ(MissedRefreshes(refreshRate, wanted), 0) << refreshRate << " for " << wanted;
}

TEST(FramePacer, TakesAWholeFractionOfTheScreensRate)
{
    struct Case {
        int wanted, screen, refreshes;
    };
    for (const Case& c : {Case{120, 144, 1}, Case{120, 165, 1}, Case{120, 240, 2}, Case{60, 59, 1}, Case{60, 75, 1},
                          Case{60, 90, 1}, Case{60, 144, 2}, Case{60, 165, 3}, Case{120, 60, 1}, Case{30, 60, 2}})
        EXPECT_EQ(engine::FramePacer::RefreshesFor(c.wanted, c.screen), c.refreshes) << c.wanted << " of " << c.screen;
}

TEST(FramePacer, HoldsTheRateWithoutAScreenAndAfterHolds)
{
    engine::FramePacer pacer;
    double now = 5, longest = 0;
    for (int frame = 0; frame < 600; ++frame) {
        const double before = now;
        now += frame == 300 ? 2 : Work;
        now += pacer.Rest(now, 60) + 0.0005;
        if (frame != 300)
            longest = std::max(longest, now - before);
    }
    EXPECT_NEAR(now - 7, 10, 0.4);
    EXPECT_LT(longest, 0.018) << "sleeps that last too long must not add up";
    EXPECT_EQ(pacer.Rest(now, -1), 0);
}
