/*
 * Runs short scripts through Drive and judges them by status, elapsed time and printed output.
 * RunScript starts a new application for each script, but the commands and handlers that tests add
 * are registered with the program, so static variables add them once and hold what they record.
 */
#include "engine/app/Drive.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/Event.h"
#include "engine/object/Routine.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"

#include <gtest/gtest.h>

using namespace engine;

// Sets its flag before it throws, so later frames pass quietly and the script meets exactly one
// exception from this hook.
class ThrowsOnce : public Component {
public:
    void Describe(Describer&);
    void OnFrame() override
    {
        if (!std::exchange(hasThrown, true))
            throw std::runtime_error("from a hook");
    }
    bool hasThrown = false;
};
DESCRIBE(ThrowsOnce) {}

namespace {

Routine ThrowLater()
{
    // The wait moves the exception out of Start and into a later frame, where the routine is
    // resumed.
    co_await Seconds(0.1f);
    throw std::runtime_error("from a routine");
}

int RunScript(std::string_view script)
{
    Drive drive(script);
    auto application = Application::Start(drive.Options());
    // -1 differs from both statuses that the tests expect, so a failed start can't pass for a
    // script's result.
    return application ? drive.Run(**application) : -1;
}

} // namespace

TEST(Drive, TellsByItsStatusWhetherEveryLineHeld)
{
    struct Case {
        const char* script;
        int status;
    };
    // After `quit` the remaining lines don't run, which is why the impossible expectation behind
    // it still gives 0. A lone comment has nothing that could fail.
    for (Case c : {Case{"wait 0.1\nquit", 0}, Case{"expect scene Nowhere", 1}, Case{"until scene Nowhere 0.5", 1},
                   Case{"click \"PLAY\"", 1}, Case{"no such command", 1}, Case{"# only a comment", 0},
                   Case{"log \"never said\"", 1}, Case{"load Nowhere", 1}, Case{"quit\nexpect scene Nowhere", 0},
                   Case{"until", 1}, Case{"wait long", 1}, Case{"tap 10", 1}, Case{"wait 0\ndata too/late", 1}})
        EXPECT_EQ(RunScript(c.script), c.status) << c.script;
}

TEST(Drive, AWaitAtTheEndPassesToo)
{
    const double start = Time::RealNow();
    EXPECT_EQ(RunScript("wait 0.5"), 0);
    EXPECT_NEAR(Time::RealNow() - start, 0.5, 0.1);
}

TEST(Drive, CommandsOfTheGameWaitForTheFirstScene)
{
    static std::string scene;
    static const bool isAdded = Drive::AddCommand("note-scene", [](const Drive::Words&) -> Outcome {
        scene = World::Get().ActiveScene();
        return Done{};
    });
    ASSERT_TRUE(isAdded);
    // The switch is requested before the script starts, and the script itself has no wait. The
    // command can only note "First" if Drive holds it back until that scene is active.
    World::Get().SwitchScene("First", [] {});
    EXPECT_EQ(RunScript("note-scene"), 0);
    EXPECT_EQ(scene, "First");
}

TEST(Drive, TouchesHappenAtTheScriptsTimeWhateverTheFrameRate)
{
    static std::vector<double> seen;
    static const bool once = [] {
        // The handler stays registered after this test, so the vector it fills has to be static as
        // well.
        World::Get().On(Phase::Interface, [] {
            for (const Touch& touch : Input::Get().Touches())
                if (touch.phase == TouchPhase::Began)
                    seen.push_back(touch.time);
        });
        return true;
    }();
    (void)once;
    // The text continues the `step` line, so an entry may add lines of its own: the fourth one
    // gives step 60, wait 0 and step 5.
    for (const char* rate : {"30", "60", "144", "60\nwait 0\nstep 5", "60\nstall 0.3", "60\nstall 0.7"}) {
        seen.clear();
        double start = Time::RealNow();
        RunScript("step " + std::string(rate) +
                  "\nwait 0.51\ntouch 1 down 10 10\nwait 0.2\ntouch 1 up 10 10\nwait 0.1");
        ASSERT_EQ(seen.size(), 1u) << rate;
        // 0.51 falls between frames: at 30 per second they lie at 0.5 and about 0.533. The touch
        // must still carry the script's time and not that of a frame.
        EXPECT_NEAR(seen[0] - start, 0.51, 1e-6) << rate;
    }
}

TEST(Drive, AnExceptionInTheGameFailsTheScript)
{
    static const bool areAdded = [] {
        auto add = [](std::string_view name, void (*run)()) {
            return Drive::AddCommand(name, [run](const Drive::Words&) -> Outcome {
                run();
                return Done{};
            });
        };
        // The three commands throw from an event inside the command, from a component's frame and
        // from a resumed routine. The last two throw only after their command has returned.
        return add("throw-in-event",
                   [] {
                       Event<> event;
                       event.Add([] { throw std::runtime_error("from an event"); });
                       event();
                   }) &&
               add("throw-in-hook", [] { CreateObject("Thrower")->Add<ThrowsOnce>(); }) &&
               add("throw-in-routine", [] { Start(CreateObject("Thrower"), ThrowLater()); });
    }();
    ASSERT_TRUE(areAdded);
    for (const char* where : {"throw-in-event", "throw-in-hook", "throw-in-routine"}) {
        testing::internal::CaptureStdout();
        // The wait of 0.3 leaves time for the routine, which throws after 0.1 seconds.
        EXPECT_EQ(RunScript(std::string(where) + "\nwait 0.3\nquit"), 1) << where;
        EXPECT_NE(testing::internal::GetCapturedStdout().find("from a"), std::string::npos) << where;
    }
    // A harmless script passes afterwards, so the earlier failures don't carry over.
    EXPECT_EQ(RunScript("wait 0.3"), 0);
}

TEST(Drive, ACommandMayDecideWhatComesNext)
{
    static int left = 0;
    static const bool isAdded = Drive::AddCommand("three-times", [](const Drive::Words&) -> Outcome {
        // The command runs again after the lines it inserted, until it inserts none. From 3,
        // `left` drops to 2, 1 and 0 in the rounds that insert lines, and the second of them adds
        // the failing expectation. The fourth run inserts nothing.
        if (left-- > 0)
            Drive::InsertLines({"wait 0.2", left == 1 ? "expect scene Nowhere" : "# nothing"});
        return Done{};
    });
    ASSERT_TRUE(isAdded);
    left = 3;
    const double start = Time::RealNow();
    testing::internal::CaptureStdout();
    EXPECT_EQ(RunScript("three-times\nquit"), 1);
    // A failure in an inserted line is reported under the line and command that inserted it.
    EXPECT_NE(testing::internal::GetCapturedStdout().find("line 1: three-times: expect scene Nowhere"),
              std::string::npos);
    // Three waits of 0.2 make 0.6 seconds, which also shows that the failure in the second round
    // didn't stop the script.
    EXPECT_NEAR(Time::RealNow() - start, 0.6, 0.1);
}
