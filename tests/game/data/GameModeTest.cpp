#include "game/data/GameMode.h"

#include "engine/object/Type.h"

#include <gtest/gtest.h>

using namespace rvx;

TEST(GameMode, NamesAndNumbersOfStoredDataStay)
{
    EXPECT_EQ(NameOf(GameMode(0)), "FreePlay");
    EXPECT_EQ(NameOf(GameMode(5)), "FreePlayShottingGame");
    EXPECT_EQ(NameOf(GameMode(8)), "StoryModeNoteUp");
    EXPECT_EQ(NameOf(GameMode(GameModeCount - 1)), "FreePlayHtml5");
    EXPECT_EQ(NameOf(GameMode(GameModeCount)), "");
    EXPECT_EQ(NameOf(Difficulty::hell), "hell");
    EXPECT_EQ(engine::EnumOf<GameMode>().entries.size(), size_t(GameModeCount));
}
