#include "engine/app/FramePacer.h"

#include <cmath>
#include <gtest/gtest.h>
#include <random>

namespace {

constexpr double Work = 0.004; // seconds for each frame

/// How many pictures of 600 a screen shows twice, since the next one came too late. Sleeps last too long, as real ones.
int MissedRefreshes(double refreshRate)
{
    engine::FramePacer pacer;
    std::mt19937 random(1);
    std::uniform_real_distribution<double> late(0.0001, 0.001);
    double now = 1, lastShown = 1 * refreshRate;
    int missed = 0;
    for (int frame = 0; frame < 600; ++frame) {
        const double shown = std::floor((now + Work) * refreshRate) + 1;
        missed += frame > 0 && shown > lastShown + 1;
        lastShown = shown;
        now = shown / refreshRate; // drawing waits for the screen
        if (const double rest = pacer.Rest(now, 60); rest > 0)
            now += rest + late(random);
    }
    return missed;
}

} // namespace

TEST(FramePacer, LetsTheScreenSetThePace)
{
    for (double refreshRate : {59.94, 60.0, 60.3})
        EXPECT_EQ(MissedRefreshes(refreshRate), 0) << refreshRate;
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
    EXPECT_LT(longest, 0.018) << "sleeps that last too long add up";
    EXPECT_EQ(pacer.Rest(now, -1), 0);
}
