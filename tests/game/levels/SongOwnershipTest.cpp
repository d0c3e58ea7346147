/*
 * These tests check in which modes a song is open after a payment or after watched advertisements.
 * They write to the stored settings, partly under keys of early versions, and ask the ownership
 * functions what follows. Modes that sell songs share what was paid, while the story keeps its own
 * account.
 */
#include "game/levels/SongOwnership.h"

#include "engine/base/Settings.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/GameModes.h"
#include "game/progress/SongUnlocking.h"
#include "tests/engine/base/TestFolder.h"

#include <gtest/gtest.h>
#include <set>

using namespace rvx;

TEST(SongOwnership, OnePaymentOpensASongInAllModesThatSellSongs)
{
    TestFolder folder;
    Song song;
    song.id = "s";
    song.unlockType = SongUnlockType::BY_COIN;
    std::set<GameMode> selling;
    for (int mode = 0; mode < GameModeCount; ++mode)
        if (!RulesOf(GameMode(mode)).Has(GameModeRules::SellsNoSongs))
            selling.insert(GameMode(mode));
    // Asks every mode, so a comparison also finds modes that were opened by mistake.
    auto openIn = [&] {
        std::set<GameMode> modes;
        for (int mode = 0; mode < GameModeCount; ++mode)
            if (IsSongOpen(GameMode(mode), song))
                modes.insert(GameMode(mode));
        return modes;
    };
    EXPECT_TRUE(openIn().empty());
    for (const GameMode mode : selling) {
        // Wipes the payment of the round before, so that each mode has to open all the others by
        // itself.
        engine::StoredSettings().EraseAll();
        PlayerDataPrefs::SetSongUnlocked(mode, "s", 1);
        EXPECT_EQ(openIn(), selling) << NameOf(mode);
    }
    engine::StoredSettings().EraseAll();
    // Stored by an early version, for the mode with two players.
    engine::StoredSettings().SetInt("unlock_song_s-2jivler", 1);
    EXPECT_EQ(openIn(), selling);

    engine::StoredSettings().EraseAll();
    PlayerDataPrefs::SetSongUnlocked(GameMode::StoryMode, "s", 1);
    EXPECT_EQ(openIn(), std::set{GameMode::StoryMode});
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
    engine::StoredSettings().SetInt("ads_song_s", 1); // stored by an early version, for most modes
    // The stored advertisement and this one make two of three, so one remains, in free play too.
    // The story sees the stored one but not this one and still needs two. The third, watched in
    // TwoJivler, brings the count to 0 and unlocks the song.
    EXPECT_EQ(CountWatchedAd(GameMode::PracticeFreePlay, song, 3), 1);
    EXPECT_EQ(RemainingAdsToUnlock(GameMode::FreePlay, song), 1);
    EXPECT_EQ(RemainingAdsToUnlock(GameMode::StoryMode, song), 2)
        << "the story doesn't share its advertisements with other modes";
    EXPECT_EQ(CountWatchedAd(GameMode::TwoJivler, song, 3), 0);
    EXPECT_TRUE(PlayerDataPrefs::IsSongIdUnlocked(GameMode::TwoJivler, "s"));
}
