/*
 * Makes triggers and detectors in a small test world and checks which of their events come, and in
 * what order. Make hangs a listener on the events of a trigger, and each listener adds a name to
 * the shared list behind Notes(). TakeNotes() returns that list as one line and empties it, so a
 * check covers what happened since the previous one. A check without frames before it shows what
 * came inside the calls themselves.
 */
#include "game/play/triggers/LogicTrigger.h"

#include "game/data/SettingController.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/stage/TestPlay.h"

using namespace engine;
using namespace test;
using namespace rvx;

namespace {

class LogicTriggers : public PlayTest {
protected:
    /// Creates a trigger that notes the name of each of its events. Its OnStart comes in the next frame.
    template<class T = LogicTrigger> static Ref<T> Make(std::function<void(T&)> fill = {}, Ref<Object> object = {})
    {
        if (!object)
            object = CreateObject("trigger");
        // The object is off while the listeners are added and fill sets the fields. With an active
        // object, the enable event could pass before its listener exists.
        object->SetActive(false);
        Ref<T> made = object->template Add<T>();
        auto note = [](const char* name) { return [name] { Notes().push_back(name); }; };
        made->OnTrigger.Add(note("trigger"));
        made->OnStart.Add(note("start"));
        made->OnEnableEvent.Add(note("enable"));
        made->OnDisableEvent.Add(note("disable"));
        made->OnDestroyEvent.Add(note("destroy"));
        if (fill)
            fill(*made);
        object->SetActive(true);
        return made;
    }
    static std::string After(int frames)
    {
        Frames(frames);
        return TakeNotes();
    }
};

} // namespace

TEST_F(LogicTriggers, FollowTheLifeOfTheirObject)
{
    Ref<LogicTrigger> trigger = Make();
    EXPECT_EQ(TakeNotes(), "enable");
    EXPECT_EQ(After(1), "start");
    trigger->Trigger();
    trigger->GetObject().SetActive(false);
    trigger->GetObject().SetActive(true);
    // Without a delay, the events come inside the calls. Turning the object back on gives no
    // second start.
    EXPECT_EQ(TakeNotes(), "trigger disable enable");
    DestroyNow(&trigger->GetObject());
    EXPECT_EQ(TakeNotes(), "disable destroy");
}

TEST_F(LogicTriggers, WaitAndForgetWhenTheObjectGoes)
{
    // At 60 frames a second, half a second is 30 frames: after 29 nothing has come, not even
    // enable, and after 33 both events have.
    Ref<LogicTrigger> trigger = Make<LogicTrigger>([](auto& made) { made.delayTime_5_3 = 0.5f; });
    EXPECT_EQ(After(29), "");
    EXPECT_EQ(After(4), "enable start");
    trigger->Trigger();
    Frames(6);
    trigger->Trigger();
    // The first call is now 32 frames old and the second 26, so just the first has come. Six
    // frames later the second is 32 frames old.
    EXPECT_EQ(After(26), "trigger");
    EXPECT_EQ(After(6), "trigger") << "each call must have its own delay";
    trigger->Trigger();
    trigger->GetObject().SetActive(false);
    EXPECT_EQ(After(60), "disable");
    trigger->GetObject().SetActive(true);
    DestroyNow(trigger);
    EXPECT_EQ(After(60), "disable destroy") << "the trigger was destroyed, but not its object";
}

TEST_F(LogicTriggers, SomeTriggerThemselvesAtTheirStart)
{
    choices.difficulty = Difficulty::hard;
    SettingController::Quality = int(QualityLevel::Low);
    auto hard = [](Difficulty level) {
        return [level](DifficultyTrigger& made) { made.difficultyLevels = {Difficulty::easy, level}; };
    };
    auto fine = [](QualityLevel level) { return [level](QualityTrigger& made) { made.qualityLevels = {level}; }; };
    Make<DifficultyTrigger>(hard(Difficulty::hard));
    // The chosen difficulty is in the list {easy, hard}. This kind of trigger notes no start,
    // although Make listens for it.
    EXPECT_EQ(After(1), "enable trigger");
    Make<DifficultyTrigger>(hard(Difficulty::normal));
    EXPECT_EQ(After(1), "enable");
    Make<DifficultyTrigger>();
    EXPECT_EQ(After(1), "enable");
    Make<QualityTrigger>(fine(QualityLevel::Low));
    EXPECT_EQ(After(1), "enable trigger");
    Make<QualityTrigger>(fine(QualityLevel::High));
    EXPECT_EQ(After(1), "enable");
}

TEST_F(LogicTriggers, HearEventsByTheirNames)
{
    auto named = [](const char* name) { return [name](EventTrigger& made) { made.eventName = name; }; };
    Ref<EventTrigger> early = Make<EventTrigger>(named("Bell"));
    early->SendEvent("Bell");
    EXPECT_EQ(After(1), "start") << "without a manager, an event must reach nobody";

    CreateObject("manager")->Add<EventTriggerManager>();
    Ref<EventTrigger> bell = Make<EventTrigger>(named("Bell"));
    Make<EventTrigger>();
    Frames();
    TakeNotes();
    // Bell reaches bell, and the empty name reaches the trigger without a name; upper and lower
    // case differ. early is named Bell too, but it was enabled before there was a manager and
    // doesn't hear yet.
    for (auto [sent, heard] : {std::pair{"Bell", "trigger"}, {"bell", ""}, {"", "trigger"}}) {
        early->SendEvent(sent);
        EXPECT_EQ(TakeNotes(), heard) << sent;
    }
    // An event that a listener sends must arrive before the remaining listeners receive the first event.
    bell->OnTrigger.Add([&] { bell->SendEvent(""); });
    // Going off and on while there is a manager makes early a listener, behind bell.
    early->GetObject().SetActive(false);
    early->GetObject().SetActive(true);
    early->OnTrigger.Add([] { Notes().push_back("late"); });
    EventTriggerManager::instance->SendEvent("Bell");
    EXPECT_EQ(TakeNotes(), "trigger trigger trigger late");
    bell->GetObject().SetActive(false);
    EventTriggerManager::instance->SendEvent("Bell");
    EXPECT_EQ(TakeNotes(), "trigger late");
}

TEST_F(LogicTriggers, EventsInACircleEnd)
{
    CreateObject("manager")->Add<EventTriggerManager>();
    LogLines log;
    int rings = 0;
    for (int i = 0; i < 2; ++i) { // two triggers that call each other, twice as often each time
        Ref<EventTrigger> bell = Make<EventTrigger>([](EventTrigger& made) { made.eventName = "Bell"; });
        bell->OnTrigger.Add([&rings, bell] {
            // Each event reaches both triggers, and each sends another. A limit on the depth alone
            // would not do: ten levels would already give 2 + 4 + ... + 1024 = 2046 rings.
            ++rings;
            bell->SendEvent("Bell");
        });
    }
    // rings isn't set back, so the limit grows with the round. The second round shows that a
    // stopped circle doesn't block later events.
    for (int times : {1, 2}) {
        EventTriggerManager::instance->SendEvent("Bell");
        EXPECT_LT(rings, 100 * times);
        EXPECT_EQ(log.Take(), "Events send each other in a circle: Bell\n");
    }
}

TEST_F(LogicTriggers, DetectorsReactToThoseTheyKnow)
{
    auto detector = [](const char* id, std::vector<std::string> others, float x) {
        Ref<Object> object = CreateObject(id);
        object->transform.SetPosition({x, 0, 0});
        object->Add<BoxCollider2D>();
        Ref<ColliderDetector> made = object->Add<ColliderDetector>();
        made->myID = id;
        made->otherIDs = std::move(others);
        for (TriggerList* list : {&made->triggers, &made->triggersExit}) {
            const std::string note = (list == &made->triggers ? "+" : "-") + made->myID;
            Ref<LogicTrigger> trigger = CreateObject("trigger")->Add<LogicTrigger>();
            trigger->OnTrigger.Add([note] { Notes().push_back(note); });
            *list = {trigger, {}};
        }
        return made;
    };
    Ref<ColliderDetector> hand = detector("hand", {}, 0);
    detector("bell", {"hand", "bell"}, 5);
    detector("bell", {"bell"}, 5.5f);
    CreateObject("wall")->Add<BoxCollider2D>();
    EXPECT_EQ(After(5), "+bell +bell") << "two detectors with the same id must react to each other";
    // The hand is now 0.8 away from the bell at 5. The other bell doesn't list the hand.
    hand->GetTransform().SetPosition({4.2f, 0, 0});
    EXPECT_EQ(After(5), "+bell") << "only the bell knows the hand, not the other way round";
    hand->GetObject().SetActive(false);
    // Turning an object off counts as leaving.
    EXPECT_EQ(After(5), "-bell");
}
