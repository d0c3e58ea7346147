// Tests small components of stages: counters, objects that move to a lane, and objects that players can tap.
#include "engine/input/Input.h"
#include "engine/view/Camera.h"
#include "game/data/StoredValue.h"
#include "game/play/GameStatic.h"
#include "game/play/flow/PlayState.h"
#include "game/play/judging/Touching.h"
#include "game/play/stage/GameCounter.h"
#include "game/play/stage/MoveToLane.h"
#include "game/play/stage/OnTapSprite.h"
#include "tests/game/play/NoteField.h"

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

// Drives components that are built by hand in the scene of a NoteField play, and judges them
// mostly by the notes they leave. Triggers and listeners append a word to a shared list, and
// TakeNotes hands out the words since its last call, so each check sees only what its own step
// caused. An empty result is therefore as telling as a word: it shows that nothing was called.
class RecordingTapTrigger : public DoTrigger {
public:
    void Describe(Describer&);
    void Trigger() override { Notes().push_back(Name()); }
    // Writes the name of the tapped object, not its own, so "down Bell" shows which sprite was
    // passed on.
    void OnTapSpriteDown(Ref<OnTapSprite> sprite) { Notes().push_back("down " + sprite->Name()); }
};
DESCRIBE(RecordingTapTrigger)
{
    BASES(DoTrigger)
    CALLABLE(OnTapSpriteDown)
}

class StageThings : public NoteField {
protected:
    StageThings() { CreateObject("Static")->Add<GameStatic>()->gameController = play; }
    static Ref<RecordingTapTrigger> Tell(const char* name) { return CreateObject(name)->Add<RecordingTapTrigger>(); }
    // Fills in the fields while the object is inactive and only then activates it, because the
    // counter acts on them when it starts, as with isCallEventOnStart. Counters made here share
    // one ID unless fill changes it, so a count saved by one is found by the next.
    static Ref<GameCounter> Counter(std::function<void(GameCounter&)> fill)
    {
        Ref<Object> object = CreateObject("Counter");
        object->SetActive(false);
        Ref<GameCounter> counter = object->Add<GameCounter>();
        counter->counterID = "lamps";
        fill(*counter);
        object->SetActive(true);
        Frames();
        return counter;
    }
};

} // namespace

TEST_F(StageThings, ACounterStaysWithinItsEnds)
{
    Ref<Label> text = CreateObject("Text")->Add<Label>();
    Ref<Image> bar = CreateObject("Bar")->Add<Image>();
    Ref<GameCounter> counter = Counter([&](GameCounter& made) {
        made.maxCount = 10;
        made.currentCount = 8;
        made.counterText = text;
        made.progressBar = bar;
        made.prefixCounterText = "x";
        made.offsetCountDisplay = 0.5f;
        // An event has a lowest count, a highest count and a trigger. At 8 "eight" is called, at
        // 10 "many". A step to 11 fits both "over" and "many", and only the first in the list is
        // called. The event is chosen before the count is cut back to 10, or "many" would come
        // again.
        made.listEvents = {{11, 11, Tell("over")}, {9, 20, Tell("many")}, {8, 8, Tell("eight")}};
        made.isSaveCount = made.isCallEventOnStart = true;
    });
    EXPECT_EQ(TakeNotes(), "eight");
    counter->Count(2);
    EXPECT_EQ(TakeNotes(), "many");
    EXPECT_EQ(text->Text(), "x10.5");
    EXPECT_EQ(bar->fillAmount, 1);
    counter->Count(1);
    EXPECT_EQ(TakeNotes(), "over");
    EXPECT_EQ(counter->currentCount, 10);
    EXPECT_EQ(Counter([](GameCounter& made) { made.isSaveCount = true; })->currentCount, 10)
        << "the saved count must come back in the next play";
    EXPECT_EQ(Counter([](GameCounter&) {})->maxCount, 99999);
}

TEST_F(StageThings, AThingGlidesToALane)
{
    Ref<MoveToLane> mover = CreateObject("Mover")->Add<MoveToLane>();
    mover->GetTransform().SetPosition({0, 3, 0});
    mover->timeMove = 0.5f;
    const float lane = play->defaulBoxPos[2]->transform.Position().x;
    mover->MoveToLaneX(2);
    Frames(40);
    EXPECT_EQ(mover->GetTransform().Position(), (Vec3{lane, 3, 0}));
    mover->MoveToLaneX(9);
    // Lets only y follow the target. The move to lane 9 must have been ignored, so x is still that
    // of lane 2, while y goes from 3 to the target's 0.
    mover->isMoved = {0, 1, 0};
    mover->MoveToTarget(CreateObject("Target"));
    Frames(40);
    EXPECT_EQ(mover->GetTransform().Position(), (Vec3{lane, 0, 0}));
}

TEST_F(StageThings, OneFingerTapsAThing)
{
    Ref<Object> bell = CreateObject("Bell");
    bell->Add<BoxCollider2D>()->size = {2, 2};
    Ref<OnTapSprite> tapped = bell->Add<OnTapSprite>();
    tapped->messageObject = &Tell("teller")->GetObject();
    tapped->onTap.Add([] { Notes().push_back("tap"); });
    tapped->onTapUp.Add([] { Notes().push_back("up"); });
    const Vec2 on = play->mainCamera->WorldToScreen({0, 0, 0}).XY(),
               off = play->mainCamera->WorldToScreen({0, 3, 0}).XY();
    auto touch = [this](int finger, TouchPhase phase, Vec2 place) {
        Input::Get().InjectTouch(finger, phase, place, Time::RealNow());
        Frame();
        return TakeNotes();
    };
    EXPECT_EQ(touch(7, TouchPhase::Began, off), "");
    EXPECT_EQ(touch(8, TouchPhase::Began, on), "tap down Bell");
    EXPECT_EQ(play->touching.preventTouchDownColliders.size(), 1u) << "the tap must not hit a note behind the object";
    EXPECT_EQ(touch(7, TouchPhase::Ended, off), "") << "another finger must not end the tap";
    // Leaving the object ends the tap at once, so lifting the finger afterwards adds nothing, even
    // back on the object.
    EXPECT_EQ(touch(8, TouchPhase::Moved, off), "up");
    EXPECT_EQ(touch(8, TouchPhase::Ended, on), "");
    Input::Get().keyFingers = {{'d', on}};
    Input::Get().InjectKey('d', true);
    Frame();
    Input::Get().InjectKey('d', false);
    Frame();
    Input::Get().keyFingers.clear();
    EXPECT_EQ(TakeNotes(), "") << "a key must only press its lane";

    play->state.Pause();
    EXPECT_EQ(touch(8, TouchPhase::Began, on), "");
    // The press is remembered during the pause without any call, and the release must clear it.
    EXPECT_TRUE(tapped->isPressed);
    EXPECT_EQ(touch(8, TouchPhase::Ended, on), "");
    EXPECT_FALSE(tapped->isPressed);
}
