/*
 * Compares the PP of one song and one play with exact whole numbers, and requires 0 from a fourth
 * argument of 0 and from a play whose fields were not set.
 */
#include "game/online/PlayerPPManager.h"

#include <gtest/gtest.h>

using namespace rvx;

TEST(PlayerPPManager, SongsAndPlaysAreWorthWhatRankingsExpect)
{
    EXPECT_EQ(PlayerPPManager::CalculateMaxPP(120, 2.5f, 3, 0.25f, 0), 115);
    PlayerPPManager play{.noteCount = 400, .maxCombo = 300};
    EXPECT_EQ(play.CalculatePlayPP(95.5f, 172), 124);
}

TEST(PlayerPPManager, WithoutNotesNothingIsWorthAnything)
{
    EXPECT_EQ(PlayerPPManager::CalculateMaxPP(120, 2.5f, 3, 0, 0), 0);
    EXPECT_EQ(PlayerPPManager().CalculatePlayPP(100, 172), 0);
}
