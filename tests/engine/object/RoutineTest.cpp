/*
 * Runs coroutines on a probe and checks through the shared notes in which frame each step happens.
 * Start runs a routine up to its first wait, and later frames resume it. A routine can also be
 * stepped by hand, awaited by another one, or ended along with its host object. Creating and
 * starting the probe leaves notes too, so tests that compare exact notes empty them first.
 */
#include "engine/object/Time.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace test;

namespace {

class Routines : public WorldTest {
protected:
    Ref<Probe> host = CreateObject("host")->Add<Probe>();
};

void Note(std::string text) { Notes().push_back(std::move(text)); }

// The name is taken by value because the coroutine outlives the call; a reference could dangle
// after the first wait. For the same reason the lambdas in the tests take parameters instead of
// captures.
Routine Inner(std::string name)
{
    Note(name + "1");
    co_await NextFrame();
    Note(name + "2");
    if (name == "bad")
        throw std::runtime_error("broken on purpose");
}

Routine Outer(std::string name)
{
    // An exception in the inner routine arrives here as false and is not thrown again.
    bool ok = co_await Inner(name);
    Note(ok ? "ok" : "failed");
}

struct Progress {
    float value;
};

Routine Loading()
{
    co_yield Progress{0.5f};
    co_await Seconds(1);
    co_yield std::make_shared<Progress>(Progress{1});
}

} // namespace

TEST_F(Routines, TheFirstStepRunsInsideStartAndInnerOnesReportTheirEnd)
{
    // Lets the host start first, so that "host:started" does not mix with the notes below.
    Frames();
    for (auto [name, end] : {std::pair{"a", "ok"}, std::pair{"bad", "failed"}}) {
        TakeNotes();
        RoutineRef handle = Start(host, Outer(name));
        EXPECT_EQ(TakeNotes(), std::string(name) + "1");
        EXPECT_FALSE(handle->IsDone());
        Frames();
        EXPECT_EQ(TakeNotes(), std::string(name) + "2 " + end);
        EXPECT_TRUE(handle->IsDone());
    }
}

TEST_F(Routines, SteppedByHandTheyHandOutWhatTheyYield)
{
    Routine loading = Loading();
    EXPECT_TRUE(loading.Step());
    ASSERT_TRUE(loading.Current().As<Progress>());
    EXPECT_EQ(loading.Current().As<Progress>()->value, 0.5f);
    EXPECT_TRUE(loading.Step());
    EXPECT_FALSE(loading.Current().HasValue()) << "a wait yields no value";
    EXPECT_TRUE(loading.Step());
    // The third step reached the second yield, and this one finds the end. Stepping by hand does
    // not wait out the second.
    EXPECT_FALSE(loading.Step());
    EXPECT_EQ(loading.Current().As<Progress>()->value, 1) << "the last value must stay readable";
}

TEST_F(Routines, OneThatWasSteppedToItsEndCanStillBeAwaited)
{
    for (auto [name, end] : {std::pair{"a", "ok"}, std::pair{"bad", "failed"}}) {
        Routine inner = Inner(name);
        // When "bad" throws, Step does not pass the exception on; the await below reports it as a
        // failure.
        while (inner.Step())
            ;
        TakeNotes();
        auto outer = [](Routine inner) -> Routine {
            bool ok = co_await std::move(inner);
            Note(ok ? "ok" : "failed");
        };
        EXPECT_TRUE(Start(host, outer(std::move(inner)))->IsDone());
        EXPECT_EQ(TakeNotes(), end);
    }
}

TEST_F(Routines, WaitsFollowTheScaledClockAndNeverEndInTheSameFrame)
{
    auto wait = [](Wait wait, std::string name) -> Routine {
        co_await wait;
        Note(name);
    };
    Start(host, wait(Seconds(0), "zero"));
    Start(host, wait(Seconds(1), "scaled"));
    Start(host, wait(SecondsReal(1), "real"));
    TakeNotes();
    // A frame of 0.1 seconds now adds 0.05 to the scaled clock. After 11 frames the real clock is
    // at 1.1 and the scaled one at 0.55; after 21 frames the scaled one reaches 1.05.
    Time::SetScale(0.5f);
    Frames(1, 0.1);
    EXPECT_EQ(TakeNotes(), "host:started zero");
    Frames(10, 0.1);
    EXPECT_EQ(TakeNotes(), "real");
    Frames(10, 0.1);
    EXPECT_EQ(TakeNotes(), "scaled");
    Time::SetScale(1);
}

TEST_F(Routines, EndForGoodWithTheirHostsActivity)
{
    // Lives in the coroutine's own memory, so its note proves that ending the routine destroys its
    // local variables.
    struct Guarded {
        ~Guarded() { Note("released"); }
    };
    auto endless = []() -> Routine {
        Guarded guarded;
        for (;;)
            co_await NextFrame();
    };
    RoutineRef handle = Start(host, endless());
    Frames();
    host->SetEnabled(false);
    Frames();
    EXPECT_FALSE(handle->IsDone()) << "disabling the component must not end its routines";
    TakeNotes();
    host->GetObject().SetActive(false);
    EXPECT_EQ(TakeNotes(), "released");
    host->GetObject().SetActive(true);
    EXPECT_TRUE(handle->IsDone());
    host->GetObject().SetActive(false);
    EXPECT_TRUE(Start(host, endless())->IsDone()) << "a routine must not start on an inactive object";
}

TEST_F(Routines, NothingOfADestroyedHostGoesOn)
{
    auto endless = [](Wait wait) -> Routine {
        for (;;) {
            co_await wait;
            Note("step");
        }
    };
    Start(host, endless(NextFrame()));
    Start(host, endless(EndOfFrame()));
    // Takes effect during the next frame, as the hooks' notes show, but neither routine may take
    // another step in it.
    Destroy(&host->GetObject());
    TakeNotes();
    Frames();
    EXPECT_EQ(TakeNotes(), "host:disabled host:destroyed");
}

TEST_F(Routines, ARoutineMayDestroyItsHostAndFinishesItsStep)
{
    // The step that destroys the host runs on to its next wait, and is not resumed from there.
    auto suicide = [](Ref<Probe> host) -> Routine {
        co_await NextFrame();
        DestroyNow(&host->GetObject());
        Note("after");
        co_await NextFrame();
        Note("never");
    };
    Start(host, suicide(host));
    Frames();
    EXPECT_NE(TakeNotes().find("after"), std::string::npos);
    Frames(3);
    EXPECT_EQ(TakeNotes(), "");
}
