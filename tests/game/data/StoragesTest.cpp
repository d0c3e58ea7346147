/*
 * Checks the storages that the factory hands out: chosen items, ages of downloads, week progress,
 * hard mode and seen films, and then the player records written as JSON. Tests write through a
 * storage and read the settings, or the reverse, which pins down the keys and texts that stored
 * data depends on. The factory is a single shared instance, and ages and event weeks also depend
 * on the global wall clock and ILevelState::current.
 */
#include "engine/app/Device.h"
#include "engine/base/Json.h"
#include "engine/object/RecordJson.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GamePlayer.h"
#include "game/data/LevelState.h"
#include "tests/engine/base/TestFolder.h"

#include <gtest/gtest.h>

using namespace rvx;
using engine::DateTime;
using engine::TimeSpan;

namespace {

struct Storages : testing::Test {
    TestFolder folder;
    engine::Settings& settings = engine::StoredSettings();
    PlayerSettingStorage& player = ApplicationStorageFactory::Instance().PlayerSettingStorage;
};

TEST_F(Storages, WhatIsInUse)
{
    using P = PlayerSettingStorage;
    struct Row {
        const char *key, *usual;
        // Pointers to member functions let one loop check every kind of item; a null isCustom
        // marks the map, for which that question is skipped.
        std::string (P::*id)() const;
        bool (P::*isCustom)() const;
    };
    const Row rows[] = {
        {"InUseCharacter", "default-bf", &P::GetInUseBoyfriendId, &P::HasCustomBoyfriend},
        {"GF-InUseCharacter", "default-gf", &P::GetInUseGirlfriendId, &P::HasCustomGirlfriend},
        {"OP-InUseCharacter", "default-op", &P::GetInUseOpponentId, &P::HasCustomOpponent},
        {"MAP-InUseCharacter", "default-map", &P::GetInUseMapId, nullptr},
        {"NOTE-InUseCharacter", "default-note", &P::GetInUseNoteId, &P::HasCustomNote},
        {"healthbar-InUseCharacter", "default-health-bar", &P::GetInUseHealthBarId, &P::HasCustomHealthBar},
        {"toucheffect-InUseCharacter", "default-touch-effect", &P::GetInUseTouchEffectId, &P::HasCustomTouchEffect},
        {"combotext-InUseCharacter", "default-combo-text", &P::GetInUseComboTextId, &P::HasCustomComboText},
        {"countdown-InUseCharacter", "default-count-down-start-game", &P::GetInUseCountDownId, &P::HasCustomCountDown},
        {"combotexteachturn-InUseCharacter", "default-combo-text-each-turn", &P::GetInUseComboTextEachTurnId,
         &P::HasCustomComboTextEachTurn},
    };
    for (const Row& row : rows)
        for (const char* chosen : {"", row.usual, "juno"}) {
            // The empty text is not written, so the first round runs with no stored choice.
            // Storing the usual id in the second round must not count as custom, but juno in the
            // third does.
            if (*chosen)
                settings.SetText(row.key, chosen);
            EXPECT_EQ((player.*row.id)(), *chosen ? chosen : row.usual) << row.key;
            if (row.isCustom)
                EXPECT_EQ((player.*row.isCustom)(), chosen == std::string_view("juno")) << row.key;
        }
    settings.SetText("NOTE-InUseCharacter", "");
    EXPECT_FALSE(player.HasCustomNote()) << "an empty text must not count as a choice";
    settings.SetText("NOTE-InUseCharacter", "juno");
    // Clears the choice of the three characters; the chosen note stays.
    player.ClearInUseCharacters();
    EXPECT_FALSE(player.HasCustomBoyfriend() || player.HasCustomGirlfriend() || player.HasCustomOpponent());
    EXPECT_TRUE(player.HasCustomNote());
}

TEST_F(Storages, DownloadsGrowOld)
{
    DateTime noon = *DateTime::From({2024, 6, 30, 12});
    // Fixes the clock so that ages at the edge of a limit come out exactly: 12 hours old is still
    // fresh, 12 hours and a minute is expired. The clock is global and is released at the end.
    engine::SetWallClock(noon);
    DateTime now = engine::LocalNow();
    EXPECT_TRUE(player.IsSongDataCacheExpired()) << "a list that was never downloaded must count as expired";
    EXPECT_FALSE(player.IsSongAssetExpired("s")) << "a song that was never downloaded is built in and must not expire";

    player.SaveSongDataCachedTime(now - TimeSpan{12 * TimeSpan::Hour});
    EXPECT_FALSE(player.IsSongDataCacheExpired()) << "must not expire before the limit is exceeded";
    player.SaveSongDataCachedTime(now + TimeSpan{TimeSpan::Hour});
    EXPECT_TRUE(player.IsSongDataCacheExpired()) << "a list with a download time in the future must expire";
    player.SaveSongDataCachedTime(now - TimeSpan{12 * TimeSpan::Hour + TimeSpan::Minute});
    EXPECT_TRUE(player.IsSongDataCacheExpired());
    // The list for ads has a longer limit: 47 hours would be far past the 12 hours above.
    player.SaveSongDataAdsCachedTime(now - TimeSpan{47 * TimeSpan::Hour});
    EXPECT_FALSE(player.IsSongDataAdsCacheExpired());

    player.SaveSongAssetTime("s", now);
    EXPECT_FALSE(player.IsSongAssetExpired("s"));
    player.SaveSongAssetTime("s", now + TimeSpan{6 * TimeSpan::Hour});
    EXPECT_FALSE(player.IsSongAssetExpired("s"))
        << "a song's download time may be some hours ahead after a change of the time zone";
    player.SaveSongAssetTime("s", now + TimeSpan{3000 * TimeSpan::Day});
    EXPECT_FALSE(player.IsSongAssetExpired("s"))
        << "a song must not expire because of a download time far in the future";
    EXPECT_EQ(settings.GetText("SongAssetKey_s"), now.Write(engine::DateForm::Stamp))
        << "a download time far in the future must be replaced by the current time";
    settings.SetText("SongAssetKey_s", "yesterday");
    EXPECT_TRUE(player.IsSongAssetExpired("s")) << "a download time that can't be read must count as expired";
    // An empty DateTime is written as the first day of year 1, so it counts as very old.
    player.SaveSongDataAdsCachedTime(DateTime());
    EXPECT_EQ(settings.GetText("CachedSongDataAdsKey"), "01/01/0001 00:00");
    EXPECT_TRUE(player.IsSongDataAdsCacheExpired());

    CloudAssetStorage& files = ApplicationStorageFactory::Instance().CloudAssetStorage;
    EXPECT_TRUE(files.IsExpired("https://a/b.png", 100));
    // One hour of age is within a limit of 1 and beyond a limit of 0. These times are counted from
    // the wall clock that was set, the song times from LocalNow.
    files.SetCachedTime(noon - TimeSpan{TimeSpan::Hour}, "https://a/b.png");
    EXPECT_FALSE(files.IsExpired("https://a/b.png", 1)) << "must not expire before the limit is exceeded";
    EXPECT_TRUE(files.IsExpired("https://a/b.png", 0));
    // The key drops the colon and the slashes of the address and keeps the dot.
    settings.SetText("CachedAssetDataKey/httpsab.png", "yesterday");
    EXPECT_TRUE(files.IsExpired("https://a/b.png", 100));
    engine::SetWallClock({});
}

struct InEvent : engine::Managed, ILevelState {
    std::string_view EventId() const override { return "summer"; }
    Difficulty GetDifficulty() const override { return Difficulty::normal; }
    void SetCurrentScore(int) override {}
};

TEST_F(Storages, EventsHaveWeeksOfTheirOwn)
{
    player.SetCurrentWeekUnlock(3);
    player.SetNoteUpCurrentWeekUnlock(4);
    EXPECT_EQ(settings.GetInt("current-week-unlock"), 3);
    EXPECT_EQ(settings.GetInt("current-week-unlock_note-up"), 4);
    InEvent level;
    // From here the keys contain the event's id, so the event starts at week 0 although 3 is
    // stored for the normal weeks. The id stands before the whole key in one case and just before
    // note-up in the other.
    ILevelState::current = &level;
    EXPECT_EQ(player.GetCurrentWeekUnlock(), 0);
    player.SetCurrentWeekUnlock(1);
    player.SetNoteUpCurrentWeekUnlock(2);
    EXPECT_EQ(settings.GetInt("summercurrent-week-unlock"), 1);
    EXPECT_EQ(settings.GetInt("current-week-unlock_summernote-up"), 2);
}

TEST_F(Storages, TheWayToTheBackupStaysTheSame)
{
    // The id has to be stored when it is first made, as a new one at each call would no longer
    // lead to the same backup.
    const std::string id = player.GetBackupDataId();
    EXPECT_EQ(id.size(), 36u);
    EXPECT_EQ(player.GetBackupDataId(), id);
}

TEST_F(Storages, HardModeIsOpenAtOneOnly)
{
    GameModeStorage& modes = ApplicationStorageFactory::Instance().GameModeStorage;
    EXPECT_FALSE(modes.IsHardModeUnlocked("s"));
    modes.SetHardModeUnlocked("s", true);
    EXPECT_TRUE(modes.IsHardModeUnlocked("s"));
    EXPECT_FALSE(modes.IsHardModeUnlocked("S"));
    // Only a stored 1 opens the mode, unlike the seen films below, where 2 counts as well.
    settings.SetInt("s-hard-mode-unlock", 2);
    EXPECT_FALSE(modes.IsHardModeUnlocked("s"));
}

TEST_F(Storages, FilmsCountAsSeenByTheirAddress)
{
    GameIntroStorage& intros = ApplicationStorageFactory::Instance().GameIntroStorage;
    // The first two share the address and differ in the second field, which must not matter for
    // being seen.
    const GameIntroData first{"films/a"}, again{"films/a", 5}, second{"films/b"};
    intros.MarkGameIntroSeen(first);
    EXPECT_TRUE(intros.HasSeenGameIntro(first) && intros.HasSeenGameIntro(again));
    EXPECT_FALSE(intros.HasSeenGameIntro(second));
    settings.SetInt("gameintro-films/b", 2);
    EXPECT_TRUE(intros.HasSeenGameIntro(second));
}

// For the player of this device, Name follows the stored name even in a record made before the
// renaming, while the JSON still carries the record's own Anonymous.
TEST_F(Storages, ThePlayerOfThisDeviceFollowsRenamings)
{
    GamePlayer made;
    EXPECT_EQ(made.Name(), "Anonymous");
    player.SetPlayerName("Mai");
    EXPECT_EQ(made.Name(), "Mai");
    std::string id = engine::Device::Id();
    EXPECT_EQ(engine::ToJson(made),
              "{\"name\":\"Anonymous\",\"playerId\":\"" + id + "\",\"gamePackageId\":\"rvx.game\",\"avatarId\":\"\"}");

    GamePlayer other;
    engine::FromJson(*engine::Json::Parse("{\"name\":\"Linh\",\"playerId\":\"x\"}"), other);
    EXPECT_EQ(other.Name(), "Linh");
    EXPECT_FALSE(other.IsMainPlayer());
    // The id decides whose name is shown: with the device's id the record belongs to this player
    // again, and the stored Mai goes before a name read earlier.
    engine::FromJson(*engine::Json::Parse("{\"playerId\":\"" + id + "\"}"), other);
    EXPECT_EQ(other.Name(), "Mai");
}

TEST_F(Storages, RowsOfThePlayerTable)
{
    // The key is the type's name, an underscore and the sub data; the underscore stays when the
    // sub data is empty.
    EXPECT_EQ(PlayerInfoRowData(PlayerInfoRowType::TotalPP, 5, "").UserKey(), "TotalPP_");
    PlayerInfoRowData row(PlayerInfoRowType::MaxPPOfSong, 70, "week_song");
    EXPECT_EQ(row.UserKey(), "MaxPPOfSong_week_song");
    EXPECT_TRUE(engine::ToJson(row).ends_with("\"type\":1,\"subData\":\"week_song\",\"score\":70}"));
    // Reading splits the key again and keeps the empty part after the underscore, so there are
    // still two parts.
    engine::FromJson(*engine::Json::Parse("{\"playerId\":\"TotalPP_\"}"), row);
    EXPECT_EQ(row.PlayerInfo(), (std::vector<std::string>{"TotalPP", ""}));
}

} // namespace
