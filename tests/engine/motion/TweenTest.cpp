/*
 * Checks tweens, sequences and easing on a box that is moved in frames of a known length. The
 * tests start tweens, let tenths of a second pass and compare the box with the value expected at
 * that time. Callbacks write into the shared notes, so a single text shows which of them ran and
 * in what order. TakeNotes empties the notes, and so each check sees just what has happened since
 * the last one.
 */
#include "engine/motion/TransformTweens.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Time.h"
#include "tests/Allocations.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace test;

namespace {

/// Provides a box to move. Run counts in frames of a tenth of a second.
class TweenTest : public WorldTest {
protected:
    TweenTest() { Frames(); } // the first frame of a scene always takes 1/60 second
    void Run(int tenths) { Frames(tenths, 0.1); }
    void SetX(float x) { box->transform.SetLocalPosition({x, 7, 3}); }
    float X() const { return box->transform.LocalPosition().x; }
    static auto Note(const char* what)
    {
        return [what] { Notes().push_back(what); };
    }

    Ref<Object> box = CreateObject("box");
};

} // namespace

TEST_F(TweenTest, TheStartIsReadWhenItFirstRunsAndOtherAxesStay)
{
    MoveX(box, 10, 1).Delay(0.5f).Ease(Ease::Linear);
    SetX(6);
    Run(4);
    SetX(8);
    Run(6);
    // The delay ends at 0.5 seconds, after x was set to 8, and half of the way from 8 to 10 is
    // done at 1.0. A start read at creation would give 5 here, and one read before the delay was
    // over would give 8.
    EXPECT_NEAR(X(), 9, 0.001f);
    Run(5);
    EXPECT_EQ(box->transform.LocalPosition(), Vec3(10, 7, 3)) << "the tween must end exactly at its target";
}

TEST_F(TweenTest, OfTwoOnOneValueTheLaterWinsAndNeitherEndsTheOther)
{
    MoveX(box, 10, 1);
    MoveX(box, -10, 0.5f);
    Run(5);
    // Both tweens write x in this frame, and the one started later has the last word. Once it is
    // over, the first one is seen again and ends at its own target.
    EXPECT_EQ(X(), -10);
    Run(5);
    EXPECT_EQ(X(), 10);
}

TEST_F(TweenTest, WhatTakesNoTimeIsDoneWithItsStatement)
{
    struct Case {
        const char* name;
        std::function<void()> start;
        float atOnce;
    };
    // The helper hands its tween on before it has run. The tween must not finish on the way out,
    // because the sequence still has to take it as a step.
    auto helper = [&] { return MoveX(box, 5, 0).Ease(Ease::Linear); };
    for (const Case& c : {Case{"plain", [&] { MoveX(box, 5, 0).OnComplete(Note("done")); }, 5},
                          Case{"delayed", [&] { MoveX(box, 5, 0).Delay(0.1f).OnComplete(Note("done")); }, 0},
                          Case{"a step", [&] { Sequence(nullptr).Append(helper()).OnComplete(Note("done")); }, 0}}) {
        SetX(0);
        c.start();
        EXPECT_EQ(X(), c.atOnce) << c.name;
        EXPECT_EQ(TakeNotes(), "") << c.name << ": callbacks must wait for the next update";
        Run(1);
        EXPECT_EQ(X(), 5) << c.name;
        EXPECT_EQ(TakeNotes(), "done") << c.name;
    }
}

TEST_F(TweenTest, NothingOutlivesItsTargetOrSceneExceptOnKeptObjects)
{
    Ref<Object> toast = CreateObject("toast"), gone = CreateObject("gone");
    KeepAcrossScenes(toast);
    Move(gone, {1, 1}, 0.2f).OnUpdate(Note("update")).OnComplete(Note("complete"));
    Sequence(gone).Interval(0.1f).Call(Note("call"));
    Destroy(gone);
    Run(3);
    EXPECT_EQ(TakeNotes(), "");
    // A tween started on a destroyed object is over from the beginning, and calling it does no
    // harm.
    EXPECT_FALSE(Move(gone, {1, 1}, 1).IsRunning());

    MoveX(toast, 4, 0.5f).OnComplete(Note("toast"));
    MoveX(box, 4, 0.5f).OnComplete(Note("box"));
    CallLater(nullptr, 0.5f, Note("scene"));
    World::Get().SwitchScene("Other", [] {});
    Run(8);
    EXPECT_EQ(TakeNotes(), "toast");
    EXPECT_EQ(toast->transform.LocalPosition().x, 4);
    // Tweens on objects of the old scene must be removed and not just stay silent.
    EXPECT_EQ(Tweens::Get().Count(), 0u);
    // The toast is kept across scenes, so it would reach the next test if it weren't destroyed
    // here.
    DestroyNow(toast);
}

TEST_F(TweenTest, KillingMayCompleteWhatHasAnEnd)
{
    struct Case {
        const char* name;
        int loops;
        Loop loop;
        bool complete;
        float x;
        const char* notes;
    };
    for (Case c : {Case{"where it stands", 1, Loop::Restart, false, 5, ""},
                   Case{"completed", 1, Loop::Restart, true, 10, "cycle complete"},
                   Case{"there and back", 2, Loop::BackAndForth, true, 0, "cycle cycle complete"},
                   Case{"endless", -1, Loop::Restart, true, 5, ""}}) {
        SetX(0);
        MoveX(box, 10, 1)
            .Ease(Ease::Linear)
            .Loops(c.loops, c.loop)
            .Id("some text")
            .OnComplete(Note("complete"))
            .OnCycle(Note("cycle"));
        Run(5);
        // The id is a literal in one place and a std::string in the other, so ids must be compared
        // by their text.
        EXPECT_TRUE(HasTweens(std::string("some text")) && HasTweens(box));
        KillTweens("some text", c.complete);
        EXPECT_FALSE(HasTweens("some text")) << c.name;
        EXPECT_NEAR(X(), c.x, 0.001f) << c.name;
        EXPECT_EQ(TakeNotes(), c.notes) << c.name;
        Run(10);
        EXPECT_EQ(TakeNotes(), "") << c.name;
    }
}

TEST_F(TweenTest, ATweenIsFoundByWhatItWasStartedWith)
{
    Ref<Probe> probe = box->Add<Probe>();
    for (TweenId id : {TweenId(probe), TweenId(box)}) {
        // The tween is started with the component but moves the transform of its object, so it can
        // be found by either of them.
        Tween tween = MoveX(probe, 10, 1);
        KillTweens(id);
        EXPECT_FALSE(tween.IsRunning());
    }
    Tween own = Change(probe, &Probe::number, 100, 1);
    KillTweens(box);
    EXPECT_TRUE(own.IsRunning())
        << "stopping the tweens of an object must not stop those of its components' own fields";
    KillTweens(probe);
    EXPECT_FALSE(own.IsRunning());
}

TEST_F(TweenTest, CallbacksMayKillTheirOwnIdAndStartTheNext)
{
    MoveX(box, 1, 0.1f).Id("way").OnComplete([this] {
        // The tween that is just completing still has this id. It must not be completed again from
        // here, or the callback would call itself without end. The tween started after this line
        // has the same id and must survive.
        KillTweens("way", true);
        MoveX(box, 2, 0.1f).Id("way").OnComplete([this] {
            Notes().push_back("second");
            DestroyNow(box);
        });
        EXPECT_TRUE(HasTweens("way"));
    });
    MoveY(box, 1, 0.1f).OnUpdate([] { throw std::runtime_error("expected"); }).OnComplete(Note("after an error"));
    Run(2);
    EXPECT_EQ(TakeNotes(), "after an error second");
}

TEST_F(TweenTest, EndlessLoopsWithoutLengthDoNotHoldTheFrame)
{
    Sequence(box).Call(Note("turn")).Loops(-1);
    Run(3);
    // A turn takes no time, so the sequence could go round forever within a frame. It runs one
    // turn in each of the three frames instead.
    EXPECT_EQ(TakeNotes(), "turn turn turn");
    KillTweens(box);
    int turns = 0;
    Tween fast = CallLater(nullptr, 1e-9f, [] {}).Loops(-1).OnCycle([&] { ++turns; });
    Run(2);
    fast.Kill();
    EXPECT_GT(turns, 0);
    // A tenth of a second would hold 100 million turns of this length, so the number of turns in a
    // frame must be limited.
    EXPECT_LT(turns, 1000);
}

TEST_F(TweenTest, TimeStandsStillForAllButTheUnscaled)
{
    MoveX(box, 10, 1);
    MoveY(box, 10, 1).Unscaled();
    Run(2);
    float x = X();
    Time::SetScale(0);
    Run(8);
    EXPECT_EQ(X(), x);
    EXPECT_EQ(box->transform.LocalPosition().y, 10);
    Time::SetScale(0.5f);
    // At scale 1 the tween has done 0.2 seconds. At half speed the other 0.8 take 16 tenths, so it
    // is at 0.95 after 15 of them and arrives with the next.
    Run(15);
    EXPECT_LT(X(), 10);
    Run(1);
    EXPECT_EQ(X(), 10);
}

TEST_F(TweenTest, AnglesAreTakenLiterallyAndNoNumberMovesNothing)
{
    Rotate(box, {0, 0, 360}, 1).Ease(Ease::Linear);
    Run(5);
    EXPECT_NEAR(box->transform.LocalRotation().z, 180, 0.01f);
    Run(5);
    EXPECT_EQ(box->transform.LocalRotation().z, 360);

    SetX(2);
    float weeks = 0, value = 3;
    // 0 / 0 is NaN. A target that is no number must leave the value alone, but the tween still
    // completes, so that code waiting for its end goes on.
    MoveX(box, 0 / weeks, 0.1f).OnComplete(Note("complete"));
    Change(box, value, 0 / weeks, 0.1f, [&](float changed) { value = changed; });
    Run(1);
    EXPECT_EQ(X(), 2);
    EXPECT_EQ(value, 3);
    EXPECT_EQ(TakeNotes(), "complete");
}

TEST_F(TweenTest, ShakesPunchesAndJumpsEndAtRest)
{
    Vec3 rest{1, 2, 3};
    std::function<Tween()> forms[] = {[&] { return ShakeMove(box, {1, 1, 1}, 1); },
                                      [&] { return ShakeMove(box, {0.5f, 0, 0}, 1, {.fadeOut = false}); },
                                      [&] { return PunchMove(box, {0, 1}, 1); },
                                      [&] { return Jump(box, rest, 1, 2, 1); }};
    for (auto& form : forms) {
        box->transform.SetLocalPosition(rest);
        float farthest = 0;
        Tween tween = form().OnUpdate([&] {
            Vec3 offset = box->transform.LocalPosition() - rest;
            farthest = std::max(farthest, offset.XY().Length());
            EXPECT_EQ(offset.z, 0);
        });
        Frames(30);
        EXPECT_GT(farthest, 0.3f);
        EXPECT_LT(farthest, 1.5f);
        // Ends the tween before its time is over. It must leave the box exactly at rest, even in
        // the form that doesn't fade out.
        tween.Kill(true);
        EXPECT_EQ(box->transform.LocalPosition(), rest);
    }
}

TEST_F(TweenTest, SequencesRunTheirStepsInTimeAndStartEachTurnAnew)
{
    Sequence(box)
        .Append(MoveX(box, 10, 0.2f).OnComplete(Note("x")))
        .Join(MoveY(box, 1, 0.1f).OnComplete(Note("y")))
        .Call(Note("call"))
        .Interval(0.1f)
        .Append(MoveX(box, 20, 0.1f).Delay(0.1f).OnComplete(Note("back")))
        .PrependInterval(0.1f)
        .Loops(2)
        .OnCycle(Note("turn"))
        .OnComplete(Note("end"));
    // One turn lasts 0.6 seconds. The interval put in front moves all other steps by 0.1, so y
    // ends at 0.2, x ends at 0.3 together with the call, and the way back ends at 0.6 after an
    // interval and a delay. The second half of the list is the same turn again, with the end
    // behind it.
    const char* notes[] = {"", "y", "x call", "", "", "back turn", "", "y", "x call", "", "", "back turn end"};
    SetX(0);
    for (size_t i = 0; i < std::size(notes); ++i) {
        // The first frame is a little longer than a tenth, because the times of the steps are sums of rounded numbers.
        Frames(1, i == 0 ? 0.101 : 0.1);
        EXPECT_EQ(TakeNotes(), notes[i]) << "after " << i + 1 << " tenths";
        if (i == 6)
            EXPECT_NEAR(X(), 0, 0.5f);
    }
    EXPECT_EQ(X(), 20);
}

TEST_F(TweenTest, ASequenceMayBeFilledInTheNextFrame)
{
    Ref<Probe> probe = box->Add<Probe>();
    Sequence later, empty;
    TakeNotes();
    Start(probe, [&, this]() -> Routine {
        co_await NextFrame();
        // Neither sequence has a step when this frame ends. The one filled in the next frame must
        // still be waiting then, while the other completes without a step.
        later = Sequence(box);
        empty = Sequence(box);
        empty.OnComplete(Note("empty"));
        co_await NextFrame();
        later.Append(MoveX(box, 5, 0.1f)).OnComplete(Note("filled"));
    });
    Run(1);
    EXPECT_TRUE(later.IsRunning());
    Run(2);
    EXPECT_EQ(TakeNotes(), "box:started filled empty");
    EXPECT_EQ(X(), 5);
}

TEST_F(TweenTest, EveryEaseStartsAndArrives)
{
    const EnumInfo& eases = EnumOf<Ease>();
    EXPECT_EQ(eases.entries.size(), 36u);
    for (const EnumInfo::Entry& entry : eases.entries) {
        Ease ease = Ease(entry.value);
        EXPECT_EQ(ParseEase(entry.name), ease);
        EXPECT_EQ(Eased(ease, 0), 0);
        EXPECT_EQ(Eased(ease, 1), 1);
        // Looks just beside both ends, where a wrong formula would show although the ends
        // themselves are exact.
        EXPECT_NEAR(Eased(ease, 0.0001f), 0, 0.02f) << entry.name;
        EXPECT_NEAR(Eased(ease, 0.9999f), 1, 0.02f) << entry.name;
        if (entry.name.starts_with("InOut"))
            EXPECT_NEAR(Eased(ease, 0.5f), 0.5f, 0.001f) << entry.name;
        // Walks along the curve in steps of a thousandth, to find places where the pieces of a
        // curve don't meet.
        for (float t = 0; t < 1; t += 0.001f)
            ASSERT_LT(std::abs(Eased(ease, t + 0.001f) - Eased(ease, t)), 0.1f) << entry.name << " jumps at " << t;
    }
    EXPECT_FLOAT_EQ(Eased(Ease::OutBounce, 1 / 2.75f), 1)
        << "OutBounce must reach its end value for the first time here";
    EXPECT_EQ(ParseEase("inoutsine", true), Ease::InOutSine);
    // Without the second argument the case of the letters counts. A name that isn't found gives
    // Linear.
    EXPECT_EQ(ParseEase("inoutsine"), Ease::Linear);
    EXPECT_EQ(ParseEase("Wobble", true), Ease::Linear);
}

TEST_F(TweenTest, StartingAndEndingTweensTakesNoMemoryOnceWarm)
{
    auto hit = [&] {
        // An id of this length doesn't fit into a string's own space, so keeping it takes memory
        // unless an old buffer is used again.
        MoveX(box, X() + 1, 0.05f).Id("a text that is too long to be kept in place").OnComplete([this] { SetX(0); });
        Sequence(box).Append(Scale(box, 1.3f, 0.05f)).Append(Scale(box, 1, 0.05f)).Loops(2);
    };
    auto frames = [&](int count) {
        for (int i = 0; i < count; ++i) {
            hit();
            Frames();
        }
    };
    Frames(11, 1); // frees the objects that earlier tests destroyed
    // Tweens from several frames overlap here, so the stores grow to the size that the longer run
    // needs before the counting starts.
    frames(50);
    size_t before = AllocationCount();
    frames(500);
    EXPECT_EQ(AllocationCount() - before, 0u);
}
