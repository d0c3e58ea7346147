/*
 * Sends tester commands through the console and checks what they change in stored progress, unlock
 * flags, run switches and the game clock. The fixture makes three songs in three weeks, adds the
 * command list and turns debug mode on before the first command. Run also fails a test when the
 * console doesn't accept the line.
 */
#include "engine/app/Console.h"
#include "engine/base/Settings.h"
#include "game/core/GameClock.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/debug/commands/DebugList.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/SongCatalog.h"
#include "game/play/GameController.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/levels/TestLevels.h"

using namespace engine;
using namespace rvx;
using namespace test;

class TestersCommands : public LevelTest {
protected:
    TestersCommands()
    {
        Make({"a:one", "b:two", "c:three"});
        SongCatalog::ins->PrepareListSong();
        CreateObject("Commands")->Add<DebugList>();
        Frames();
        PlayerDataPrefs::isDebugMode = true;
    }
    ~TestersCommands() override
    {
        // These switches are static and outlive the fixture, so they would otherwise leak into
        // later tests.
        PlayerDataPrefs::isDebugMode = false;
        GameController::notDie = false;
        GameClock::ResetDebugTime();
    }

    static void Run(const char* line) { EXPECT_TRUE(Console::Run(line)) << line; }
};

TEST_F(TestersCommands, OpenWeeksUpToOne)
{
    // Weeks count from 0, so 1 completes "one" and "two" and leaves "three". The note-up mode
    // keeps its own progress and stays untouched.
    Run("uw 1");
    const PlayerSettingStorage& storage = ApplicationStorageFactory::Instance().PlayerSettingStorage;
    EXPECT_EQ(storage.GetCurrentWeekUnlock(), 1);
    for (const auto& [week, isDone] : {std::pair{"one", true}, {"two", true}, {"three", false}}) {
        EXPECT_EQ(PlayerDataPrefs::IsWeekComplete(GameMode::StoryMode, week), isDone) << week;
        EXPECT_FALSE(PlayerDataPrefs::IsWeekComplete(GameMode::StoryModeNoteUp, week));
    }
    // With -1 no week is unlocked by number, and "two" is locked.
    Run("un -1");
    EXPECT_EQ(storage.GetNoteUpCurrentWeekUnlock(), -1);
    EXPECT_FALSE(PlayerDataPrefs::IsWeekUnlocked(GameMode::StoryModeNoteUp, "two"));
}

TEST_F(TestersCommands, ChangeWhatThePlayerHas)
{
    Run("dsc 4321");
    LogLines lines;
    // The coins are stored as an int, so the float and string readings of the same key show 0 and
    // nothing.
    Run("dgpp PlayerCoin");
    EXPECT_EQ(lines.Take(), "(int)PlayerCoin=4321\n(float)PlayerCoin=0\n(string)PlayerCoin=\n");

    Run("uac");
    EXPECT_TRUE(ApplicationStorageFactory::Instance().ChallengeStorage.IsAllChallengesUnlocked());
    Run("duac 5");
    EXPECT_EQ(lines.Take(), "Unlock all custom song\n");
    EXPECT_TRUE(PlayerDataPrefs::IsUnlockFlagSet("SONG-", "b"));
    EXPECT_FALSE(PlayerDataPrefs::IsUnlockFlagSet("MAP-", "b"));
    // Take empties the collected lines, so the empty text means that 11 logs nothing.
    Run("duac 11");
    EXPECT_EQ(lines.Take(), "");
}

TEST_F(TestersCommands, SwitchTheRun)
{
    // Only -1 switches it off here; it stands between two values that switch it on, so each step
    // is a real change.
    for (const auto& [line, isOn] : {std::pair{"kc 0", true}, {"kc -1", false}, {"kc 3", true}}) {
        Run(line);
        EXPECT_EQ(GameController::notDie, isOn) << line;
    }
    const bool before = ComingPlay::ins->isSwapCharacter;
    Run("sc");
    EXPECT_NE(ComingPlay::ins->isSwapCharacter, before);

    Run("dct 25/12/2030 08:00:00");
    EXPECT_EQ(GameClock::Now().Write("yyyy-MM-dd HH:mm"), "2030-12-25 08:00");
    // The day comes first in a date that is accepted. This form leaves the clock on the 25th,
    // though the console still knows the command.
    Run("dct 2030-12-26");
    EXPECT_EQ(GameClock::Now().Split().day, 25);
    Run("drt");
    EXPECT_NE(GameClock::Now().Write("yyyy-MM-dd HH:mm"), "2030-12-25 08:00");
}
