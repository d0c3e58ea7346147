#include "engine/input/EventTimes.h"

#include <gtest/gtest.h>
#include <random>

using engine::SendersClock;

/// Half an hour of messages, each fetched some time after it was sent. The sender's clock is 20 seconds in a million
/// fast, and its milliseconds start anew on the way.
TEST(SendersClock, TellsHowLongAMessageHasWaited)
{
    SendersClock clock;
    std::mt19937 random(1);
    std::uniform_real_distribution<double> wait(0, 0.016);
    constexpr double Anew = 4294967.296;
    for (int i = 0; i < 3600; ++i) {
        const double sent = i * 0.5, waited = i % 7 == 3 ? 0.1 : wait(random);
        const auto stamp = uint32_t(uint64_t((Anew - 600 + sent * 1.00002) * 1000));
        const double age = clock.AgeOf(stamp, sent + waited);
        if (i > 60) // it has seen some that hardly waited
            ASSERT_NEAR(age, waited, 0.006) << sent;
    }
    for (const uint32_t set : {5'000u, 90'000'000u}) { // somebody has set it
        EXPECT_EQ(clock.AgeOf(set, 2000), 0);
        EXPECT_NEAR(clock.AgeOf(set + 1000, 2001.05), 0.05, 0.001);
    }
    EXPECT_NEAR(SendersClock().AgeOf(7'000'000, 7000.1), 0.1, 0.001) << "on this machine the first one already tells";
}
