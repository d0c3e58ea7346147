#include "game/data/GameConfig.h"

#include "engine/object/FieldPath.h"
#include "engine/object/Type.h"

#include <gtest/gtest.h>

using namespace rvx;

TEST(GameConfig, IsReadByName)
{
    const engine::ClassInfo* type = engine::FindClass("GameConfig");
    ASSERT_TRUE(type);
    EXPECT_EQ(type->fields.size(), 311u);
    for (const engine::Field& field : type->fields)
        EXPECT_TRUE(engine::ReadMember("GameConfig." + std::string(field.name))) << field.name;

    struct Row {
        const char *path, *text;
    };
    for (Row row : {Row{"DEFAULT_PLAYER_COIN", "100"},
                    {"AUTO_PLAY", "false"},
                    {"DEFAULT_BOX_SIZE", "1.6"},
                    {"DEFAULT_GUN_ID", "gun-1"},
                    {"NUMBER_ADS_TO_UNLOCK_SONG_BY_SEGMENT[2][0]", "99999"},
                    {"brighterColor", "1.1764706 1.1411765 1.4313725 1"},
                    {"darkerColor", "0.078431375 0.5921569 0.5686275 1"},
                    {"LANGUAGES_NAME[9]", "Tiếng Việt"}}) {
        auto value = engine::ReadMember("GameConfig." + std::string(row.path));
        ASSERT_TRUE(value) << value.Message();
        EXPECT_EQ(value->text, row.text) << row.path;
    }
}

TEST(GameConfig, VersionAsANumber)
{
    std::string before = GameConfig::GAME_VERSION_STR;
    struct Row {
        const char* text;
        int number;
    };
    for (Row row : {Row{"5.9.1", 591}, {"5.9.1.4", 591}, {"5.10.1", 601}, {"6", 600}, {"", 0}}) {
        GameConfig::GAME_VERSION_STR = row.text;
        EXPECT_EQ(GameConfig::GAME_VERSION_INT(), row.number) << row.text;
    }
    GameConfig::GAME_VERSION_STR = before;
}
