/*
 * Checks when triggers tied to the time or the beat of a song run, and what animation triggers do
 * to animators and objects. Recording triggers write their names into shared notes, which the
 * tests compare as text, so order and repetition count as well. Where a song is needed, StartPlay
 * sets up a play with a clock that the test moves by hand; the managers then pass its values on
 * during frames. Other tests call the triggers directly.
 */
#include "engine/object/Time.h"
#include "game/data/SettingController.h"
#include "game/play/GameController.h"
#include "game/play/music/MusicController.h"
#include "game/play/triggers/AnimationTriggers.h"
#include "game/play/triggers/BeatTrigger.h"
#include "game/play/triggers/BoundMotions.h"
#include "game/play/triggers/TimeMusicTrigger.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/stage/TestPlay.h"

using namespace engine;
using namespace test;
using namespace rvx;

namespace {

class RecordingTrigger : public DoTrigger {
public:
    void Describe(Describer&);
    void Trigger() override
    {
        Notes().push_back(Name());
        // Runs after the name is noted, so whatever the reaction triggers would be noted later.
        if (react)
            react();
    }
    std::function<void()> react;
};
DESCRIBE(RecordingTrigger) { BASES(DoTrigger) }

/// A song's clock whose time is set by the test.
class SetClock : public MusicController {
public:
    void Describe(Describer&);
    float GetCurrentTimePlay() override { return time; }
    // Replaces the base's work for each frame, so that a frame leaves the values set by a test
    // alone.
    void OnFrame() override {}
    float time = 0;
};
DESCRIBE(SetClock) { BASES(MusicController) }

class TriggersTest : public PlayTest {
protected:
    static Ref<RecordingTrigger> Note(const char* name) { return CreateObject(name)->Add<RecordingTrigger>(); }
    // A test that wants to see triggers without a play must run its frames before calling this.
    Ref<SetClock> StartPlay()
    {
        Ref<GameController> play = CreateObject("Play")->Add<GameController>();
        play->musicController = CreateObject("Clock")->Add<SetClock>();
        return play->musicController.As<SetClock>();
    }
    /// Creates a component whose fields are filled before it is enabled, as in scenes.
    template<class T> static Ref<T> Make(std::function<void(T&)> fill)
    {
        Ref<Object> object = CreateObject("trigger");
        object->SetActive(false);
        Ref<T> made = object->Add<T>();
        fill(*made);
        object->SetActive(true);
        return made;
    }
};

} // namespace

TEST_F(TriggersTest, AMomentOfTheSongHappensOnce)
{
    CreateObject("manager")->Add<TimeMusicTriggerManager>();
    // The empty entry in the middle must be passed over without stopping the ones after it.
    TriggerList list = {Note("a"), {}, Note("b")};
    Ref<TimeMusicTrigger> trigger = Make<TimeMusicTrigger>([&](auto& made) {
        made.timeTrigger = 2;
        made.listTrigger = list;
    });
    Frames(3);
    EXPECT_EQ(TakeNotes(), "") << "without a play, nothing may happen";
    Ref<SetClock> clock = StartPlay();
    // Exactly at its time the trigger is still silent. At 2.1 it is past 2, and three frames there
    // give one run, not three.
    clock->time = 2;
    Frames();
    EXPECT_EQ(TakeNotes(), "");
    clock->time = 2.1f;
    Frames(3);
    EXPECT_EQ(TakeNotes(), "a b");

    // Going back to 1, before the trigger's time, arms it again without running it. SkipAll(3)
    // then marks it as done, so the check at 3 stays silent.
    trigger->DebugCheckAndTrigger(1);
    trigger->SkipAll(3);
    trigger->CheckAndTrigger(3);
    EXPECT_EQ(TakeNotes(), "");
    trigger->DebugCheckAndTrigger(1);
    // Armed again and not skipped this time, it runs in the next frame, because the clock still
    // stands at 2.1.
    Frames();
    EXPECT_EQ(TakeNotes(), "a b");
}

TEST_F(TriggersTest, SomeAreChosenAtRandom)
{
    TriggerList list;
    for (const char* name : {"a", "b", "c", "d", "e"})
        list.push_back(Note(name));
    Ref<TimeMusicTrigger> trigger = CreateObject("trigger")->Add<TimeMusicTrigger>();
    trigger->listTrigger = list;
    trigger->numTriggerRandom = 2;
    trigger->CheckAndTrigger(1);
    // Takes the notes and empties them in one step, so the second round below counts from zero.
    std::vector<std::string> chosen = std::exchange(Notes(), {});
    ASSERT_EQ(chosen.size(), 2u);
    EXPECT_NE(chosen[0], chosen[1]);

    // Arms the trigger again; otherwise the next check would be ignored as a repeat.
    trigger->DebugCheckAndTrigger(-1);
    trigger->numTriggerRandom = 9;
    trigger->CheckAndTrigger(1);
    EXPECT_EQ(std::exchange(Notes(), {}).size(), 5u);
    // A number larger than the list is lowered to its size, and the field itself keeps the lowered
    // value.
    EXPECT_EQ(trigger->numTriggerRandom, 5);
}

TEST_F(TriggersTest, TheTimeOfASceneNeedsNoPlay)
{
    Ref<TimeLevelLoadTriggerManager> manager = CreateObject("first")->Add<TimeLevelLoadTriggerManager>();
    Ref<TimeLevelLoadTriggerManager> second = CreateObject("second")->Add<TimeLevelLoadTriggerManager>();
    // While the first manager exists, a second one does not survive being added.
    EXPECT_FALSE(second);
    const float now = float(Time::SceneNow());
    Make<TimeMusicTrigger>([&](auto& made) {
        // Counted from the scene's present time, since the scene may already have run for a while.
        made.timeTrigger = now + 0.5f;
        made.listTrigger = {Note("late")};
        made.timeLevelLoadTriggerManager = manager;
    });
    // With frames of 1/60 s, 29 of them take about 0.483 s and stay short of the half second;
    // three more reach about 0.533 s and pass it.
    Frames(29);
    EXPECT_EQ(TakeNotes(), "");
    Frames(3);
    EXPECT_EQ(TakeNotes(), "late");
}

TEST_F(TriggersTest, BeatsByPeriodAndOffset)
{
    Ref<BeatTrigger> trigger = CreateObject("trigger")->Add<BeatTrigger>();
    trigger->numBeat = 2;
    trigger->numBeatOffset = 1;
    trigger->OnBeatTrigger = {Note("beat"), {}};
    trigger->numStep = 4;
    trigger->OnStepTrigger = {Note("step")};
    trigger->OnSectionTrigger = {Note("section")};
    trigger->OnLoopTrigger = {Note("loop")};
    struct Case {
        int step;
        const char* heard;
    };
    // The trigger answers changes, starting from zero, so the first case is silent. Beats sound
    // when beat % 2 is 1: step 4 is beat 1 and sounds, step 8 is beat 2 and does not. Steps sound
    // at multiples of four. The loop stays at 0 and is never heard.
    for (Case c : {Case{0, ""},
                   {1, ""},
                   {4, "beat step"},
                   {5, ""},
                   {8, "step"},
                   {12, "beat step"},
                   {16, "step section"},
                   {-5, "section"},
                   {-4, "step"}}) {
        // Division rounds towards zero: step -5 gives beat -1 and section 0. The section changes
        // from 1 to 0 and is heard. At -4, beat and section stay the same, so only the step is
        // heard.
        trigger->CheckAndTrigger(c.step / 4, c.step, c.step / 16, 0);
        EXPECT_EQ(TakeNotes(), c.heard) << "step " << c.step;
    }
    // A period of zero must not be divided by. Step and section are as before, so the new beat
    // sounds alone.
    trigger->numBeat = 0;
    trigger->CheckAndTrigger(1, -4, 0, 0);
    EXPECT_EQ(TakeNotes(), "beat");
}

TEST_F(TriggersTest, WhatOneDoesMayChangeTheOthers)
{
    CreateObject("manager")->Add<BeatTriggerManager>();
    Ref<SetClock> clock = StartPlay();
    Ref<RecordingTrigger> first = Note("first");
    std::vector<Ref<BeatTrigger>> all;
    for (Ref<DoTrigger> what : {Ref<DoTrigger>(first), Ref<DoTrigger>(Note("second")), Ref<DoTrigger>(Note("third"))})
        all.push_back(Make<BeatTrigger>([&](auto& made) { made.OnBeatTrigger = {what}; }));
    // Runs in the middle of the manager's round, so the list of triggers changes while it is being
    // worked through. The second must fall silent at once, and the new one must wait for the next
    // beat.
    first->react = [&] {
        all[1]->GetObject().SetActive(false);
        Make<BeatTrigger>([&](auto& made) { made.OnBeatTrigger = {Note("new")}; });
        // Clears itself, so that the second beat does not create yet another trigger.
        first->react = {};
    };
    clock->currentBeat = 1;
    Frames();
    EXPECT_EQ(TakeNotes(), "first third");
    clock->currentBeat = 2;
    Frames();
    EXPECT_EQ(TakeNotes(), "first third new");
}

TEST_F(TriggersTest, AnimatorsHearTheirTriggers)
{
    // The two parameters differ only in their first letter, and either leads from any state to On.
    // This shows that names are matched by case.
    Package package = MakePackage({{"lamp.asset", "AnimatorController\n    parameters  flash=trigger  Flash=trigger\n"
                                                  "    Base\n        Off  clip=none\n        any\n"
                                                  "            On  when=flash\n            On  when=Flash\n"
                                                  "        On  clip=none\n"}});
    Ref<Animator> lamp = CreateObject("lamp")->Add<Animator>();
    lamp->controller = package.Load<AnimatorController>("lamp");
    Ref<AnimationTick> trigger = CreateObject("trigger")->Add<AnimationTick>();
    // An empty entry and an animator without a controller come first; neither may keep the lamp
    // from being reached.
    trigger->animators = {{}, CreateObject("bare")->Add<Animator>(), lamp};
    Frames();

    auto isOnAfter = [&](const char* name) {
        // Puts the lamp back to Off, so that a state left by the previous call cannot pass for a
        // reaction.
        lamp->PlayAt("Off", 0, 0);
        trigger->triggerName = name;
        trigger->Tick(120);
        Frames(2);
        return lamp->CurrentState().name == "On";
    };
    EXPECT_TRUE(isOnAfter("flash"));
    EXPECT_FALSE(isOnAfter("other"));
    // The setting silences the trigger named \"flash\" but not \"Flash\". It is static and
    // outlives the test, so it is set back at the end.
    SettingController::isFlashLightEnable = false;
    EXPECT_FALSE(isOnAfter("flash"));
    EXPECT_TRUE(isOnAfter("Flash"));
    SettingController::isFlashLightEnable = true;
}

TEST_F(TriggersTest, ThingsTurnByTheirTexts)
{
    const Ref<GameObjectAnimation> thing = CreateObject("Thing")->Add<GameObjectAnimation>();
    const Ref<LogicTrigger> turned = CreateObject("Turned")->Add<LogicTrigger>();
    int turns = 0;
    turned->OnTrigger.Add(turned, [&turns] { ++turns; });
    thing->SetLogicTrigger(turned);
    auto angle = [&] { return thing->GetTransform().Rotation().z; };
    // The turn is added to the present angle, so the same text leads to 90 and then to 180. Forty
    // frames leave room for the half second it takes.
    for (float expected : {90.0f, 180.0f}) {
        thing->RotateObjectByValue("0,0,90:0.5:1");
        Frames(40);
        EXPECT_NEAR(angle(), expected, 0.01f);
    }
    EXPECT_EQ(turns, 2);
    // A count of -1 repeats without end, and each full turn reports once. At 60 frames a second,
    // 100 frames are about 1.67 s and hold three turns of 0.5 s, which raises the count from 2 to
    // 5.
    thing->RotateObject("0,0,360:0.5:-1");
    Frames(100);
    EXPECT_EQ(turns, 5);
    thing->RotateObject("0,0:1:1"); // an invalid text is ignored, so the object turns on
    Frames(30);
    EXPECT_EQ(turns, 6);
    // With a duration of zero the angle is set at once, so no frame is needed before the check.
    thing->RotateObject("0,0,0:0:1");
    EXPECT_NEAR(angle(), 0, 0.01f);
}
