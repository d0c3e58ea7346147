/*
 * Tests that the values of the configuration can be read by name, and how their texts look. The
 * names come from the source of the header itself, so a new value is checked without a change
 * here. The second test covers the number made from the version text.
 */
#include "game/data/GameConfig.h"

#include "engine/base/BuildFolders.h"
#include "engine/object/FieldPath.h"

#include <fstream>
#include <gtest/gtest.h>
#include <regex>

using namespace rvx;

TEST(GameConfig, IsReadByName)
{
    // Checks all values in the header, because new ones are easily left out of the description.
    std::ifstream header(engine::SourceFolder() + "/game/data/GameConfig.h");
    // Finds the name before " =", ";" or "{" in an indented static declaration: "    static int
    // COUNT = 1;" gives COUNT. Functions don't match, because no parenthesis may come before the
    // name ends.
    const std::regex value("^ +static [^=;(]*?(\\w+)( =|;|\\{).*");
    int values = 0;
    for (std::string line; std::getline(header, line);)
        if (std::smatch found; std::regex_match(line, found, value)) {
            ++values;
            EXPECT_TRUE(engine::ReadMember("GameConfig." + found.str(1))) << found.str(1);
        }
    // Without this, a header that can't be opened would pass with nothing checked.
    EXPECT_GT(values, 0);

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
    // The text is shared by the whole process, so it is put back at the end.
    std::string before = GameConfig::GAME_VERSION_STR;
    struct Row {
        const char* text;
        int number;
    };
    // The parts count as hundreds, tens and ones: 5.10.1 gives 500 + 100 + 1 = 601. A fourth part
    // is ignored and missing parts are 0.
    for (Row row : {Row{"5.9.1", 591}, {"5.9.1.4", 591}, {"5.10.1", 601}, {"6", 600}, {"", 0}}) {
        GameConfig::GAME_VERSION_STR = row.text;
        EXPECT_EQ(GameConfig::GAME_VERSION_INT(), row.number) << row.text;
    }
    GameConfig::GAME_VERSION_STR = before;
}
