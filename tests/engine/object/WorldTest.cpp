/*
 * Runs objects through activation, frames, destruction, copying and scene switches, and compares
 * the hooks that ran with an expected string. The components write notes such as "a:created".
 * TakeNotes returns the notes and empties the list, so tests also call it to drop the notes of
 * their set-up. A react callback lets a test step in from inside a hook, where order matters most.
 * The created and enabled hooks run as soon as an object is active, while the started hook waits
 * for the next call of Frames.
 */
#include "engine/object/Time.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace test;

namespace {

// Returns the component, not its object, so callers go through GetObject() to reach the object.
// Under an active parent, or none, the created and enabled hooks have already run when this
// returns.
Ref<Probe> MakeProbe(const char* name, Ref<Object> parent = {}) { return CreateObject(name, parent)->Add<Probe>(); }

class Ticker : public Probe {
public:
    void Describe(Describer&);
    // Makes each frame visible in the notes, for tests that must tell a running component from one
    // that merely exists.
    void OnFrame() override { Note("frame"); }
};
DESCRIBE(Ticker) { BASES(Probe) }

class Waiter : public Probe {
public:
    void Describe(Describer&);
    void OnPaused(bool isPaused) override { Note(isPaused ? "paused" : "back"); }
};
DESCRIBE(Waiter) { BASES(Probe) }

class Activation : public WorldTest {};
class Destruction : public WorldTest {};
class Copying : public WorldTest {};

} // namespace

TEST_F(Activation, AllFlagsThenCreatedThenEnabledInTreeOrder)
{
    Ref<Object> top = CreateObject("top");
    // While the parent is off, the probes below it get no hooks. This leaves time to set react
    // before the created hook runs.
    top->SetActive(false);
    // b becomes a sibling of a, because the parent of a's object is top.
    Ref<Probe> a = MakeProbe("a", top), b = MakeProbe("b", a->GetObject().Parent());
    EXPECT_EQ(TakeNotes(), "");
    // Runs inside a's created hook, before b has had any hook. It shows that the active flags of
    // the whole tree are set first.
    a->react = [&](const std::string& what) {
        if (what == "created")
            EXPECT_TRUE(b->GetObject().IsActiveInTree());
    };
    top->SetActive(true);
    // The hooks come in passes over the tree: every created hook, then every enabled hook. Going
    // object by object would give "a:created a:enabled b:created b:enabled".
    EXPECT_EQ(TakeNotes(), "a:created b:created a:enabled b:enabled");
    Frames();
    EXPECT_EQ(TakeNotes(), "a:started b:started");
    // Switching off and on again without a frame between still reports both changes at once, but
    // repeats neither created nor started.
    top->SetActive(false);
    top->SetActive(true);
    EXPECT_EQ(TakeNotes(), "a:disabled b:disabled a:enabled b:enabled");
    Frames();
    EXPECT_EQ(TakeNotes(), "") << "OnStarted must run only once";
}

TEST_F(Activation, SwitchingOffInsideOwnHooksRunsNothingTwice)
{
    struct Case {
        const char* hook;
        const char* notes;
    };
    // Each case stops the chain at another point. Switched off in created, the probe was never
    // enabled, so no disabled note may follow. Switched off in enabled, it gets disabled but never
    // started.
    for (Case c : {Case{"created", "x:created"}, Case{"enabled", "x:created x:enabled x:disabled"},
                   Case{"started", "x:created x:enabled x:started x:disabled"}}) {
        Ref<Object> top = CreateObject("x");
        top->SetActive(false);
        Ref<Probe> probe = top->Add<Probe>();
        probe->react = [&](const std::string& what) {
            if (what == c.hook)
                probe->GetObject().SetActive(false);
        };
        top->SetActive(true);
        // Two frames, so that a hook that comes late or twice would show up in the notes.
        Frames(2);
        EXPECT_EQ(TakeNotes(), c.notes) << c.hook;
        // The callback refers to variables of this pass of the loop, so the object has to go
        // before they do. The notes about its end are dropped to leave the next case an empty
        // list.
        DestroyNow(top);
        TakeNotes();
    }
}

TEST_F(Activation, WhoHidItselfAsItStartedRunsWhenShownAgain)
{
    Ref<Ticker> ticker = CreateObject("x")->Add<Ticker>();
    ticker->react = [&](const std::string& what) {
        if (what == "started")
            ticker->GetObject().SetActive(false);
    };
    Frames();
    TakeNotes();
    ticker->GetObject().SetActive(true);
    Frames();
    // The started hook counts as done although the object hid itself in it, so only the frame hook
    // follows the second enabled hook.
    EXPECT_EQ(TakeNotes(), "x:enabled x:frame");
}

/// If the player switches to another program while a song is loading, the song must not begin before the player
/// returns. So its components must hear of the pause, although it began before they started.
TEST_F(Activation, WhoStartsWhileTheProgramIsPausedHearsOfIt)
{
    World::Get().NotifyPaused(true);
    CreateObject("late")->Add<Waiter>();
    Frames();
    // The pause is reported after the started hook, so a component can rely on its own start
    // having run when it hears of it.
    EXPECT_EQ(TakeNotes(), "late:created late:enabled late:started late:paused");
    World::Get().NotifyPaused(false);
    EXPECT_EQ(TakeNotes(), "late:back");
    // Made after the return, this one hears nothing of the earlier pause, not even a "back".
    CreateObject("later")->Add<Waiter>();
    Frames();
    EXPECT_EQ(TakeNotes(), "later:created later:enabled later:started");
}

TEST_F(Activation, AComponentFindsItselfInItsCreatedHook)
{
    Ref<Object> top = CreateObject("x");
    top->SetActive(false);
    Ref<Probe> probe = top->Add<Probe>();
    bool found = false;
    // The |= keeps an earlier success, since the enabled hook calls this too and would otherwise
    // set found to false again.
    probe->react = [&](const std::string& what) { found |= what == "created" && FindFirst<Probe>() == probe; };
    top->SetActive(true);
    EXPECT_TRUE(found);
}

TEST_F(Destruction, TheReferenceIsFalseAtOnceButTheObjectStaysUntilTheFrameEnds)
{
    Ref<Object> row = CreateObject("row");
    Ref<Probe> a = MakeProbe("a", row), b = MakeProbe("b", row);
    Frames();
    TakeNotes();
    // Destroy only marks the object. The reference turns false now, but hooks, child count and
    // sibling index change at the end of the frame, so loops over the children aren't disturbed
    // meanwhile.
    Destroy(Ref<Object>(&a->GetObject()));
    EXPECT_FALSE(a);
    EXPECT_EQ(a->number, 0) << "a destroyed object must stay readable for some time";
    EXPECT_EQ(row->ChildCount(), 2u);
    EXPECT_EQ(b->GetObject().SiblingIndex(), 1u);
    // The search passes over a, which is still the first child of the row but already marked as
    // destroyed.
    EXPECT_EQ(FindFirst<Probe>(true), b);
    EXPECT_EQ(TakeNotes(), "");
    Frames();
    EXPECT_EQ(TakeNotes(), "a:disabled a:destroyed");
    EXPECT_EQ(row->ChildCount(), 1u);
    // Eleven frames of one second each go past the ten seconds for which a destroyed object stays
    // readable.
    Frames(11, 1.0);
    EXPECT_THROW((void)a->number, DeadReference) << "a destroyed object must be freed after ten seconds";
}

TEST_F(Destruction, TheOldSceneSeesACompleteWorldAndKeptObjectsStay)
{
    Ref<Probe> a = MakeProbe("a"), b = MakeProbe("b"), service = MakeProbe("service");
    KeepAcrossScenes(&service->GetObject());
    // a is destroyed before b, so b's hook is the place to see whether a's reference still holds.
    b->react = [&](const std::string& what) {
        if (what == "destroyed")
            EXPECT_TRUE(a) << "references must stay valid until all hooks have run";
    };
    Time::SetScale(0.5f);
    // The switch is carried out inside the next frame. The function that builds the new scene runs
    // after the old one has ended, and by then the time scale is back at 1 and the new name is
    // set.
    World::Get().SwitchScene("Next", [] {
        EXPECT_EQ(Time::Scale(), 1);
        EXPECT_EQ(World::Get().ActiveScene(), "Next");
        MakeProbe("new");
    });
    TakeNotes();
    Frames();
    // The old scene still gets its started hooks, then all disabled hooks run before the first
    // destroyed hook. The service only starts, and the new probe has to wait a frame for its own
    // start.
    EXPECT_EQ(TakeNotes(), "a:started b:started service:started a:disabled b:disabled a:destroyed b:destroyed "
                           "new:created new:enabled");
    EXPECT_TRUE(service);
    EXPECT_FALSE(a);
    DestroyNow(&service->GetObject());
}

TEST_F(Copying, ReferencesPointIntoTheCopyAndRunTimeFieldsStartAnew)
{
    Ref<Object> source = CreateObject("source"), outside = CreateObject("outside");
    Ref<Probe> inner = MakeProbe("inner", source), probe = source->Add<Probe>();
    probe->friendly = inner;
    // One reference leads out of the copied tree and one into it. The first must stay as it is,
    // the second must move to the copy's own child.
    probe->others = {outside, Ref<Object>(&inner->GetObject())};
    probe->number = 7;
    probe->secret = 8;
    probe->event.calls.push_back(
        {inner, ClassOf<Probe>().FindMethod("Note", ArgumentKind::Text), std::string("called")});

    Ref<Probe> copy = Instantiate(source)->Get<Probe>();
    EXPECT_EQ(copy->Name(), "source(Clone)");
    EXPECT_EQ(copy->number, 7);
    EXPECT_EQ(copy->secret, 0);
    EXPECT_EQ(copy->others[0], outside);
    EXPECT_EQ(copy->others[1], copy->GetObject().Find("inner"));
    EXPECT_EQ(copy->friendly, copy->GetObject().Find("inner")->Get<Probe>());

    TakeNotes();
    // The new name shows which probe the event reaches. If the call still led to the source, the
    // note would be "inner:called".
    copy->friendly->GetObject().name = "copied";
    copy->event.Raise();
    EXPECT_EQ(TakeNotes(), "copied:called");
}

TEST_F(Destruction, AnErrorInOneHookLeavesTheOthersRunning)
{
    Ref<Probe> a = MakeProbe("a");
    MakeProbe("b");
    // Throws in every hook of a. The note is written before that, so "a:started" still appears,
    // and b must start as well.
    a->react = [](const std::string&) { throw std::runtime_error("broken on purpose"); };
    TakeNotes();
    Frames();
    EXPECT_EQ(TakeNotes(), "a:started b:started");

    // Static, so that the callback needs no capture and the flag still exists if the callback is
    // called after this test. std::exchange makes it throw only the first time.
    static bool fails;
    fails = true;
    World::Get().On(Phase::Layout, [] {
        if (std::exchange(fails, false))
            throw std::runtime_error("a phase broken on purpose");
    });
    World::Get().SwitchScene("Next", [] { throw std::runtime_error("a scene broken on purpose"); });
    Frames();
    // The switch counts as done although building the scene failed.
    EXPECT_EQ(World::Get().ActiveScene(), "Next");
}

TEST(Clocks, ALongHoldPassesInRealTimeOnly)
{
    const double real = Time::RealNow(), unscaled = Time::UnscaledNow();
    // After this call, the long frame adds 90 seconds to real time but only 1/60 second to
    // unscaled time, as if it were an ordinary frame.
    World::Get().ForgetElapsedTime();
    Frames(1, 90);
    EXPECT_NEAR(Time::RealNow() - real, 90, 1e-6);
    EXPECT_NEAR(Time::UnscaledNow() - unscaled, 1 / 60.0, 1e-6);
}

TEST_F(Destruction, AtOnceInsideAHookSkipsAndRepeatsNoOther)
{
    struct Case {
        const char *hook, *notes;
    };
    // In the first case b ends before its turn to start, so it has no started note. In the second
    // all four have started, and b ends before its turn in the frame. Removing b from the list
    // must not make the loop miss c.
    for (Case c : {Case{"started", "a:started b:disabled b:destroyed c:started d:started a:frame c:frame d:frame"},
                   Case{"frame", "a:started b:started c:started d:started "
                                 "a:frame b:disabled b:destroyed c:frame d:frame"}}) {
        Ref<Object> row = CreateObject("row");
        std::vector<Ref<Ticker>> tickers;
        for (const char* name : {"a", "b", "c", "d"})
            tickers.push_back(CreateObject(name, row)->Add<Ticker>());
        TakeNotes();
        tickers[0]->react = [&](const std::string& what) {
            if (what == c.hook)
                DestroyNow(&tickers[1]->GetObject());
        };
        Frames();
        EXPECT_EQ(TakeNotes(), c.notes) << c.hook;
        // The notes this leaves are dropped by the next case, which calls TakeNotes after its own
        // set-up.
        DestroyNow(row);
    }
}

TEST_F(Destruction, AComponentMayReplaceItselfInItsCreatedHook)
{
    Ref<Object> top = CreateObject("x");
    top->SetActive(false);
    Ref<Probe> first = top->Add<Probe>();
    first->react = [&](const std::string&) {
        first->react = nullptr;
        DestroyNow(first);
        top->Add<Ticker>();
    };
    top->SetActive(true);
    // The first component was never enabled, so it ends without a disabled note. Its replacement,
    // added while the created hooks are running, still gets both of its hooks.
    EXPECT_EQ(TakeNotes(), "x:created x:destroyed x:created x:enabled");
}

TEST_F(Destruction, HooksOfAnEndingSceneMayDestroyWhatEndsWithIt)
{
    for (bool now : {false, true}) {
        Ref<Probe> a = MakeProbe("a"), b = MakeProbe("b");
        a->react = [&](const std::string& what) {
            if (what == "destroyed")
                now ? DestroyNow(&b->GetObject()) : Destroy(&b->GetObject());
        };
        // Lets enough time pass to free what was destroyed before, so that the count below covers
        // this round only.
        Frames(25, 1.0);
        TakeNotes();
        World::Get().SwitchScene("Next", [] {});
        Frames(2);
        EXPECT_EQ(TakeNotes(), "a:disabled b:disabled a:destroyed b:destroyed");
        // Two objects and one component on each make four. If b were destroyed a second time by
        // a's hook, it could be held twice.
        EXPECT_EQ(World::Get().HeldAfterDestruction(), 4u) << "each object and each component must be held once";
    }
}

TEST_F(Destruction, AServiceMadeWhileItsSceneEndsRuns)
{
    Ref<Probe> screen = MakeProbe("screen");
    Ref<Ticker> service;
    screen->react = [&](const std::string& what) {
        if (what != "destroyed")
            return;
        service = CreateObject("service")->Add<Ticker>();
        KeepAcrossScenes(&service->GetObject());
    };
    World::Get().SwitchScene("Next", [] {});
    Frames(1);
    TakeNotes();
    // The switch happened in the frame before. The service was made while the old scene was
    // ending, yet it lives on and starts here.
    Frames(1);
    EXPECT_EQ(TakeNotes(), "service:started service:frame");
}

TEST_F(Destruction, AHookMayDestroyAllAroundWhatIsEnding)
{
    struct Case {
        const char* name;
        std::function<void(Ref<Probe>)> end;
    };
    // Five ways to end a or to switch it off, each tried with two hooks that destroy the whole
    // row, including the object whose hook is running.
    const Case cases[] = {
        {"object, later", [](Ref<Probe> a) { Destroy(Ref<Object>(&a->GetObject())); }},
        {"object, at once", [](Ref<Probe> a) { DestroyNow(Ref<Object>(&a->GetObject())); }},
        {"component, later", [](Ref<Probe> a) { Destroy(a); }},
        {"component, at once", [](Ref<Probe> a) { DestroyNow(a); }},
        {"hidden", [](Ref<Probe> a) { a->GetObject().Parent()->SetActive(false); }},
    };
    for (const Case& c : cases)
        for (const char* hook : {"disabled", "destroyed"}) {
            SCOPED_TRACE(std::string(c.name) + ", in " + hook);
            Frames(25, 1.0); // frees what earlier cases destroyed
            Ref<Object> row = CreateObject("row");
            Ref<Probe> a = MakeProbe("a", row);
            MakeProbe("b", row);
            a->react = [&](const std::string& what) {
                if (what == hook)
                    DestroyNow(row);
            };
            Frames();
            TakeNotes();
            c.end(a);
            Frames();
            // With "hidden" and "destroyed" the row is still alive here, and this call sets off
            // the hook. In cases where the hook has already destroyed the row, the reference is
            // dead and nothing more may happen.
            DestroyNow(row);
            std::string notes = TakeNotes();
            for (const char* probe : {"a", "b"}) {
                const size_t disabled = notes.find(std::string(probe) + ":disabled");
                const size_t destroyed = notes.find(std::string(probe) + ":destroyed");
                // A missing note gives npos, the largest value. So a missing "disabled" fails the
                // first comparison, and a missing "destroyed" needs the second.
                EXPECT_TRUE(disabled < destroyed && destroyed != std::string::npos) << notes;
            }
            EXPECT_EQ(std::ranges::count(notes, ':'), 4) << notes;
            // Three objects (row, a and b) and two probes make five.
            EXPECT_EQ(World::Get().HeldAfterDestruction(), 5u) << "each object and each component must be held once";
        }
    Frames(11, 1.0);
}

TEST_F(Activation, UnderATemplateNothingRunsAndNothingIsFound)
{
    Ref<Object> shelf = World::Get().CreateDetached("shelf");
    Ref<Ticker> ticker = CreateObject("x")->Add<Ticker>();
    Frames();
    TakeNotes();
    // Moving below a detached object works like switching off: the disabled hook runs, and frames
    // pass the ticker by.
    ticker->GetObject().SetParent(shelf);
    Frames();
    EXPECT_EQ(TakeNotes(), "x:disabled");
    EXPECT_FALSE(FindFirst<Ticker>(true));

    ticker->GetObject().SetParent(CreateObject("scene"));
    Frames();
    // Back in the scene, the ticker is enabled again but not started again, because it had started
    // before the move.
    EXPECT_EQ(TakeNotes(), "x:enabled x:frame");
    EXPECT_EQ(FindFirst<Ticker>(), ticker);
    DestroyNow(shelf);
}

TEST_F(Destruction, QuittingEndsThoughHooksDestroyServices)
{
    Ref<Probe> screen = MakeProbe("screen"), service = MakeProbe("service");
    KeepAcrossScenes(&service->GetObject());
    screen->react = [&](const std::string& what) {
        if (what == "destroyed")
            Destroy(&service->GetObject());
    };
    TakeNotes();
    World::Get().Quit();
    // Quit ends kept objects too, and without another frame. The service was already marked by the
    // screen's hook, and it must still get each of its hooks once.
    EXPECT_EQ(TakeNotes(), "screen:disabled screen:destroyed service:disabled service:destroyed");
}
