#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "tests/engine/base/TestFolder.h"

#include <cstdio>
#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace engine;

/// Sloppy enough that two presses of one lane often change places.
static std::string PlaySloppily(int framesPerSecond)
{
    TestFolder folder;
    const std::string script = folder / "play.drive";
    std::string lines =
        fmt::format("step {}\nplay copper-carnival hell\nhands 0 190\n"
                    "until GameController.gameState == PLAYING 60\nwait 37\n", // the other one sings then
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
