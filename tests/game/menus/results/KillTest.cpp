// Kills the program between the end of a song and its result, and checks that everything that was won is there at the
// next start.
#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "tests/engine/base/TestFolder.h"

#include <csignal>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

namespace {

/// Runs a drive script in the program and returns the output. If `killAt` is given, kills the program as soon as it has
/// printed this text.
std::string Drive(const std::string& file, std::string_view killAt = "")
{
    // ends[0] is the end that the test reads from, and ends[1] is the one that the program writes
    // to.
    int ends[2];
    EXPECT_EQ(pipe(ends), 0);
    const pid_t child = fork();
    if (child == 0) {
        // From here on, whatever the child prints goes into the pipe. The redirection survives
        // execl(), because the new program inherits the open descriptors.
        dup2(ends[1], STDOUT_FILENO);
        close(ends[0]);
        execl((BuildFolder() + "/rvx").c_str(), "rvx", "--drive", file.c_str(), nullptr);
        // Reached only if execl() has failed. _exit() skips the exit handlers and the buffered
        // output that the child copied from the test program, which exit() would run and print a
        // second time.
        _exit(127);
    }
    // The parent has to give up its own writing end. Otherwise read() would not report the end of
    // the output after the child is gone, and the loop below would wait forever.
    close(ends[1]);
    std::string printed;
    char piece[4096];
    // Ends at 0, when the last writer has closed the pipe, or at -1 after an error. What was still
    // in the pipe when the program was killed is read too.
    for (ssize_t size; (size = read(ends[0], piece, sizeof piece)) > 0;) {
        printed.append(piece, size_t(size));
        // Searches everything printed so far and not just the new piece, because the text may be
        // split between two reads. Further pieces may send the signal again. That does no harm,
        // since the child is not reaped until waitpid() and its number can't belong to another
        // process yet.
        if (!killAt.empty() && printed.find(killAt) != printed.npos)
            kill(child, SIGKILL);
    }
    close(ends[0]);
    int status = 0;
    waitpid(child, &status, 0);
    // A run with `killAt` must have died from the signal. If the text didn't appear and the
    // program ended by itself, this fails, as it does when a run without `killAt` crashes.
    EXPECT_EQ(WIFSIGNALED(status), !killAt.empty());
    return printed;
}

// Returns the number printed as "name = number", or -1 if the name wasn't printed. For
// "Scores.currentScore = 120" the name has 19 characters, so the number is read from position 19 +
// 3 = 22.
int NumberBehind(const std::string& text, const std::string& name)
{
    const size_t at = text.find(name + " = ");
    return at == text.npos ? -1 : std::atoi(text.c_str() + at + name.size() + 3);
}

} // namespace

TEST(KilledAtTheResult, NothingIsLost)
{
    TestFolder folder;
    // Both scripts name this folder, so the second start finds just what the killed one has left
    // there.
    const std::string data = folder / "player";
    // Runs in real time, because settings that aren't saved explicitly are written seconds later.
    ASSERT_TRUE(WriteFile(folder / "play.drive", fmt::format("data {}\n"
                                                             "realtime\n"
                                                             "config AUTO_PLAY 1\n"
                                                             "load Game\n"
                                                             "until GameController.gameState == PLAYING 60\n"
                                                             "call GameController.SeekToTime 12\n"
                                                             "until GameController.score > 0 30\n"
                                                             "call GameController.EndSong\n"
                                                             "until DataTransaction.coinBonus > 0 30\n"
                                                             "print DataTransaction.coinBonus\n"
                                                             "print Scores.currentScore\n"
                                                             "wait 100\n",
                                                             data)));
    ASSERT_TRUE(WriteFile(folder / "again.drive", fmt::format("data {}\n"
                                                              "step 60\n"
                                                              "load ModeSelect5\n"
                                                              "until PlayerInfo 5\n"
                                                              "wait 0.2\n"
                                                              "print PlayerInfo.coinText.text\n",
                                                              data)));
    // The score is printed last, so the coins are already in the output when the kill is
    // triggered. The long wait at the end of the script keeps the program from ending by itself
    // first.
    const std::string result = Drive(folder / "play.drive", "currentScore = ");
    const int coins = NumberBehind(result, "DataTransaction.coinBonus");
    const int score = NumberBehind(result, "Scores.currentScore");
    EXPECT_GT(coins, 0) << result;
    EXPECT_GT(score, 0) << result;

    const std::string again = Drive(folder / "again.drive");
    // The folder was new, so the player had 100 coins before the song.
    EXPECT_EQ(NumberBehind(again, "PlayerInfo.coinText.text"), 100 + coins) << again;
    Settings settings(data + "/settings/settings.txt");
    EXPECT_EQ(settings.GetInt("high_score_FreePlay_tutorial"), score);
}

// Plays the one song of a story week up to the result screen and kills the program there, without
// a click on any of the screen's buttons. So the week must have been stored by then.
TEST(KilledAtTheResult, TheNextWeekIsOpen)
{
    TestFolder folder;
    const std::string data = folder / "player";
    ASSERT_TRUE(WriteFile(folder / "play.drive", fmt::format("data {}\n"
                                                             "step 60\n"
                                                             "load ModeSelect5\n"
                                                             "until ModeSelectController 10\n"
                                                             "wait 0.5\n"
                                                             "call ModeSelectController.OnClickStoryMode\n"
                                                             "call SongCatalog.ChangeListSongWeek week0:tutorial\n"
                                                             "call ModeSelectController.OnClickStartStoryMode\n"
                                                             "until Dialog.lineIndex == 0 60\n"
                                                             "wait 0.5\n"
                                                             "click SKIP\n"
                                                             "until GameController.gameState == PLAYING 60\n"
                                                             "call GameController.EndSong\n"
                                                             "until Dialog.lineIndex == 0 60\n"
                                                             "wait 0.5\n"
                                                             "click SKIP\n"
                                                             "until scene GameResult 30\n"
                                                             "print Weeks.currentWeek\n"
                                                             "wait 100000\n",
                                                             data)));
    const std::string result = Drive(folder / "play.drive", "currentWeek = ");
    Settings settings(data + "/settings/settings.txt");
    EXPECT_EQ(settings.GetInt("WeekUnlock-week1-StoryMode"), 1) << result;
    EXPECT_EQ(settings.GetInt("WeekComplete-week0-StoryMode"), 1);
    // Just one more week may open, so the week after the next must still be locked.
    EXPECT_EQ(settings.GetInt("WeekUnlock-week2-StoryMode"), 0);
}
