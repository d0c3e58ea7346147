#include "game/levels/SongOwnership.h"

#include "engine/base/Settings.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/SongUnlocking.h"
#include "tests/engine/base/TestFolder.h"

#include <gtest/gtest.h>

using namespace rvx;

TEST(SongOwnership, OnePaymentOpensASongInAllModesThatSellSongs)
{
    TestFolder folder;
    Song song;
    song.id = "s";
    song.unlockType = SongUnlockType::BY_COIN;
    auto openIn = [&] {
        std::string modes;
        for (int mode = 0; mode < GameModeCount; ++mode)
            if (IsSongOpen(GameMode(mode), song))
                modes += "0123456789abcdef"[mode];
        return modes;
    };
    constexpr const char* Selling = "04579bcde"; // also both directions of the notes, and the singer test
    EXPECT_EQ(openIn(), "");
    for (const char* mode = Selling; *mode; ++mode) {
        engine::StoredSettings().EraseAll();
        PlayerDataPrefs::SetSongUnlocked(GameMode(*mode < 'a' ? *mode - '0' : *mode - 'a' + 10), "s", 1);
        EXPECT_EQ(openIn(), Selling) << *mode;
    }
    engine::StoredSettings().EraseAll();
    engine::StoredSettings().SetInt("unlock_song_s-2jivler", 1); // by an early version, for two players
    EXPECT_EQ(openIn(), Selling);

    engine::StoredSettings().EraseAll();
    PlayerDataPrefs::SetSongUnlocked(GameMode::StoryMode, "s", 1);
    EXPECT_EQ(openIn(), "1");
    OpenInFreePlay(song);
    EXPECT_TRUE(IsSongOpen(GameMode::TwoJivler, song));
}

TEST(SongOwnership, AdvertisementsCountWhereverTheyWereWatched)
{
    TestFolder folder;
    Song song;
    song.id = "s";
    song.IsOnline = true;
    song.costAds = 3;
    engine::StoredSettings().SetInt("ads_song_s", 1); // an early version's, for most modes
    EXPECT_EQ(CountWatchedAd(GameMode::PracticeFreePlay, song, 3), 1);
    EXPECT_EQ(RemainingAdsToUnlock(GameMode::FreePlay, song), 1);
    EXPECT_EQ(RemainingAdsToUnlock(GameMode::StoryMode, song), 2) << "which sells none";
    EXPECT_EQ(CountWatchedAd(GameMode::TwoJivler, song, 3), 0);
    EXPECT_TRUE(PlayerDataPrefs::IsSongIdUnlocked(GameMode::TwoJivler, "s"));
}
