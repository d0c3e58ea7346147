/*
 * Checks the services that reach outside the game: log, clock, file addresses, file storage and
 * analytics. Debug mode, the wall clock and the log listener are shared by the whole program, so
 * tests set them for a while and reset them. File routines are stepped to their end by the
 * fixture, and then their result or failure is read. The analytics test sends events through the
 * hub and reads them back from the file that a flush writes.
 */
#include "engine/app/Analytics.h"
#include "engine/base/Json.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/GameClock.h"
#include "game/data/DebugLog.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/files/FilePathUtil.h"
#include "game/data/files/FileStorage.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/scene/Parts.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace test;
using namespace rvx;
using testing::ElementsAre;

namespace {

/// Turns debug mode on for as long as it exists.
struct DebugMode {
    DebugMode() { PlayerDataPrefs::isDebugMode = true; }
    // Sets false and not the earlier value, so two of these must not overlap: the first to go
    // would end debug mode for both.
    ~DebugMode() { PlayerDataPrefs::isDebugMode = false; }
};

// The result is used without a check, so the text must be a valid date.
DateTime At(const char* text) { return *DateTime::Parse(text); }

class FileStorageTest : public WorldTest {
protected:
    /// Runs the routine to its end. Returns false if it failed.
    static bool Finish(Routine& routine)
    {
        // Step returns true as long as the routine has more to do. Work started by a step is
        // completed before the next one, so the loop doesn't depend on timing.
        while (routine.Step())
            FinishAllWork();
        return !routine.HasFailed();
    }

    TestFolder folder;
    LogLines log;
    FileStorage files;
    // Stands after the test folder because members are set up in this order, and the path must be
    // read when the folder is already in place.
    const std::string root = GetFolders().persistent;
};

} // namespace

TEST(DebugLog, OnlyWhyThingsFailIsAlwaysWritten)
{
    std::vector<std::string> lines;
    // Each line begins with the number of its level: 0 for plain messages, 1 for warnings, 2 for
    // errors. The listener refers to a local list, so it must be removed before the test returns.
    SetLogListener([&](LogLevel level, std::string_view text) {
        lines.push_back(std::to_string(int(level)) + std::string(text));
    });
    auto writeAll = [] {
        DebugLog::Log(nullptr);
        DebugLog::LogWarning(42);
        // A text passed alone is no format: its braces are written as they are. The prefix is
        // added even if the text already has one.
        DebugLog::LogError(std::string("[DEBUG] {0}"));
        DebugLog::Log("{} of {}", 1, "two");
    };
    writeAll();
    // Without debug mode both plain messages are dropped, and the warning and the error remain.
    EXPECT_THAT(lines, ElementsAre("1[DEBUG] 42", "2[DEBUG] [DEBUG] {0}"));
    lines.clear();
    DebugMode on;
    writeAll();
    SetLogListener({});
    // With debug mode on, the null pointer becomes an empty message, and the braces are filled
    // only where values follow the text.
    EXPECT_THAT(lines, ElementsAre("0[DEBUG] ", "1[DEBUG] 42", "2[DEBUG] [DEBUG] {0}", "0[DEBUG] 1 of two"));
}

TEST(GameClock, IsMovedInDebugModeOnly)
{
    TestFolder folder;
    SetWallClock(At("2029-05-06 10:00:00"));
    const DateTime now = LocalNow(), target = At("2030-01-01 12:00:00");
    GameClock::SetDebugTime(At("1999-01-01 00:00:00"));
    // The second call replaces the first and doesn't add to it. Both are made while debug mode is
    // off, so they are stored but don't show yet.
    GameClock::SetDebugTime(target);
    EXPECT_EQ(GameClock::Now(), now);
    {
        DebugMode on;
        EXPECT_EQ(GameClock::Now(), target);
        SetWallClock(At("2029-05-06 10:00:10"));
        // What is stored is a distance from the real time and not a fixed moment, so the moved
        // clock runs on by the same ten seconds.
        EXPECT_EQ(GameClock::Now(), target + TimeSpan::FromSeconds(10));
        PlayerDataPrefs::SetDebugOffsetTime("tomorrow");
        EXPECT_EQ(GameClock::Now(), LocalNow()) << "an offset that can't be read must not change the clock";

        // Milliseconds count from the start of 1970: 1.5 s after it gives 1500, and one second
        // before it gives a negative number.
        for (auto [date, milliseconds] :
             {std::pair{"1970-01-01 00:00:01.5000000", 1500}, {"1969-12-31 23:59:59", -1000}}) {
            GameClock::SetDebugTime(At(date));
            EXPECT_EQ(GameClock::NowMilliseconds(), milliseconds);
        }
        // Leaving debug mode only hides the offset, so it is removed here for the tests that
        // follow.
        GameClock::ResetDebugTime();
        EXPECT_EQ(GameClock::Now(), LocalNow());
    }
    SetWallClock({});
}

TEST(FilePathUtil, MakesAddresses)
{
    // Only an absolute path gets the prefix, which leads to three slashes in a row. Relative paths
    // and texts that already are addresses stay as they are.
    for (auto [path, address] : {std::pair{"/a/b", "file:///a/b"},
                                 {"file:///a", "file:///a"},
                                 {"files/a", "files/a"},
                                 {"jar:file:///p!/assets/a", "jar:file:///p!/assets/a"},
                                 {"FILE://a", "file://FILE://a"}})
        EXPECT_EQ(FilePathUtil::ToFileUrl(path), address);
    // The address must lead back to a file below the streaming folder, whatever form the address
    // itself has.
    Result<std::string> delivered = LocalPath(FilePathUtil::GetStreamingAssetsUrl("maps/street"));
    ASSERT_TRUE(delivered);
    EXPECT_EQ(*delivered, GetFolders().streaming + "/maps/street");
}

TEST_F(FileStorageTest, ReplacesAndReadsWholeFiles)
{
    const std::string path = root + "/songs/deep/a.bin";
    // The contents get shorter each time, so a write that doesn't cut the old file would leave its
    // tail behind. The first write also has to create the missing folders.
    for (const char* content : {"a longer content", "short", ""}) {
        Routine write = files.WriteBytes(path, content);
        EXPECT_TRUE(Finish(write));
        Routine read = files.ReadBytes(path);
        EXPECT_TRUE(Finish(read));
        ASSERT_TRUE(read.Current().As<FileBytes>());
        EXPECT_EQ(read.Current().As<FileBytes>()->bytes, content);
    }
    // WriteText returns the path when it succeeds and an empty text when it fails, as with the
    // folder below.
    EXPECT_EQ(files.WriteText(path, "東 Đ"), path);
    EXPECT_EQ(files.ReadText(path), "東 Đ");
    EXPECT_EQ(files.WriteText(root + "/songs", "a folder stands there"), "");
    EXPECT_FALSE(files.FileExists(root + "/songs"));
    files.DeleteFile(path);
    // Deleting a file that is already gone must be no error.
    files.DeleteFile(path);
    EXPECT_FALSE(files.FileExists(path));
    files.DeleteDirectory(root + "/songs");
    EXPECT_FALSE(FolderExists(root + "/songs"));
    // The direct call reports a missing file with an exception, while the routine in the next test
    // ends as failed.
    EXPECT_THROW((void)files.ReadText(path), std::runtime_error);
}

TEST_F(FileStorageTest, TellsFailures)
{
    const std::string path = root + "/a.bin";
    Routine read = files.ReadBytes(path);
    EXPECT_FALSE(Finish(read));
    EXPECT_FALSE(read.Current().As<FileBytes>());
    ASSERT_TRUE(CreateFolder(path));
    Routine write = files.WriteBytes(path, "x");
    EXPECT_FALSE(Finish(write)) << "writing must fail if a folder has the name of the file";
    // The folder named a.bin still exists but doesn't count as a file, so only a leftover of the
    // write could show up here.
    EXPECT_TRUE(ListFiles(root).empty()) << "a failed write must not leave a partly written file behind";
    EXPECT_FALSE(log.Take().empty());
}

TEST_F(FileStorageTest, ChangesNothingOutsideItsFolders)
{
    const std::string precious = folder / "settings/precious";
    ASSERT_TRUE(WriteFile(precious, "kept"));
    ASSERT_TRUE(CreateFolder(root));
    // Both texts name the same file. The second begins with the allowed root, so comparing only
    // the start of the path would let it through.
    for (const std::string& path : {precious, root + "/../settings/precious"}) {
        Routine write = files.WriteBytes(path, "x");
        EXPECT_FALSE(Finish(write));
        EXPECT_EQ(files.WriteText(path, "x"), "");
        EXPECT_THROW(files.DeleteFile(path), std::runtime_error);
        EXPECT_THROW(files.DeleteDirectory(path.substr(0, path.rfind('/'))), std::runtime_error);
    }
    EXPECT_THROW(files.DeleteDirectory(root + "/.."), std::runtime_error);
    // Only changes are limited to the folders; reading elsewhere works, which also proves that the
    // file is untouched.
    EXPECT_EQ(files.ReadText(precious), "kept");
}

TEST(AnalyticsHub, SendsOneEventForEachCall)
{
    {
        const TestFolder others; // receives the events that earlier tests recorded
        Analytics::Start();
        Analytics::Flush();
    }
    TestFolder folder;
    AnalyticsHub& hub = AnalyticsHub::Instance();
    hub.CustomGameEvents->ProgressionStart("FreePlay_song_index_3");
    hub.CustomGameEvents->ProgressionComplete("FreePlay_song_index_3", 0);
    hub.CustomGameEvents->ProgressionFail("FreePlay_song_index_3", -7);
    hub.CustomGameEvents->DesignEventWithValue("Gacha:x:Draw", 1);
    hub.CustomGameEvents->OnDownloadFromBackup("a.zip");
    hub.CustomGameEvents->OnCollectedAchievement("");
    hub.ChallengeEvents->OnWatchAdsToGetOver("c", "a");
    hub.ChallengeEvents->OnStartedChallenge("", "");
    // The braces in the name must reach the event as they are and not be taken for a format.
    hub.ChallengeEvents->OnWatchAdsToPlay("c:{}", "a");
    hub.ChallengeEvents->OnChallengeCollected("c", "a");
    hub.ChallengeEvents->OnBrokeChallengeAtEnd("c", "a");
    hub.ChallengeEvents->OnBrokeChallengeWhilePlaying("c", "a");
    hub.BannerAdsEvents->OnBannerClick("b1");
    hub.NavigationMenuEvents->OnClick("Leaderboard_BrindleFreePlay");
    Analytics::Flush();

    Result<std::string> file = ReadFile(GetFolders().work + "/analytics.jsonl");
    ASSERT_TRUE(file);
    std::vector<std::string> events;
    // Reads one event per line. Text after the last line break would be ignored.
    for (size_t at = 0, end; (end = file->find('\n', at)) != std::string::npos; at = end + 1) {
        Result<Json> event = Json::Parse(std::string_view(*file).substr(at, end - at));
        ASSERT_TRUE(event);
        // A member that an event lacks adds nothing, so events without a status begin with a
        // blank. A score of 0 is still written.
        events.push_back((*event)["status"].AsText() + " " + (*event)["id"].AsText() + " " +
                         (*event)["score"].AsText() + (*event)["value"].AsText());
    }
    // The list fixes order and number as well: 14 calls give 14 events. Empty names keep their
    // colons, and the two ways of breaking a challenge share an id that differs only in its last
    // part.
    EXPECT_THAT(events,
                ElementsAre("start FreePlay_song_index_3 ", "complete FreePlay_song_index_3 0",
                            "fail FreePlay_song_index_3 -7", " Gacha:x:Draw 1", " Download:SongData:FromBackup:a.zip ",
                            " ICustomGameEvent:OnCollectedAchievement: ", " IChallengeEvent:OnWatchAdsToGetOver:c:a ",
                            " IChallengeEvent:OnStartedChallenge:: ", " IChallengeEvent:OnWatchAdsToPlay:c:{}:a ",
                            " IChallengeEvent:OnChallengeCollected:c:a ",
                            " IChallengeEvent:OnBrokeChallenge:c:a:endGame ",
                            " IChallengeEvent:OnBrokeChallenge:c:a:playing ", " BannerAds:Click-b1 ",
                            " INavigationMenu:click:Leaderboard_BrindleFreePlay "));
}
