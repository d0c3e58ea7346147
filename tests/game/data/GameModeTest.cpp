/*
 * Checks that some modes and a difficulty keep their numbers and names, and that GameModeCount
 * matches the enum: the numbers below it have names, and the count itself has none.
 */
#include "game/data/GameMode.h"

#include "engine/object/Type.h"

#include <gtest/gtest.h>

using namespace rvx;

TEST(GameMode, NamesAndNumbersOfStoredDataStay)
{
    EXPECT_EQ(NameOf(GameMode(0)), "FreePlay");
    EXPECT_EQ(NameOf(GameMode(5)), "FreePlayShottingGame");
    EXPECT_EQ(NameOf(GameMode(8)), "StoryModeNoteUp");
    EXPECT_EQ(NameOf(GameMode(15)), "FreePlayHtml5");
    EXPECT_EQ(NameOf(Difficulty::hell), "hell");
    for (int mode = 0; mode < GameModeCount; ++mode)
        EXPECT_NE(NameOf(GameMode(mode)), "") << "mode " << mode;
    EXPECT_EQ(NameOf(GameMode(GameModeCount)), "") << "GameModeCount must be the number of modes";
}
