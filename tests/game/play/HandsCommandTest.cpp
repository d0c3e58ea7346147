#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "tests/engine/base/TestFolder.h"

#include <cstdio>
#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace engine;

/// Plays a part of a song with a drive script. The presses are up to 190 ms off, so that two presses of one lane often
/// change places. Returns what the program has printed.
static std::string PlaySloppily(int framesPerSecond)
{
    TestFolder folder;
    const std::string script = folder / "play.drive";
    std::string lines =
        fmt::format("step {}\nplay copper-carnival hell\nhands 0 190\n"
                    "until GameController.gameState == PLAYING 60\nwait 37\n", // then the opponent sings
                    framesPerSecond);
    for (const char* count : {"perfectCount", "goodCount", "coolCount", "badCount", "missCount"})
        lines += fmt::format("print GameController.{}\n", count);
    EXPECT_TRUE(WriteFile(script, lines));
    std::string printed;
    FILE* game = ::popen(fmt::format("'{}/rvx' --drive '{}'", BuildFolder(), script).c_str(), "r");
    for (int letter; (letter = std::fgetc(game)) != EOF;)
        printed += char(letter);
    EXPECT_EQ(::pclose(game), 0);
    return printed;
}

TEST(HandsCommand, PlaysTheSameAtAnyFrameRate)
{
    const std::string slow = PlaySloppily(20);
    EXPECT_THAT(slow, testing::HasSubstr("missCount = "));
    EXPECT_EQ(PlaySloppily(144), slow);
}
