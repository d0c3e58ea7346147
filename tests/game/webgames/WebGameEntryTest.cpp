#include "game/webgames/entries/WebGameEntry.h"

#include <gtest/gtest.h>

using rvx::WebGameEntry;

TEST(WebGameEntry, OneAddressHasOneText)
{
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
    WebGameEntry entry{.gameId = "lamp", .url = "https://games.example/lamp/"};
    const std::string computed = WebGameEntry::ComputeCacheKey("lamp", "https://games.example/lamp");
    EXPECT_EQ(computed.size(), 40);
    EXPECT_EQ(entry.GetCacheKey(), computed);
    entry.cacheKey = "lamp-2";
    EXPECT_EQ(entry.GetCacheKey(), "lamp-2");
    entry.cacheKey = "../../saves";
    EXPECT_EQ(entry.GetCacheKey(), computed);
}

TEST(WebGameEntry, OnlyLandscapeLies)
{
    for (const char* text : {"landscape", " LANDSCAPE "})
        EXPECT_EQ(WebGameEntry::NormalizeOrientation(text), "landscape");
    for (const char* text : {"", "Portrait", "landscape-left"})
        EXPECT_EQ(WebGameEntry::NormalizeOrientation(text), "portrait");
}
