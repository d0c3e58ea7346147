/*
 * Tests how a player's progress moves between devices through a backup server. A successful backup
 * takes the progress off the device, which then goes on like a new game, and a restore merges the
 * stored progress into what the device has by now: coins add up, the better score wins, and
 * nothing counts twice. Most tests send real requests to a test server and wait for the answer,
 * with a settings folder standing for each device. Others hand entries straight to
 * RestoreDataResponse, and a random test compares three devices with a simple model of their
 * coins.
 */
#include "engine/base/Numbers.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/OwnKeys.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/StoryWeeks.h"
#include "game/online/backup/ApplicationBackupClient.h"
#include "game/online/backup/RestoreDataResponse.h"
#include "game/progress/rewards/RewardSystem.h"
#include "tests/game/levels/TestLevels.h"
#include "tests/game/online/Online.h"

#include <map>
#include <optional>
#include <random>
#include <set>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class BackupTest : public LevelTest {
protected:
    // Members are constructed before this body runs, so the test server exists when the client is
    // added. Both songs belong to week0, and "two" comes after "one", which the tests of story
    // runs depend on.
    BackupTest()
    {
        Make({"one:week0", "two:week0"});
        CreateObject("Services")->Add<ApplicationBackupClient>();
    }

    // Gives "yes" or "no" depending on which callback ran, or an empty text if neither did while
    // Ask waited.
    std::string Backup(const std::string& id)
    {
        return Ask([&](auto& client, auto fail) {
            client.Backup(id, [this](const GeneralResponse&) { told = "yes"; }, fail);
        });
    }
    std::string Restore(const std::string& id)
    {
        return Ask([&](auto& client, auto fail) { client.Restore(id, [this] { told = "yes"; }, fail); });
    }

    static void TakeUp(const TestFolder& device)
    {
        // The folders must change first, because reopening reads the settings of whichever device
        // is current at that moment.
        SetFolders(Folders::Below(device / ""));
        ReopenStoredSettings();
    }

    /// Converts old formats, as the game does at the first start of a version and after each move of progress.
    static void Refresh()
    {
        // The mark goes back to 0 so that the conversion also runs on a device that was converted
        // before.
        PlayerDataPrefs::SetHighScoreConverted(0);
        Scores::ins->ConvertHighScoreOldToNew();
    }

    static PlayerSettingStorage& Player() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

    Online online;
    // The answer to the latest request, written by its callbacks. Empty means that none has come
    // yet, so it must be cleared before each request.
    std::string told;

private:
    template<class F> std::string Ask(F send)
    {
        // An answer left from the previous request would end the wait below at once and be
        // returned as the answer to this one.
        told.clear();
        send(*IBackupClient::current, [this] { told = "no"; });
        online.WaitUntil([&] { return !told.empty(); });
        return told;
    }
};

TEST_F(BackupTest, ProgressMovesToAnotherDevice)
{
    Settings& settings = StoredSettings();
    Player().SetPlayerName("ann");
    PlayerDataPrefs::SetPlayerCoin(730);
    PlayerDataPrefs::SetSongUnlocked(GameMode::StoryMode, "two", 1);
    PlayerDataPrefs::SetUnlockFlag("SONG-", "two", 1);
    PlayerDataPrefs::SetNoteColor("default-note_2", {0.25f, 0.5f, 1, 1}, 0);
    settings.SetText("OP-InUseCharacter", "gale");
    settings.SetText("option", "stays");
    const std::string id = Player().GetBackupDataId();

    ASSERT_EQ(Backup(id), "yes");
    // A backup moves progress rather than copying it: name, coins and character are gone, while
    // the options and the device's own code stay.
    EXPECT_FALSE(Player().HasPlayerName());
    EXPECT_FALSE(settings.Has("PlayerCoin"));
    EXPECT_FALSE(settings.Has("OP-InUseCharacter"));
    EXPECT_EQ(settings.GetText("option"), "stays");
    EXPECT_EQ(Player().GetBackupDataId(), id);
    PlayerDataPrefs::SetPlayerCoin(5);
    ASSERT_EQ(Backup(id), "yes") << "a second backup with little progress must not replace the first one";

    const TestFolder otherDevice;
    EXPECT_EQ(Restore("no such code"), "no");
    EXPECT_EQ(Restore(id), "yes");
    ReopenStoredSettings(); // as after the program was killed
    EXPECT_EQ(Player().GetPlayerName(), "ann");
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 730);
    EXPECT_TRUE(PlayerDataPrefs::IsSongIdUnlocked(GameMode::StoryMode, "two"));
    EXPECT_TRUE(PlayerDataPrefs::IsUnlockFlagSet("SONG-", "two"));
    EXPECT_EQ(PlayerDataPrefs::GetNoteColor("default-note_2", 0), (Color{0.25f, 0.5f, 1, 1}));
    EXPECT_EQ(Player().GetInUseOpponentId(), "gale");
    EXPECT_NE(Player().GetBackupDataId(), id) << "each device must keep its own code";
}

TEST_F(BackupTest, WhatIsBetterHereStays)
{
    constexpr GameMode Mode = GameMode::FreePlay;
    PlayerDataPrefs::SetPlayerCoin(730);
    PlayerDataPrefs::TrySetHighScore(Mode, "one", 900);
    PlayerDataPrefs::TrySetHighScore(Mode, "two", 900);
    PlayerDataPrefs::SetNoteColorSlot("glass", 1);
    const std::string id = Player().GetBackupDataId();
    ASSERT_EQ(Backup(id), "yes");
    PlayerDataPrefs::SetPlayerCoin(2000);
    PlayerDataPrefs::TrySetHighScore(Mode, "one", 500);
    PlayerDataPrefs::TrySetHighScore(Mode, "two", 1000);
    PlayerDataPrefs::SetNoteColorSlot("glass", 3);
    ASSERT_EQ(Restore(id), "yes");
    // The second restore finds nothing new. If it added the stored coins again, the sum below
    // would be too high.
    ASSERT_EQ(Restore(id), "yes");
    // Both amounts contain the coins that a new game starts with, so these are taken off once. For
    // the scores, the larger counts: 900 against 500 for "one", and 1000 against 900 for "two".
    const int sum = 730 + 2000 - GameConfig::DEFAULT_PLAYER_COIN;
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), sum)
        << "coins that were won since the backup must be added, but only once";
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(Mode, "one"), 900);
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(Mode, "two"), 1000);
    EXPECT_EQ(PlayerDataPrefs::GetNoteColorSlot("glass"), 1)
        << "a choice must be restored, even if its number is smaller";
}

TEST_F(BackupTest, LaterBackupsBringWhatWasWonInBetween)
{
    AchievementProgressStore& achievements = ApplicationStorageFactory::Instance().AchievementStorage;
    const std::string run = "week-run-StoryMode-week0", id = Player().GetBackupDataId();
    const int First = GameConfig::DEFAULT_PLAYER_COIN;
    const auto win = [&](int coins, const char* achievement, const char* run) {
        PlayerDataPrefs::AddPlayerCoin(coins);
        PlayerDataPrefs::SetBoostItemCount(BoostItemType::GhostTap, 2);
        PlayerDataPrefs::TrySetHighScore(GameMode::FreePlay, "one", coins);
        achievements.SetUnrewarded({achievement});
        // The parameter hides the outer variable of the same name, which holds the key, so the key
        // is written out here.
        StoredSettings().SetText("week-run-StoryMode-week0", run);
    };
    win(400, "a", "90,90,two");
    ASSERT_EQ(Backup(id), "yes");
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), First);
    win(300, "b", "20,20,one");
    // The server stores the backup, but its answer is cut off.
    online.server.SetMode(TestServer::Mode::Half, "/clientData/backup");
    ASSERT_EQ(Backup(id), "no");
    online.server.SetMode(TestServer::Mode::Well, "/clientData/backup");
    // The server already has the 300 coins from the request before, so this repetition must not
    // add them again.
    ASSERT_EQ(Backup(id), "yes");
    PlayerDataPrefs::AddPlayerCoin(7);
    ASSERT_EQ(Backup(id), "yes");

    const TestFolder otherDevice;
    ASSERT_EQ(Restore(id), "yes");
    // 400 + 300 + 7 coins were won on top of the first ones. The item count is set to 2 twice, and
    // since the first backup took the first 2 away, they add up to 4. The score is the larger of
    // 400 and 300, and the run at song "two" beats the later one at song "one".
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), First + 707);
    EXPECT_EQ(PlayerDataPrefs::GetBoostItemCount(BoostItemType::GhostTap), 4);
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::FreePlay, "one"), 400);
    EXPECT_EQ(achievements.GetUnrewarded(), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(StoredSettings().GetText(run), "90,90,two");
}

TEST_F(BackupTest, NothingGrowsOnItsWayToAndFro)
{
    const TestFolder one, two;
    TakeUp(one);
    PlayerDataPrefs::SetPlayerCoin(500);
    for (int way = 0; way < 5; ++way) {
        // The code belongs to the sending device, so it is read before the other device is taken
        // up. Even moves go from one to two, odd ones back.
        const std::string id = Player().GetBackupDataId();
        ASSERT_EQ(Backup(id), "yes");
        TakeUp(way % 2 ? one : two);
        ASSERT_EQ(Restore(id), "yes");
        EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 500) << "after move " << way;
    }
}

TEST_F(BackupTest, WhatWasSpentOrRemovedStaysAway)
{
    const std::string id = Player().GetBackupDataId();
    PlayerDataPrefs::SetPlayerCoin(500);
    PlayerDataPrefs::SetFavoriteSong("one", 1);
    StoredSettings().SetText("OP-InUseCharacter", "gale");
    StoredSettings().SetText("gacha_pending", "lanterns/coins-50");
    ASSERT_EQ(Backup(id), "yes");
    ASSERT_EQ(Restore(id), "yes");
    // 500 - 120 leaves 380 coins. The server still holds the favorite, the character and the
    // pending prize from before, and none of the three ways of restoring may bring them back.
    PlayerDataPrefs::SubtractPlayerCoin(120);
    PlayerDataPrefs::SetFavoriteSong("one", 0);
    StoredSettings().Erase("OP-InUseCharacter");
    StoredSettings().Erase("gacha_pending");
    for (const char* step : {"restored again", "backed up and restored", "restored on another device"}) {
        std::optional<TestFolder> otherDevice;
        // Comparing two const char* with == would compare addresses, so one side has to be a
        // string_view.
        if (step == std::string_view("backed up and restored"))
            ASSERT_EQ(Backup(id), "yes");
        else if (step == std::string_view("restored on another device"))
            otherDevice.emplace();
        ASSERT_EQ(Restore(id), "yes");
        EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 380) << step;
        EXPECT_FALSE(PlayerDataPrefs::IsFavoriteSong("one")) << step;
        EXPECT_FALSE(StoredSettings().Has("OP-InUseCharacter")) << step;
        EXPECT_FALSE(StoredSettings().Has("gacha_pending")) << step;
    }
}

TEST_F(BackupTest, ARewardThatComesOnceCountsOnce)
{
    const auto coins = std::make_shared<RewardData>();
    coins->id = "coins-50";
    coins->rewardType = RewardType::GET_COIN;
    coins->num = 50;
    // The reward passes through OnlyOnce, which hands it out just once per game, while the coins
    // of songs are added on each call.
    const auto win = [&](int ofSongs) {
        for (const auto& reward : RewardSystem::OnlyOnce("achievement-clean", {coins}))
            PlayerDataPrefs::AddPlayerCoin(reward->num);
        PlayerDataPrefs::AddPlayerCoin(ofSongs);
    };
    const std::string id = Player().GetBackupDataId();
    const int First = GameConfig::DEFAULT_PLAYER_COIN;
    win(5);
    ASSERT_EQ(Backup(id), "yes");
    win(7);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), First + 57) << "a new game must pay the reward again";
    ASSERT_EQ(Restore(id), "yes");
    // The device had 57 more than the first coins and the backup 55. Both contain the same reward
    // of 50, so the sum is 50 + 5 + 7 = 62.
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), First + 62);
    win(0);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), First + 62);
}

/// Two devices restore the same backup, and both go on with it.
TEST_F(BackupTest, ProgressOfTwoDevicesIsNeitherLostNorCountedTwice)
{
    const TestFolder one, two;
    TakeUp(one);
    const std::string codeOfOne = Player().GetBackupDataId();
    PlayerDataPrefs::SetPlayerCoin(500);
    ASSERT_EQ(Backup(codeOfOne), "yes");
    TakeUp(two);
    const std::string codeOfTwo = Player().GetBackupDataId();
    ASSERT_EQ(Restore(codeOfOne), "yes");
    PlayerDataPrefs::SubtractPlayerCoin(120);
    PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, "two", 1);
    ASSERT_EQ(Backup(codeOfTwo), "yes");

    TakeUp(one);
    // The backup has emptied this device, so it holds the first coins plus 30. The other device's
    // 380 coins then bring it to 410.
    PlayerDataPrefs::AddPlayerCoin(30); // in a new game
    ASSERT_EQ(Restore(codeOfTwo), "yes");
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 410);
    ASSERT_EQ(Backup(codeOfOne), "yes");
    ASSERT_EQ(Restore(codeOfTwo), "yes");
    // The 30 coins have just moved to the first code, so restoring the second code gives only its
    // own 380.
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 380);
    PlayerDataPrefs::AddPlayerCoin(8);
    ASSERT_EQ(Backup(codeOfOne), "yes") << "must keep what was moved before the other code was restored";
    ASSERT_EQ(Restore(codeOfOne), "yes");
    // All changes together: 500 - 120 + 30 + 8 = 418. The 500 are part of both codes and must
    // count once, and so must the 120 that were spent.
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 418);
    EXPECT_TRUE(PlayerDataPrefs::IsSongIdUnlocked(GameMode::FreePlay, "two"));
}

TEST_F(BackupTest, FirstCoinsOfNewGamesArePaidBackOnce)
{
    const std::string id = Player().GetBackupDataId();
    PlayerDataPrefs::SetPlayerCoin(500);
    ASSERT_EQ(Backup(id), "yes");
    // This spends from the coins of the new game that began with the backup. The first restore
    // below must still give the full 500, even though one try failed before the other succeeded.
    PlayerDataPrefs::SubtractPlayerCoin(90);
    online.server.SetMode(TestServer::Mode::Error, "/clientData/backup");
    ASSERT_EQ(Backup(id), "no");
    online.server.SetMode(TestServer::Mode::Well, "/clientData/backup");
    ASSERT_EQ(Backup(id), "yes");
    for (int coins : {500, 410}) {
        const TestFolder otherDevice;
        ASSERT_EQ(Restore(id), "yes");
        EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), coins);
        TakeUp(folder);
        // The first device spends another 90 in its new game. This time it does count, so the next
        // round expects 500 - 90 = 410.
        PlayerDataPrefs::SubtractPlayerCoin(90);
        ASSERT_EQ(Backup(id), "yes");
    }
}

TEST_F(BackupTest, WhatTwoDevicesWinDuringTheirBackupsAddsUp)
{
    std::vector<std::string> ids;
    for (int coins : {5, 6}) {
        const TestFolder device;
        ids.push_back(Player().GetBackupDataId());
        told.clear();
        IBackupClient::current->Backup(ids.back(), [this](const GeneralResponse&) { told = "yes"; }, {});
        // These coins are won after the request was sent and before its answer is handled. They
        // aren't part of that backup, so they must stay on the device until the second backup
        // takes them.
        PlayerDataPrefs::AddPlayerCoin(coins);
        ASSERT_TRUE(online.WaitUntil([this] { return told == "yes"; }));
        Refresh();
        ASSERT_EQ(Backup(ids.back()), "yes");
    }
    for (const std::string& id : ids)
        ASSERT_EQ(Restore(id), "yes");
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), GameConfig::DEFAULT_PLAYER_COIN + 11);
}

TEST_F(BackupTest, ABackupOfAnEarlierVersionCountsOnce)
{
    const std::vector<BackupData> entries = {{"500", "PlayerCoin", TypeCode::Int32},
                                             {"1", "favorite_song_one", TypeCode::Int32}};
    // These entries carry bare values, with nothing that tells which changes they stand for. The
    // first restore brings 500 coins. The second must recognize them, or the 120 spent and the
    // removed favorite would come back.
    EXPECT_TRUE(RestoreDataResponse{entries}.Restore());
    PlayerDataPrefs::SubtractPlayerCoin(120);
    PlayerDataPrefs::SetFavoriteSong("one", 0);
    EXPECT_TRUE(RestoreDataResponse{entries}.Restore());
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 380);
    EXPECT_FALSE(PlayerDataPrefs::IsFavoriteSong("one"));
}

/// Earlier versions had no ledger. They remembered on the device which counts they had moved to the server.
TEST_F(BackupTest, ProgressOfEarlierVersionsIsKept)
{
    const TestFolder one, two;
    const std::string file = "\
        {\"backup code\": {\"PlayerCoin\": {\"key\": \"PlayerCoin\", \"data\": \"500\", \"typeCode\": 9},\
        \"high_score_FreePlay_one\": {\"key\": \"high_score_FreePlay_one\", \"data\": \"900\", \"typeCode\": 9}}}";
    // The stored profile is written straight into the server's folder, as no backup made by this
    // code would leave out the ledger.
    ASSERT_TRUE(WriteFile(online.server.Folder() + "/profiles.json", file));
    const auto update = [](const TestFolder& device) { // the first start of this version
        TakeUp(device);
        Refresh();
    };
    TakeUp(two); // the device that has restored the backup
    PlayerDataPrefs::SetPlayerCoin(500);
    TakeUp(one); // the device that has sent it, and has begun anew
    // This mark says that 500 coins have already gone to the server, so only the 30 won since then
    // are new to it.
    StoredSettings().SetText("in_backup_PlayerCoin", "500");
    PlayerDataPrefs::AddPlayerCoin(30);
    PlayerDataPrefs::TrySetHighScore(GameMode::FreePlay, "one", 70);

    update(one);
    ASSERT_EQ(Backup("code"), "yes");
    ASSERT_EQ(Restore("code"), "yes");
    // The 500 on the server and the 30 of this device make 530, and the score of 900 beats the 70
    // from here.
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 530);
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::FreePlay, "one"), 900);
    update(two);
    ASSERT_EQ(Restore("code"), "yes");
    // This device already holds the 500 from the backup, so only the other 30 are new. Counting
    // the 500 again would give 1030.
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 530);
}

/// Three devices play, and move their progress in random order, also while the server fails. Each device must have the
/// sum of all changes that were moved to it.
class MovesTest : public BackupTest {
protected:
    using Changes = std::set<size_t>; ///< places in `amounts`

    // Needs a count above 0. It uses the plain remainder because the standard fixes the numbers of
    // mt19937 but not those of its distributions, so a seed gives the same run with every library.
    size_t Random(size_t count) { return random() % count; }

    void Change(Changes& known, int amount)
    {
        PlayerDataPrefs::AddPlayerCoin(amount);
        // The place is taken before the amount is appended, so it is the index the amount gets.
        // Places instead of amounts keep two wins of 20 coins apart, while a change that arrives
        // twice counts once.
        known.insert(amounts.size());
        amounts.push_back(amount);
    }

    /// Spends an amount that no device has spent yet. Otherwise, their sum could be below 0.
    void Spend(Changes& known)
    {
        for (const size_t won : known)
            if (amounts[won] > 0 && spent.insert(won).second)
                return Change(known, -amounts[won]);
    }

    void WinAchievement(Changes& known)
    {
        const auto coins = std::make_shared<RewardData>();
        coins->rewardType = RewardType::GET_COIN;
        coins->num = amounts[0];
        for (const auto& reward : RewardSystem::OnlyOnce("achievement", {coins}))
            PlayerDataPrefs::AddPlayerCoin(reward->num);
        // Right in both cases: either the reward was paid just now or this game had it already,
        // and a set ignores the duplicate.
        known.insert(0);
    }

    void Delete(Changes& known)
    {
        for (const std::string& key : StoredSettings().Keys())
            if (!OutlivesProgress(key))
                StoredSettings().Erase(key);
        known.clear();
    }

    void Play(Changes& known)
    {
        // Out of 8 draws, one deletes the progress, two win the achievement, three spend, and two
        // win 1 to 60 coins.
        switch (Random(8)) {
        case 0:
            return Delete(known);
        case 1:
        case 2:
            return WinAchievement(known);
        case 3:
        case 4:
        case 5:
            return Spend(known);
        default:
            return Change(known, 1 + int(Random(60)));
        }
    }

    void BackUp(Changes& known, const std::string& id)
    {
        using enum TestServer::Mode; // in mode Half, the server stores the backup, but its answer is cut off
        const TestServer::Mode mode = std::array{Well, Well, Error, Half}[Random(4)];
        online.server.SetMode(mode, "/clientData/backup");
        // In mode Half the device is told "no", but the server has the changes, so the model must
        // note them too. This has to happen before Play, whose changes come too late for the
        // request.
        if (mode != Error)
            backups[id].insert(known.begin(), known.end());
        told.clear();
        IBackupClient::current->Backup(id, [this](const GeneralResponse&) { told = "yes"; }, [this] { told = "no"; });
        // Play may change the coins while the request is on its way. Comparing with this copy
        // shows whether it did.
        const Changes before = known;
        if (Random(3) == 0)
            Play(known);
        online.WaitUntil([this] { return !told.empty(); });
        EXPECT_EQ(told, mode == Well ? "yes" : "no");
        if (mode == Well && known == before) // otherwise, the coins stay here, too
            known.clear();
    }

    void Step(Changes& known, const std::string& ownId, const std::string& otherId)
    {
        const size_t move = Random(6);
        // One draw in 6 backs up and one restores. If that restore fails, as with a code that has
        // no backup yet, the device plays instead. The other code may also be the device's own.
        if (move == 0)
            BackUp(known, ownId);
        else if (move == 1 && Restore(otherId) == "yes")
            known.insert(backups[otherId].begin(), backups[otherId].end());
        else
            return Play(known);
        Refresh();
    }

    std::mt19937 random;
    std::vector<int> amounts{50}; ///< all changes of coins, beginning with those of an achievement
    // Places of wins that some device has already spent, shared by all devices because a win can
    // be known to several of them.
    std::set<size_t> spent;
    // What the server holds under each code. It only grows, since a later backup adds to the
    // earlier ones.
    std::map<std::string, Changes> backups;
};

TEST_F(MovesTest, CoinsAreNeitherLostNorCountedTwice)
{
    struct Device {
        // Members are initialized in the order of their declaration, so the folder exists before
        // the code is read.
        TestFolder folder;
        std::string id = Player().GetBackupDataId();
        Changes known;
    };
    for (const unsigned seed : {17, 25, 50}) {
        random.seed(seed);
        Device devices[3];
        for (int step = 0; step < 60; ++step) {
            Device& device = devices[Random(3)];
            TakeUp(device.folder);
            Step(device.known, device.id, devices[Random(3)].id);
            // Writes the state to this device's folder before the next step may take up another
            // one.
            StoredSettings().Save();
            int coins = GameConfig::DEFAULT_PLAYER_COIN;
            // A device that knows the achievement and a win of 20 must have 70 coins more than a
            // new game.
            for (const size_t change : device.known)
                coins += amounts[change];
            ASSERT_EQ(PlayerDataPrefs::GetPlayerCoin(), coins) << "seed " << seed << ", step " << step;
        }
    }
}

TEST_F(BackupTest, AWeekOfTheStoryIsNeverTurnedBack)
{
    const std::string key = "week-run-StoryMode-week0";
    const auto restore = [&](const char* run) {
        // The extra parentheses keep the preprocessor from splitting the argument at the commas
        // within the braces.
        EXPECT_TRUE((RestoreDataResponse{{{run, key, TypeCode::Text}}}.Restore()));
        return StoredSettings().GetText(key);
    };
    EXPECT_EQ(restore("50,50,one"), "50,50,one");
    EXPECT_EQ(restore("9,9,two"), "9,9,two") << "a run that has reached a later song must win";
    EXPECT_EQ(restore("50,50,one"), "9,9,two");
    EXPECT_EQ(restore("90,90,two"), "90,90,two") << "at the same song, the run with more points must win";
    // The run is erased first, so only the mark of the finished week can keep the restored one
    // out.
    StoredSettings().Erase(key);
    PlayerDataPrefs::SetWeekComplete(GameMode::StoryMode, "week0", 1);
    EXPECT_EQ(restore("90,90,two"), "") << "the week is finished on this device";
}

TEST_F(BackupTest, AnOlderBackupMakesNoNewDayInTheCalendar)
{
    // Compared as text, "12/31/2029" would be greater than "01/02/2030" and win. The second day
    // checks that the year counts first, the third that an earlier day changes nothing.
    for (const char* day : {"12/31/2029", "01/02/2030", "01/01/2030"})
        EXPECT_TRUE((RestoreDataResponse{{{day, "last-time-login", TypeCode::Text}}}.Restore()));
    EXPECT_EQ(StoredSettings().GetText("last-time-login"), "01/02/2030");
}

TEST_F(BackupTest, AnEventGoesOnWhereMoreOfItWasSung)
{
    // Moves the song to a second week, so that both weeks of the event have one.
    SongCatalog::ins->GetSong("two")->weekId = "week1";
    EventDataMaster event;
    event.eventId = ModeChoice::ins->eventId = "fair";
    event.eventWeeksData = {{"week0", "", {}, {}}, {"week1", "", {}, {}}};
    auto clear = [&](int weeks) {
        Player().SetCurrentWeekUnlock(weeks);
        // Weeks count from 1 and the list from 0, so `weeks` must be 1 or 2 here.
        RememberClearedWeek(event, event.eventWeeksData[size_t(weeks - 1)].weekId);
    };
    const std::string id = Player().GetBackupDataId();
    clear(1);
    ASSERT_EQ(Backup(id), "yes");
    EXPECT_EQ(ClearedWeeks(event), 0);
    clear(2);
    // The backup knows one cleared week and the device two, and the larger count stays. Further
    // down it is the other way round, with the same result.
    ASSERT_EQ(Restore(id), "yes");
    EXPECT_EQ(ClearedWeeks(event), 2);
    ASSERT_EQ(Backup(id), "yes");
    clear(1);
    ASSERT_EQ(Restore(id), "yes");
    EXPECT_EQ(ClearedWeeks(event), 2);
}

/// Leaderboards know players by their device.
TEST_F(BackupTest, BestScoresAreNewToTheBoardsOfAnotherDevice)
{
    constexpr GameMode Mode = GameMode::FreePlay;
    PlayerDataPrefs::TrySetHighScore(Mode, "two", 900);
    PlayerDataPrefs::SetPostedHighScore(Mode, "two", 900);
    const std::string id = Player().GetBackupDataId();
    ASSERT_EQ(Backup(id), "yes");
    const TestFolder otherDevice;
    ASSERT_EQ(Restore(id), "yes");
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(Mode, "two"), 900);
    EXPECT_FALSE(PlayerDataPrefs::IsHighScorePosted(Mode, "two", 900));
    // A mark from an earlier backup is accepted without an error, but must not take effect here.
    const BackupData early{"900", "post_high_score_FreePlay_two", TypeCode::Int32};
    EXPECT_TRUE((RestoreDataResponse{{early}}.Restore()));
    EXPECT_FALSE(PlayerDataPrefs::IsHighScorePosted(Mode, "two", 900));
}

TEST_F(BackupTest, WhatNoListShowsMovesToo)
{
    SongCatalog::ins->listSong.clear(); // as if the list of songs isn't loaded yet
    Player().SetPlayerName("ann");
    PlayerDataPrefs::SetPlayerCoin(730);
    PlayerDataPrefs::SetSongUnlocked(GameMode::TwoJivler, "from a server", 1);
    PlayerDataPrefs::SetSongAdsUnlock(GameMode::FreePlay, "two", 1);
    PlayerDataPrefs::TrySetHighScore(GameMode::StoryMode, "mode-story", 900);
    PlayerDataPrefs::TrySetRating("two", Difficulty::hard, 4, GameMode::FreePlay);
    PlayerDataPrefs::SetWeekComplete(GameMode::StoryMode, "week0", 1);
    PlayerDataPrefs::SetBoostItemCount(BoostItemType::GhostTap, 3);
    PlayerDataPrefs::SetNoteColor("glass_1", {0.25f, 0.5f, 1, 1}, 3);
    PlayerDataPrefs::SetNoteColorSlot("glass", 3);
    for (const char* prefix : {"", "GF-", "OP-", "NOTE-", "MAP-", "countdown-"})
        PlayerDataPrefs::SetUnlockFlag(prefix, "guest", 1);
    StoredSettings().SetText("OP-InUseCharacter", "guest");
    StoredSettings().SetInt("UnlockWeapongun-2", 1);
    RememberWeekToGoOn(0);
    ApplicationStorageFactory::Instance().AchievementStorage.SetUnrewarded({"a", "b"});
    const std::string id = Player().GetBackupDataId();
    // Too long; it must not spoil the whole backup.
    StoredSettings().SetText("OP-UnlockCharacterbroken", std::string(2 << 20, 'x'));

    // Takes a snapshot of what should move. It leaves out the device's own entries, the marks of
    // moved progress and the text that is too long. Each value is read as text, float and integer,
    // so a change of type shows as well.
    auto read = [] {
        const std::set<std::string> ofDevice{"GetBackupDataIdKey", "IsConvertHighScoreOldToNew",
                                             "OP-UnlockCharacterbroken"};
        std::map<std::string, std::string> all;
        const Settings& stored = StoredSettings();
        for (const std::string& key : stored.Keys())
            if (!ofDevice.contains(key) && !key.starts_with(MovedToBackupPrefix))
                all[key] = stored.GetText(key) + Exact(stored.GetFloat(key)) + std::to_string(stored.GetInt(key));
        return all;
    };
    const auto rich = read();
    ASSERT_EQ(Backup(id), "yes");
    // The message is only put together when the check fails, so begin() is never used on an empty
    // map.
    EXPECT_TRUE(read().empty()) << "not moved: " << read().begin()->first;
    const TestFolder otherDevice;
    ASSERT_EQ(Restore(id), "yes");
    auto restored = read();
    for (const auto& [key, value] : rich)
        EXPECT_EQ(restored[key], value) << key;
}

TEST_F(BackupTest, WhatTheServerHasNotTakenStays)
{
    PlayerDataPrefs::SetPlayerCoin(730);
    const std::string before = StoredSettings().Write();
    for (const TestServer::Mode fault : Faults) {
        online.server.SetMode(fault);
        EXPECT_EQ(Backup("code"), "no") << "TestServer::Mode " << int(fault);
        EXPECT_EQ(Restore("code"), "no") << "TestServer::Mode " << int(fault);
        // Compares the whole written settings, so even a single mark left behind by a failed
        // request would show.
        EXPECT_EQ(StoredSettings().Write(), before) << "TestServer::Mode " << int(fault);
    }

    online.server.SetMode(TestServer::Mode::Well);
    IBackupClient::current->Backup("code", [this](const GeneralResponse&) { told = "late"; }, {});
    // The backup contains 730, but the device has 740 when the answer arrives. Clearing the coins
    // then would lose the 10 that the server never got.
    PlayerDataPrefs::SetPlayerCoin(740); // earned in the meantime
    EXPECT_TRUE(online.WaitUntil([&] { return told == "late"; }));
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 740);
}

TEST_F(BackupTest, WebPagesDontBlockIt)
{
    Settings& settings = StoredSettings();
    PlayerDataPrefs::SetPlayerCoin(730);
    Player().SetPlayerName("ann");
    for (const char* key : {"favorite_song_1", "favorite_song_2", "favorite_song_3", "web_value_snake/high_score"})
        settings.SetText(key, std::string(1'000'000, '\1')); // six times as long in a request
    ASSERT_EQ(Backup("code"), "yes");
    // Puts a number where the name was, so the restore has to replace a value of another type.
    settings.SetInt("PlayerNameKey", 7);
    EXPECT_EQ(Restore("code"), "yes");
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 730);
    EXPECT_EQ(Player().GetPlayerName(), "ann");
}

TEST_F(BackupTest, DamagedBackupsChangeNothing)
{
    const BackupData fine{"7", "PlayerCoin", TypeCode::Int32};
    // An entry holds data, key and type. 99999999999 doesn't fit into 32 bits, whose largest
    // signed number is 2147483647. Other entries have an empty key, a type that doesn't suit the
    // key, or no known type.
    const BackupData bad[] = {
        {"7x", "num_heart", TypeCode::Int32},
        {"99999999999", "num_heart", TypeCode::Int32},
        {"half", "NOTE-Color-R-x", TypeCode::Float},
        {"1", "", TypeCode::Int32},
        {"../../cast/pip", "OP-InUseCharacter", TypeCode::Text},
        {"mine", "GetBackupDataIdKey", TypeCode::Text},
        {"https://evil.example", "debug_custom_game_port_url", TypeCode::Text},
        {"{\"ISCLLAPI\":0}", "MULTI_CONFIG", TypeCode::Text},
        {"0", "ISCLLAPI", TypeCode::Text},
        {std::string(2 << 20, 'x'), "PlayerNameKey", TypeCode::Text},
        {"900", "PlayerCoin", TypeCode::Text},
        {"900", "num_heart"}, // as from a server that leaves out the type
        {"900", "num_heart", 3},
    };
    PlayerDataPrefs::SetPlayerCoin(1);
    const std::string before = StoredSettings().Write();
    EXPECT_FALSE(RestoreDataResponse().Restore());
    EXPECT_FALSE((RestoreDataResponse{{{"", "PlayerCoin", TypeCode::Int32}}}.Restore()));
    for (const BackupData& entry : bad) {
        // The good entry comes first, so applying entries one by one would already have set the
        // coins to 7 when the bad one is met. A backup must be accepted as a whole or not at all.
        EXPECT_FALSE((RestoreDataResponse{{fine, entry}}.Restore())) << entry.key;
        EXPECT_EQ(StoredSettings().Write(), before) << entry.key;
    }

    const RestoreDataResponse good{{fine,
                                    {"", "PlayerNameKey", TypeCode::Text},
                                    {"0,5", "NOTE-Color-R-x", TypeCode::Float},
                                    {"kept for later versions", "nobody\tknows\n", TypeCode::Text}}};
    EXPECT_TRUE(good.Restore());
    // Reads the settings back from storage, which also checks that a key with a tab and a line
    // break survives being written.
    ReopenStoredSettings();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 7);
    EXPECT_FALSE(StoredSettings().Has("PlayerNameKey"));
    EXPECT_EQ(StoredSettings().GetFloat("NOTE-Color-R-x"), 0.5f);
    EXPECT_TRUE(StoredSettings().Has("nobody\tknows\n"));
}

} // namespace
