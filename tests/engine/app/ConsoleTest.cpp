/*
 * Checks how Console::Run picks a command, converts its arguments and reaches members of living
 * components. The fixture's commands write what they received into `called`, so a test sees both
 * which code ran and with which values.
 */
#include "engine/app/Console.h"

#include "tests/engine/object/Probe.h"
#include "tests/engine/scene/Parts.h"

using namespace engine;
using namespace test;

// Lives outside the fixture, so that the commands can write to it without pointing into an object
// that ends with its test.
static std::string called;

class ConsoleTest : public WorldTest {
protected:
    // Runs before each test, and so also puts back the "go" that another test replaces.
    ConsoleTest()
    {
        called.clear();
        Console::Add("go", "Go", [] { called = "go"; });
        Console::Add("count", "Count", [](int number) { called = "count " + std::to_string(number); });
        // Ten times the size as a whole number shows that the fraction arrived: 2.5 gives 25.
        Console::Add("size", "Size", [](float size) { called = "size " + std::to_string(int(size * 10)); });
        Console::Add("say", "Say", [](const std::string& text) { called = "say <" + text + ">"; });
    }
};

TEST_F(ConsoleTest, ConvertsArgumentsAndRunsNothingThatDoesntFit)
{
    // An empty second text means that the line must be refused and no command may run. 99999999999
    // is refused because it doesn't fit into a 32-bit int, while "say" takes the rest of the line
    // as one text, spaces included.
    const std::pair<const char*, const char*> cases[] = {
        {"go", "go"},
        {"  go  ", "go"},
        {"go there", ""},
        {"count 12", "count 12"},
        {"count -3", "count -3"},
        {"count", ""},
        {"count 1 2", ""},
        {"count 1.5", ""},
        {"count 99999999999", ""},
        {"size 2.5", "size 25"},
        {"size big", ""},
        {"say 25/12/2030 08:00:00", "say <25/12/2030 08:00:00>"},
        {"say", ""},
        {"gone", ""},
        {"", ""},
    };
    for (const auto& [line, expected] : cases) {
        called.clear();
        // `*expected` is the first character, which is 0 for an empty text. Run must then report
        // failure.
        EXPECT_EQ(bool(Console::Run(line)), *expected != 0) << line;
        EXPECT_EQ(called, expected) << line;
    }
    EXPECT_NE(Console::Run("cuont 1").Message().find("\"count\""), std::string::npos);
}

TEST_F(ConsoleTest, ALaterCommandTakesThePlaceOfItsCode)
{
    const size_t count = Console::Commands().size();
    Console::Add("go", "Go back", [] { called = "back"; });
    EXPECT_TRUE(Console::Run("go"));
    EXPECT_EQ(called, "back");
    EXPECT_EQ(Console::Commands().size(), count);
}

TEST_F(ConsoleTest, ReachesMembersOfWhatLives)
{
    Ref<Probe> probe = CreateObject("One")->Add<Probe>();
    probe->number = 7;
    LogLines lines;
    EXPECT_TRUE(Console::Run("Probe.number"));
    EXPECT_EQ(lines.Take(), "Probe.number = 7\n");
    EXPECT_TRUE(Console::Run("Probe.SetEnabled no"));
    EXPECT_FALSE(probe->IsEnabled());
    EXPECT_FALSE(Console::Run("Probe.nothing"));
}
