#include "engine/input/EventTimes.h"

#include <gtest/gtest.h>
#include <random>

using engine::SendersClock;

/// Sends messages for half an hour, and reads each of them some time after it was sent. The sender's clock runs too
/// fast by 20 seconds in a million, and its milliseconds wrap around to 0 during the test.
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
        if (i > 60) // by then, the clock has seen messages that hardly waited
            ASSERT_NEAR(age, waited, 0.006) << sent;
    }
    for (const uint32_t set : {5'000u, 90'000'000u}) { // the sender's clock was set to another time
        EXPECT_EQ(clock.AgeOf(set, 2000), 0);
        EXPECT_NEAR(clock.AgeOf(set + 1000, 2001.05), 0.05, 0.001);
    }
    EXPECT_NEAR(SendersClock().AgeOf(7'000'000, 7000.1), 0.1, 0.001)
        << "if both clocks run on this machine, the first message already has a known age";
}
