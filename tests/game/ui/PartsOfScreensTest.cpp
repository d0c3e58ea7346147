// Tests small components that scenes are built from.
#include "engine/base/Settings.h"
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/scene/Package.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "engine/view/SpriteRenderer.h"
#include "game/ui/animation/Decorations.h"
#include "game/ui/animation/SetUITextFromFile.h"
#include "game/ui/animation/ShowAnimationTranform.h"
#include "game/ui/animation/TextScroller.h"
#include "game/ui/controls/CustomSelectOptionUI.h"
#include "game/ui/controls/DragAndDropObject.h"
#include "game/ui/controls/ProgressBar.h"
#include "game/ui/controls/UIColliderDetector.h"
#include "game/ui/enable/ObjectDisplayController.h"
#include "game/ui/layout/AutoSetSortingOrderLayer.h"
#include "game/ui/layout/BannerArea.h"
#include "game/ui/layout/FitLeftPointToScreen.h"
#include "game/ui/layout/FitToScreen.h"
#include "game/ui/layout/LayoutRectExtensions.h"
#include "game/ui/layout/ScreenHalves.h"
#include "game/ui/layout/UIToWorld.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Gives each test its own screen of 1000 by 1000 units. It is a plain element, and tests that need
// a canvas add one to it.
class PartsOfScreens : public WorldTest {
protected:
    // Makes an element of a given size. The object must get a rectangle first, because a plain one
    // has only a position, a rotation and a scale.
    static Ref<Object> Element(const std::string& name, Vec2 size, Ref<Object> parent = {})
    {
        Ref<Object> element = CreateObject(name, parent);
        element->transform.MakeRect();
        element->transform.SetSize(size);
        return element;
    }
    // The names are single letters, so that Shown can spell out which of the objects are active.
    std::vector<Ref<Object>> Three()
    {
        return {Element("a", {10, 10}), Element("b", {10, 10}), Element("c", {10, 10})};
    }
    // Joins the names of the active objects in the order of the list. "bc" means that a is hidden.
    static std::string Shown(const std::vector<Ref<Object>>& objects)
    {
        std::string names;
        for (const Ref<Object>& object : objects)
            names += object->IsActive() ? object->name : "";
        return names;
    }

    Ref<Object> screen = Element("screen", {1000, 1000});
    TestFolder folder;
};

TEST_F(PartsOfScreens, ShowAndHideOthers)
{
    const std::vector<Ref<Object>> objects = Three();
    Ref<ObjectDisplayController> display = screen->Add<ObjectDisplayController>();
    // The lists are still empty, which must do no harm.
    display->Hide();
    display->listObjectsEnable = {objects[0], objects[1]};
    // The object b is in both lists, so the order of the steps shows. Show switches on a and b and
    // then switches off b and c, which leaves a. Hide switches off a and b and then switches on b
    // and c, which leaves both of them.
    display->listObjectsDisable = {objects[1], objects[2]};
    display->Show();
    EXPECT_EQ(Shown(objects), "a");
    display->Hide();
    EXPECT_EQ(Shown(objects), "bc");

    // The next component sits on the same object, which has to be active whatever Hide did to it.
    screen->SetActive(true);
    Ref<RandomEnable> random = screen->Add<RandomEnable>();
    random->objects = objects;
    random->RandomEnableObject();
    // The choice is random, so the test can only check that exactly one object was chosen.
    EXPECT_EQ(Shown(objects).size(), 1u);
    for (const Ref<Object>& object : objects)
        object->SetActive(false);
    random->timeDelays = {0.5f, 0.5f}; // the third comes at once
    random->RandomEnableObjectDelay();
    // Longer than the delay of 0.5 s, so the object is there whichever of the three was chosen.
    Frames(40);
    EXPECT_EQ(Shown(objects).size(), 1u);
}

TEST_F(PartsOfScreens, AHintGoesForGoodOnceItWasClicked)
{
    // Makes a new hint with the same name each time, as a scene does when it is loaded again. The
    // frame lets the hint hide itself if it was clicked before.
    const auto make = [] {
        Ref<OneTimeClick> hint = CreateObject("hint")->Add<OneTimeClick>();
        Frames();
        return hint;
    };
    Ref<OneTimeClick> first = make();
    EXPECT_TRUE(first->GetObject().IsActive());
    first->Click();
    EXPECT_FALSE(first->GetObject().IsActive());
    // The click is remembered outside the object, so a new hint with the same name knows of it.
    EXPECT_FALSE(make()->GetObject().IsActive());
    // The first hint is hidden by now, but it can still forget the click for those that come
    // later.
    first->ResetClick();
    EXPECT_TRUE(make()->GetObject().IsActive());
}

TEST_F(PartsOfScreens, ThingsArriveFromWhereTheyWait)
{
    Ref<Object> boat = CreateObject("boat");
    boat->SetActive(false);
    boat->transform.SetLocalPosition({1, 2, 3});
    Ref<ShowAnimationTranform> arrival = boat->Add<ShowAnimationTranform>();
    arrival->showAnimType = ShowAnimation::ShowAnimType::MOVE_FROM_BOTTOM;
    // The way is 10 units long, so the boat starts at 2 - 10 = -8.
    arrival->maxHeight = 10;
    // On the second visit the boat must start from below again and still end exactly at its own
    // place.
    for (int visit = 0; visit < 2; ++visit) {
        boat->SetActive(true);
        EXPECT_NEAR(boat->transform.LocalPosition().y, -8, 0.01);
        Frames(40);
        EXPECT_EQ(boat->transform.LocalPosition(), (Vec3{1, 2, 3}));
        boat->SetActive(false);
    }
}

TEST_F(PartsOfScreens, DecorationsMoveInTime)
{
    Ref<ImageScaleTick> logo = CreateObject("logo")->Add<ImageScaleTick>();
    logo->scale = {2, 2};
    logo->Tick(100);
    Frames(30);
    // The logo has grown to its full scale at this moment. Left alone, it would shrink back to 1.
    EXPECT_NEAR(logo->GetTransform().LocalScale().x, 2, 0.1);
    logo->Tick(100); // before the last movement has ended
    // A new tick starts again from the scale 1. Otherwise ticks in quick succession would make the
    // logo larger and larger.
    EXPECT_EQ(logo->GetTransform().LocalScale().x, 1);
    Frames(70);
    EXPECT_NEAR(logo->GetTransform().LocalScale().x, 1, 0.01);

    Ref<RotationLoop> wheel = CreateObject("wheel")->Add<RotationLoop>();
    Ref<MovingLoop> kite = CreateObject("kite")->Add<MovingLoop>();
    kite->GetTransform().SetPosition({50, 4, 0});
    // One frame lets the components start, and 150 follow for the movement. The wheel turns by 0.6
    // degrees in each, which makes 90.
    Frames(1 + 150);
    EXPECT_NEAR(wheel->GetTransform().LocalRotation().z, 90, 2);
    // The kite swings around 0 and not around the 50 where it was put. Only its height is kept.
    EXPECT_LE(std::abs(kite->GetTransform().Position().x), 3);
    EXPECT_EQ(kite->GetTransform().Position().y, 4);

    Ref<MovingLopUI> hand = Element("hand", {10, 10}, screen)->Add<MovingLopUI>();
    hand->isHorizontal = false;
    float least = 0, most = 0;
    // Records the lowest and the highest place over 200 frames, enough for a whole swing in both
    // directions, while x must not change.
    for (int frame = 0; frame < 200; ++frame) {
        Frames();
        const Vec2 place = hand->GetTransform().Shape()->anchoredPosition;
        EXPECT_EQ(place.x, 0);
        least = std::min(least, place.y);
        most = std::max(most, place.y);
    }
    EXPECT_NEAR(least, -3, 0.01);
    EXPECT_NEAR(most, 3, 0.01);
}

TEST_F(PartsOfScreens, OneOfSeveralShows)
{
    for (bool isCircle : {false, true}) {
        const std::vector<Ref<Object>> objects = Three();
        Ref<CustomSelectOptionUI> choice = Element("choice", {10, 10}, screen)->Add<CustomSelectOptionUI>();
        choice->isCircleLoop = isCircle;
        choice->optionObjs = objects;
        choice->btnNext = Element("next", {10, 10}, screen)->Add<Button>();
        choice->btnPrevious = Element("previous", {10, 10}, screen)->Add<Button>();
        // Both directions use the same handler, so the notes show the index that was reached and
        // not the button.
        choice->onNextAction = choice->onPreviousAction = [](int index) { Notes().push_back(std::to_string(index)); };
        Frames();
        EXPECT_EQ(Shown(objects), "a");
        // At the first option there is nothing before it, so the button is hidden unless the
        // choice goes round in a circle.
        EXPECT_EQ(choice->btnPrevious->GetObject().IsActive(), isCircle);
        for (int i = 0; i < 3; ++i)
            choice->btnNext->click.Raise();
        // The third click leads from the last option back to the first in a circle. Otherwise it
        // does nothing and isn't reported.
        EXPECT_EQ(TakeNotes(), isCircle ? "1 2 0" : "1 2");
        choice->btnPrevious->click.Raise();
        // In a circle, going back from 0 leads to 2. Without one the choice stood at 2 and goes to
        // 1.
        EXPECT_EQ(TakeNotes(), isCircle ? "2" : "1");
        // There are only three options, so 7 is out of range. It must not prevent the next choice,
        // and choosing from code doesn't call the actions.
        choice->SetCurrentSelection(7);
        choice->SetCurrentSelection(0);
        EXPECT_EQ(Shown(objects), "a");
        EXPECT_EQ(TakeNotes(), "");
    }
}

// A trigger that notes the name of its object, so a test can see who was triggered and in which
// order.
struct Bell : DoTrigger {
    void Describe(Describer&);
    void Trigger() override { Notes().push_back(Name()); }
};
DESCRIBE(Bell) { BASES(DoTrigger) }

TEST_F(PartsOfScreens, ThingsFollowTheInterface)
{
    CreateObject("camera")->Add<Camera>();
    screen->Add<Canvas>();
    Ref<Object> mark = Element("mark", {10, 10}, screen);
    Ref<UIToWorld> place = CreateObject("place")->Add<UIToWorld>();
    place->uiElement = mark;
    place->UpdatePosition(); // does nothing without a target
    place->targetCamera = Camera::Main();
    place->worldObject = CreateObject("star");
    place->worldObject->transform.SetPosition({7, 7, 3});
    Frames();
    place->UpdatePosition();
    // The mark is in the middle of the screen, so the star goes to the middle of the camera's
    // view. Its depth of 3 stays, because the interface has none.
    EXPECT_EQ(place->worldObject->transform.Position(), (Vec3{0, 0, 3}));
}

TEST_F(PartsOfScreens, OneMeasureChangesAndTheOthersStay)
{
    namespace Set = LayoutRectExtensions;
    const Ref<Object> element = CreateObject("Element");
    element->transform.MakeRect(); // 100 by 100 around its anchor
    // The function to call with 20, and the lower left and upper right corners that it has to
    // leave.
    struct Case {
        void (*set)(Object&, float);
        Vec2 low, high;
    };
    // The element reaches from -50 to 50 on both axes. A width of 20 gives -10 to 10, and a
    // position of 20 moves the range to -30 to 70. Left and bottom set the lower edge to 20, while
    // right and top are measured inwards, so the upper edge comes to -20. The other axis keeps its
    // values in each case.
    for (Case c : {Case{Set::SetWidth, {-10, -50}, {10, 50}}, Case{Set::SetHeight, {-50, -10}, {50, 10}},
                   Case{Set::SetPositionX, {-30, -50}, {70, 50}}, Case{Set::SetPositionY, {-50, -30}, {50, 70}},
                   Case{Set::SetLeft, {20, -50}, {50, 50}}, Case{Set::SetBottom, {-50, 20}, {50, 50}},
                   Case{Set::SetRight, {-50, -50}, {-20, 50}}, Case{Set::SetTop, {-50, -50}, {50, -20}}}) {
        // Starts from the default shape again, so that the cases don't add up.
        element->transform.SetShape({});
        c.set(*element, 20);
        EXPECT_EQ(element->transform.Shape()->OffsetMin(), c.low);
        EXPECT_EQ(element->transform.Shape()->OffsetMax(), c.high);
    }
}

TEST_F(PartsOfScreens, HalvesFollowTheShapeOfTheScreen)
{
    const std::vector<Ref<Object>> parts = Three();
    // The screen stays inactive until the halves have their parts and sizes, so they are not laid
    // out too early.
    screen->SetActive(false);
    const Ref<ScreenHalves> halves = Element("room", {1000, 2000}, screen)->Add<ScreenHalves>();
    halves->first = Element("first", {1, 1}, &halves->GetObject());
    halves->second = Element("second", {1, 1}, &halves->GetObject());
    halves->firstSize = {1000, 500};
    halves->secondSize = {1000, 300};
    // The first half asks for the whole height of 2000, but the second keeps its 300, which leaves
    // 1700.
    halves->firstShare = 1;
    halves->onlyStacked = {parts[0]};
    halves->onlyBeside = {parts[1], parts[2]};
    const Ref<Object> title = Element("title", {300, 100}, halves->first);
    // Another size and place for the title, used only while the halves lie beside each other.
    halves->placesWide = {OtherPlace{.part = title, .size = {500, 60}, .at = {10, 20}}};
    screen->SetActive(true);
    Frames();
    EXPECT_EQ(Shown(parts), "a");
    EXPECT_EQ(halves->first->transform.Size(), (Vec2{1000, 1700})); // the second half keeps its smallest size
    EXPECT_EQ(halves->second->transform.Size(), (Vec2{1000, 300}));

    // This room is wider than high, but the window is still upright, and the window decides.
    halves->GetObject().transform.SetSize({1600, 1500});
    Frames();
    EXPECT_EQ(Shown(parts), "a") << "the halves must be stacked, because the screen is upright";

    Screen::Fit(1920, 1080);
    halves->GetObject().transform.SetSize({1600, 800});
    Frames();
    EXPECT_EQ(Shown(parts), "bc");
    // At a scale of 0.8 the room of 1600 by 800 measures 2000 by 1000 units. The first half gets
    // 1000 by 1000 of them.
    EXPECT_EQ(halves->first->transform.LocalScale().x, 0.8f);
    EXPECT_EQ(halves->first->transform.Size(), (Vec2{1000, 1000}));
    EXPECT_EQ(title->transform.Size(), (Vec2{500, 60}));
    EXPECT_EQ(title->transform.LocalPosition().XY(), (Vec2{10, 20}));

    Screen::Fit(2560, 1080);
    // The width of 2000 would allow a scale of 1 for two halves of 1000. The expected 0.75 makes
    // the height of 750 come to 1000 units, as in the case before.
    halves->GetObject().transform.SetSize({2000, 750});
    Frames();
    EXPECT_EQ(halves->first->transform.LocalScale().x, 0.75f) << "must not be larger than in a window of 16:9";
    // Offers a second shape for the first half, narrower and higher than the usual 1000 by 500.
    halves->firstHigher = {700, 1000};
    Screen::Fit(1280, 1024);
    halves->GetObject().transform.SetSize({1280, 900});
    Frames();
    EXPECT_EQ(halves->first->transform.LocalScale().x, 0.9f) << "must choose the shape in which it can be drawn larger";

    // The upright window also has to take back the title's other place, not just its size.
    Screen::Fit(540, 960);
    halves->GetObject().transform.SetSize({1000, 2000});
    Frames();
    EXPECT_EQ(title->transform.Size(), (Vec2{300, 100})) << "must have its own size again in an upright window";
    EXPECT_EQ(title->transform.LocalPosition().XY(), Vec2());
}

TEST_F(PartsOfScreens, AWindowFitsIntoLowScreens)
{
    // The test sets the size of the screen itself, so the canvas must not follow the window.
    screen->Add<Canvas>()->kind = CanvasKind::World;
    screen->SetActive(false);
    const Ref<FitToScreen> window = Element("window", {1, 1}, screen)->Add<FitToScreen>();
    const Ref<FitToScreen> question = Element("question", {1, 1}, &window->GetObject())->Add<FitToScreen>();
    window->size = question->size = {800, 1250};
    screen->SetActive(true);
    Frames();
    // The content needs a height of 1250 and the screen has 1000, so the scale is 1000 / 1250 =
    // 0.8. Measured in its own smaller units the window is then 1000 / 0.8 = 1250 wide and high.
    EXPECT_EQ(window->GetTransform().LocalScale().x, 0.8f);
    EXPECT_EQ(window->GetTransform().Size(), (Vec2{1250, 1250})); // fills the whole screen, but is drawn smaller

    screen->transform.SetSize({1000, 2000});
    Frames();
    // There is more room than needed now, but a window is only made smaller and not enlarged.
    EXPECT_EQ(window->GetTransform().LocalScale().x, 1);
    EXPECT_EQ(window->GetTransform().Size(), (Vec2{1000, 2000}));

    BannerArea::heightDevideWidth = 0.1f;
    Frames();
    // The height has to be read before the ratio is set back, since it is worked out from it. The
    // ratio is global, so it is reset before the checks.
    const float banner = BannerArea::HeightOn(window->GetObject());
    BannerArea::heightDevideWidth = 0;
    EXPECT_GT(banner, 0);
    // The window loses the height of the banner, and its middle moves up by half of that. So the
    // lower edge rises by the whole height and the upper edge stays where it was.
    EXPECT_EQ(window->GetTransform().Size(), (Vec2{1000, 2000 - banner}));
    EXPECT_EQ(window->GetTransform().LocalPosition().y, banner / 2) << "must be above the banner";
    EXPECT_EQ(question->GetTransform().Size(), window->GetTransform().Size())
        << "a dialog inside another one must not be moved up again";
}

TEST_F(PartsOfScreens, TheLeftEndMeetsTheEdgeOfTheScreen)
{
    // The expected scale depends on the shape of the window, so the test sets its own.
    Screen::Fit(1080, 1920);
    CreateObject("Eye")->Add<Camera>();
    const Ref<Object> row = CreateObject("Row");
    row->transform.SetLocalScale({2, 2, 2});
    const Ref<FitLeftPointToScreen> fit = row->Add<FitLeftPointToScreen>();
    fit->leftPoint = CreateObject("Left");
    fit->leftPoint->transform.SetPosition({-3, 0, 0});
    fit->padding = 0.5f;
    row->Add<SpriteRenderer>();
    row->Add<AutoSetSortingOrderLayer>()->sortingOrder = 7;
    Frames(1);
    // The camera sees 5 units up and 5 * 1080 / 1920 = 2.8125 to the side. The left point is at 3,
    // and 0.5 is added as padding, so the scale of 2 is multiplied by 2.8125 / 3.5, which gives
    // about 1.61.
    EXPECT_FLOAT_EQ(row->transform.LocalScale().x, 2 * 5 * 1080.0f / 1920 / 3.5f);
    EXPECT_EQ(row->Get<SpriteRenderer>()->sortingOrder, 7);
    // Sets the window back for the tests that follow.
    Screen::Fit(540, 960);
}

TEST_F(PartsOfScreens, ThingsNoticeWhomTheyKnow)
{
    // Makes a thing with a collider that rings its own Bell when it meets one of the ids it knows.
    // Knowing is one-sided: the star knows nobody, so it leaves no notes.
    const auto make = [](const char* id, float x, std::vector<std::string> knows) {
        Ref<Object> thing = CreateObject(id);
        thing->transform.SetPosition({x, 0, 0});
        thing->Add<BoxCollider2D>();
        Ref<UIColliderDetector> detector = thing->Add<UIColliderDetector>();
        detector->myID = id;
        detector->otherIDs = std::move(knows);
        detector->triggers = {thing->Add<Bell>()};
        return thing;
    };
    Ref<Object> star = make("star", 5, {}), pip = make("pip", 0, {"star"});
    // Nothing needs to refer to bram later, and the id "moon" belongs to no thing here.
    make("bram", 0.2f, {"star", "moon"});
    const auto moveTo = [&](float x) {
        star->transform.SetPosition({x, 0, 0});
        Frames(5);
        return TakeNotes();
    };
    // The star at -1 and pip at 0 are one unit apart, exactly the width of a collider.
    EXPECT_EQ(moveTo(-1), "") << "touching edges must not count";
    EXPECT_EQ(moveTo(0.1f), "pip bram");
    // The star moves but still overlaps both, so the meeting isn't reported again. Leaving isn't
    // reported either.
    EXPECT_EQ(moveTo(0.15f), "");
    EXPECT_EQ(moveTo(5), "");
    pip->SetActive(false);
    // An inactive thing notices nothing, even if the star lies right on it.
    EXPECT_EQ(moveTo(0), "bram");
}

TEST_F(PartsOfScreens, AFingerTakesTheFirstThingBelowIt)
{
    CreateObject("camera")->Add<Camera>();
    Ref<DragAndDropObjectManager> hand = CreateObject("hand")->Add<DragAndDropObjectManager>();
    // Both things lie at the same place, so the finger could take either of them.
    Ref<Object> things[] = {CreateObject("a"), CreateObject("b")};
    for (const Ref<Object>& thing : things) {
        thing->Add<BoxCollider2D>();
        thing->Add<DragAndDropObject>();
    }
    const Vec2 middle{float(Screen::Width()) / 2, float(Screen::Height()) / 2};
    // The touch has to be put in before Input is updated, and the frame then lets the components
    // see it.
    const auto touch = [&](Vec2 place, TouchPhase phase) {
        Input::Get().InjectTouch(1, phase, place, Time::RealNow());
        Input::Get().Update(Screen::Height(), 1);
        Frames();
    };
    touch(middle, TouchPhase::Began);
    // The view is 10 units high, so a tenth of the window moves the thing by 1.
    touch(middle + Vec2{0, float(Screen::Height()) / 10}, TouchPhase::Moved);
    EXPECT_NEAR(things[0]->transform.Position().y, 1, 0.02);
    EXPECT_EQ(things[1]->transform.Position().y, 0);
    // The finger is lifted at another place than its last movement. The thing stays where it was
    // dragged to.
    touch(middle, TouchPhase::Ended);
    EXPECT_FALSE(hand->draggingObject);
    EXPECT_NEAR(things[0]->transform.Position().y, 1, 0.02);
}

TEST_F(PartsOfScreens, ProgressIsWritten)
{
    Ref<ProgressBar> bar = Element("bar", {10, 10}, screen)->Add<ProgressBar>();
    bar->slider = Element("line", {10, 10}, screen)->Add<Slider>();
    bar->percentLabel = Element("text", {10, 10}, screen)->Add<Label>();
    Frames();
    // The size of the download isn't known yet, so only the percentage is written.
    EXPECT_EQ(bar->percentLabel->Text(), "0.0%");
    bar->SetTotalDownloadSizeInMB(250);
    bar->SetPercentComplete(0.123f);
    // The share 0.123 is written with one decimal, and the size is added once it is known.
    EXPECT_EQ(bar->percentLabel->Text(), "12.3% - 250MB");
    EXPECT_FLOAT_EQ(bar->slider->Value(), 0.123f);
}

TEST_F(PartsOfScreens, LongTextsPassTheirWindow)
{
    Ref<Object> window = Element("window", {100, 20}, screen), text = Element("text", {100, 20}, window);
    Ref<Label> label = text->Add<Label>();
    label->SetText("A long line about a short song, and more");
    Ref<TextScroller> ticker = text->Add<TextScroller>();
    ticker->uiText = label;
    // The text must not start by itself, so that the test can measure it at rest first.
    ticker->auToStart = false;
    ticker->Init();
    EXPECT_TRUE(ticker->IsOverflow());
    const float rest = text->transform.LocalPosition().x;
    ticker->OnTextChange();
    const float width = label->PreferredWidth();
    // The text starts outside its window, its whole width to the left.
    EXPECT_NEAR(text->transform.Shape()->anchoredPosition.x, -width, 1);
    Frames(30);
    // In 30 frames the text moves 100 units to the right, the width of the window.
    EXPECT_NEAR(text->transform.Shape()->anchoredPosition.x, 100 - width, 5);
    ticker->Stop();
    Frames(5);
    // Stopping puts the text back to the place that it had before it moved.
    EXPECT_EQ(text->transform.LocalPosition().x, rest);
}

TEST_F(PartsOfScreens, AFileIsReadPageByPage)
{
    Ref<Object> words = Element("words", {100, 20}, screen);
    Ref<SetUITextFromFile> reader = words->Add<SetUITextFromFile>();
    reader->uiText = words->Add<Label>();
    // Two dashes separate the pieces, and a line break before them ends a page. So "one" and "two"
    // share a page, while "three" and "four" get their own. What follows the two plus signs is not
    // shown.
    reader->textFile = std::make_shared<TextAsset>(TextAsset{"", "one--two\n--three\n--four++four"});
    // 60 beats a minute and one beat for a piece show a new piece each second.
    reader->bpm = 60;
    reader->textDisplayBeat = {1};
    Frames(5);
    EXPECT_EQ(reader->uiText->Text(), "\nONE");
    Frames(60);
    EXPECT_EQ(reader->uiText->Text(), "\nONE\nTWO");
    Frames(60);
    EXPECT_EQ(reader->uiText->Text(), "\nTHREE");
    // A click shows the next page without waiting for the beat.
    reader->OnClick();
    EXPECT_EQ(reader->uiText->Text(), "\nFOUR");
    reader->OnClick();
    // After the last page a click destroys the object, and the Ref turns false.
    EXPECT_FALSE(words);
}

} // namespace
