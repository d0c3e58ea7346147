#include "game/menus/settings/TapLateness.h"

#include <gtest/gtest.h>

using rvx::TapLateness;

/// Uses a rhythm like that of the calibration's song. The latency of headphones is often longer than the time between
/// two notes.
TEST(TapLateness, IsFoundThroughMissedNotesAndStrayTaps)
{
    std::vector<float> notes;
    for (int bar = 0; bar < 20; ++bar)
        for (const float beat : {0.0f, 0.6f, bar % 3 ? 1.2f : 1.536f, 1.8f})
            if (bar % 4 || beat != 0.6f)
                notes.push_back(4.8f + 2.4f * float(bar) + beat);
    for (const float late : {-0.06f, 0.0f, 0.08f, 0.2f, 0.3f, 0.4f}) {
        std::vector<float> taps{4.1f, 9.13f, 30.9f}; // taps without a note
        for (size_t i = 0; i < notes.size(); ++i)
            if (i % 7 != 3)
                taps.push_back(notes[i] + late + (i % 2 ? 0.03f : -0.03f));
        EXPECT_NEAR(TapLateness(taps, notes), late, 0.01f);
    }
    EXPECT_NEAR(TapLateness({notes[0] + 0.25f}, notes), 0.25f, 0.001f) << "must be right from the first tap on";
    EXPECT_EQ(TapLateness({}, notes), 0);
    EXPECT_EQ(TapLateness({1}, {}), 0);
}
