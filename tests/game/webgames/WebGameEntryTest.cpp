/*
 * Checks how a web game's entry turns loosely written settings into fixed values: one form for
 * each address, a plain name for its files and a screen orientation. Each test goes through inputs
 * that differ only in spelling or lie outside the rules.
 */
#include "game/webgames/entries/WebGameEntry.h"

#include "engine/view/Screen.h"

#include <gtest/gtest.h>

using engine::ScreenOrientation;
using rvx::WebGameEntry;

TEST(WebGameEntry, OneAddressHasOneText)
{
    // Scheme and host become lower case, but the path keeps its capitals.
    constexpr const char* cases[][2] = {
        {"", ""},
        {"HTTPS://Games.Example:443/Lamp/#start", "https://games.example/Lamp"},
        {"https://games.example/a/../b?x=1/", "https://games.example/b?x=1"},
        {" lamp// ", "lamp"},
    };
    for (const auto& [text, normal] : cases)
        EXPECT_EQ(WebGameEntry::NormalizeUrl(text), normal) << text;
}

TEST(WebGameEntry, FilesLieUnderAPlainName)
{
    // The slash at the end is missing in the call below, so equal keys show that it doesn't count.
    WebGameEntry entry{.gameId = "lamp", .url = "https://games.example/lamp/"};
    const std::string computed = WebGameEntry::ComputeCacheKey("lamp", "https://games.example/lamp");
    EXPECT_EQ(computed.size(), 40);
    EXPECT_EQ(entry.GetCacheKey(), computed);
    entry.cacheKey = "lamp-2";
    EXPECT_EQ(entry.GetCacheKey(), "lamp-2");
    // A key that would lead out of the folder gives way to the computed one.
    entry.cacheKey = "../../saves";
    EXPECT_EQ(entry.GetCacheKey(), computed);
}

TEST(WebGameEntry, AGameStandsUnlessItSaysOtherwise)
{
    constexpr std::pair<const char*, ScreenOrientation> cases[] = {
        {"landscape", ScreenOrientation::LandscapeLeft}, {" LANDSCAPE ", ScreenOrientation::LandscapeLeft},
        {"any", ScreenOrientation::AutoRotation},        {"", ScreenOrientation::Portrait},
        {"Portrait", ScreenOrientation::Portrait},       {"landscape-left", ScreenOrientation::Portrait},
    };
    for (const auto& [text, orientation] : cases)
        EXPECT_EQ(WebGameEntry{.preferredOrientation = text}.Orientation(), orientation) << text;
}
