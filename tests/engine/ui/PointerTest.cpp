/*
 * Checks how the interface answers injected touches and keys, by comparing the order in which
 * listeners report. The tests lay out elements on a screen of 600 by 1000 units, whose centre is
 * {0, 0} for elements but {300, 500} for touches: an element at {-150, 0} is touched at {150,
 * 500}. Listeners append to the shared Notes(), and TakeNotes() returns these joined by blanks and
 * empties them, so a note that one step leaves behind shows up in the next comparison. Injected
 * keys and text take effect once Frames has run. SettlingFrames is long enough for the delay to
 * pass in which a newly opened or closed window ignores presses.
 */
#include "engine/object/Describe.h"
#include "engine/ui/ArrowKeys.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/InterfaceTweens.h"
#include "engine/ui/KeyStops.h"
#include "engine/ui/List.h"
#include "engine/ui/ReturnKey.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/StepBack.h"
#include "tests/engine/ui/Screens.h"

using namespace engine;
using namespace test;

namespace {

/// Records the pointer events that it receives.
class Watcher : public Component, public IPointerDown, public IPointerUp, public IPointerDrag {
public:
    void Describe(Describer&);
    // The name of the object leads the note, so that several watchers in one test can be told
    // apart, as in "a:down".
    void OnPointerDown(const PointerEvent&) override { Notes().push_back(Name() + ":down"); }
    void OnPointerUp(const PointerEvent&) override { Notes().push_back(Name() + ":up"); }
    void OnDragged(const PointerEvent&) override { Notes().push_back(Name() + ":drag"); }
};
DESCRIBE(Watcher) {}

// Fixture for the tests below. Elements that are made later under the same parent lie in front of
// earlier ones, so the order of the calls in a test decides what covers what.
class Pointer : public ScreenTest {
protected:
    // Puts a button on a new box and notes its name with each click. The position counts from the
    // centre of the parent. This listener is the first one on the button, so the name is noted
    // before listeners that a test adds afterwards do their work.
    Ref<Button> MakeButton(const char* name, Vec2 at, Vec2 size, Ref<Object> parent = {})
    {
        Ref<Button> button = Box(name, at, size, parent)->GetObject().Add<Button>();
        // Captures the pointer, not the text, so the name must live as long as the button. String
        // literals do.
        button->click.Add([name] { Notes().push_back(name); });
        return button;
    }
    /// Presses one key after the other. Returns the notes of the buttons that were pressed.
    std::string Strike(std::initializer_list<int> keys)
    {
        for (const int key : keys)
            for (const bool isDown : {true, false}) {
                // Down and up get separate calls of Frames, so that the same key twice in a row
                // counts as two presses.
                Input::Get().InjectKey(key, isDown);
                Frames();
            }
        // Settles after the last key only. Keys within one call follow each other quickly, which
        // some tests use to strike a key before a window has reacted to the one before it.
        Frames(SettlingFrames);
        return TakeNotes();
    }
};

} // namespace

// The left button spans x 50 to 250 and the right one 350 to 550, so x = 300 lies in the gap
// between them. A finger may slide within a button, as from {150, 500} to {200, 550}, but a press
// or release in the gap or on the other button gives no click.
TEST_F(Pointer, ATapIsDownAndUpOnOneElement)
{
    MakeButton("left", {-150, 0}, {200, 200});
    MakeButton("right", {150, 0}, {200, 200});
    Frames(SettlingFrames);
    struct Case {
        Vec2 down, up;
        const char* clicked;
    };
    for (Case c :
         {Case{{150, 500}, {150, 500}, "left"}, Case{{150, 500}, {200, 550}, "left"}, Case{{150, 500}, {450, 500}, ""},
          Case{{300, 500}, {150, 500}, ""}, Case{{150, 500}, {300, 500}, ""}, Case{{450, 500}, {450, 500}, "right"}}) {
        Touch(TouchPhase::Began, c.down);
        Touch(TouchPhase::Ended, c.up);
        EXPECT_EQ(TakeNotes(), c.clicked) << c.down.x << " to " << c.up.x;
    }
    // The cancelled touch stays on the left button throughout, so nothing but its phase can
    // prevent the click.
    Touch(TouchPhase::Began, {150, 500});
    Touch(TouchPhase::Cancelled, {150, 500});
    EXPECT_EQ(TakeNotes(), "") << "a touch that the system cancels must not click";
}

TEST_F(Pointer, TheForemostElementTakesTheTapEvenIfItCanNotBeUsed)
{
    MakeButton("back", {}, {400, 400});
    Ref<Button> front = MakeButton("front", {}, {200, 200});
    Frames();
    Tap({300, 500});
    EXPECT_EQ(TakeNotes(), "front");
    // The button is disabled in two ways, first by interactable and then by SetEnabled. The notes
    // are compared after both taps, so neither may reach "back".
    front->interactable = false;
    Tap({300, 500});
    front->interactable = true;
    front->SetEnabled(false);
    Tap({300, 500});
    EXPECT_EQ(TakeNotes(), "") << "a disabled button must still cover what lies behind it";
    // The image is what catches touches. Once it lets them through, the button behind is reached,
    // although the front one is still disabled.
    front->Get<Image>()->touchable = false;
    Tap({300, 500});
    EXPECT_EQ(TakeNotes(), "back");
    front->GetTransform().SetLocalScale({0, 0, 0});
    // Touchable again, so that the scale of 0 alone must let the tap through.
    front->Get<Image>()->touchable = true;
    Tap({300, 500});
    EXPECT_EQ(TakeNotes(), "back") << "an element that is scaled to 0 can't be pressed";

    Ref<Canvas> popup = CreateObject("Popup")->Add<Canvas>();
    popup->sortingOrder = 1;
    MakeButton("popup", {}, {10, 10}, &popup->GetObject());
    KeepAcrossScenes(&popup->GetObject());
    // Makes the main canvas the last sibling, so that the order of siblings speaks against the
    // popup and its sortingOrder of 1 has to decide.
    canvas->GetObject().SetLastSibling();
    Frames();
    Tap({300, 500});
    EXPECT_EQ(TakeNotes(), "popup") << "the canvas with the larger order lies in front";
    // The popup was kept across scenes, so it has to be destroyed by hand, or it could cover the
    // elements of later tests.
    DestroyNow(&popup->GetObject());
}

// Touches may lie beside the screen: the button at -350 spans x -90 to -10, and the touch is at
// -50. The shade of 600 spans 0 to 600, the full width, and so takes that touch too. At a width of
// 500 it spans 50 to 550 and leaves the touch to the button.
TEST_F(Pointer, AShadeAsWideAsTheScreenTakesThePressesBesideIt)
{
    MakeButton("beside", {-350, 0}, {80, 80});
    const Vec2 place{-50, 500};
    Tap(place);
    EXPECT_EQ(TakeNotes(), "beside");
    const Ref<Image> shade = Box("shade", {}, {600, 1000});
    Tap(place);
    EXPECT_EQ(TakeNotes(), "");
    shade->GetTransform().SetSize({500, 1000});
    Tap(place);
    EXPECT_EQ(TakeNotes(), "beside") << "a narrower element must not take presses beside the screen";
}

TEST_F(Pointer, TheSecondClickOfADoubleClickDoesNotAnswerTheWindowThatTheFirstOneOpened)
{
    Ref<Image> window = Box("window", {}, {600, 1000});
    window->GetObject().SetActive(false);
    // Spans x 100 to 500 and y 400 to 800 on the screen, so it covers both the place of the opener
    // and {300, 750}, where later taps must be ignored.
    MakeButton("answer", {0, 100}, {400, 400}, &window->GetObject());
    // Makes a button during a click, but opens nothing that covers the screen. This is the
    // counterpart to the opener: it must not cause a delay.
    MakeButton("tab", {0, 300}, {200, 100})->click.Add([this] { MakeButton("page", {0, -300}, {200, 100}); });
    MakeButton("opener", {}, {200, 200})->click.Add([&] {
        window->GetObject().SetActive(true);
        window->GetObject().SetLastSibling();
    });
    auto tapNow = [&](Vec2 at, int finger = 1) {
        Touch(TouchPhase::Began, at, finger);
        Touch(TouchPhase::Ended, at, finger);
        return TakeNotes();
    };
    Frames(SettlingFrames);
    EXPECT_EQ(tapNow({300, 800}), "tab");
    EXPECT_EQ(tapNow({300, 200}), "page") << "if no dialog has opened, a new button must accept clicks at once";
    Touch(TouchPhase::Began, {300, 500}, 1);
    // Injected directly, so that this release is handled together with the press of finger 2 that
    // follows. The result holds "opener" once: the second finger presses neither the opener again
    // nor the answer that has just appeared.
    Input::Get().InjectTouch(1, TouchPhase::Ended, {300, 500}, 0);
    EXPECT_EQ(tapNow({300, 500}, 2), "opener")
        << "a second finger presses in the frame in which the first one opens the dialog";
    // Five frames are still within the delay, unlike SettlingFrames below.
    Frames(5);
    EXPECT_EQ(tapNow({300, 500}), "");
    EXPECT_EQ(tapNow({300, 750}), "") << "a new dialog must ignore clicks at first, wherever they are";
    Frames(SettlingFrames);
    EXPECT_EQ(tapNow({300, 500}), "answer");
    EXPECT_EQ(tapNow({300, 500}), "answer") << "after that, even fast clicks must count";
}

TEST_F(Pointer, TheSecondClickOfADoubleClickDoesNotReachWhatMovedUp)
{
    Ref<Button> first = MakeButton("first", {0, 100}, {400, 100}), second = MakeButton("second", {}, {400, 100});
    first->click.Add([&] {
        first->GetObject().SetActive(false);
        // Moves the second button to where the first one was, so that the next press at that place
        // would hit it.
        second->GetTransform().SetLocalPosition({0, 100, 0});
    });
    Tap({300, 600});
    // Follows the first tap at once and 2 units beside it, as fingers rarely hit the same point
    // twice. It must still count as part of the double click.
    Touch(TouchPhase::Began, {302, 600});
    Touch(TouchPhase::Ended, {302, 600});
    EXPECT_EQ(TakeNotes(), "first");
    Tap({300, 600});
    EXPECT_EQ(TakeNotes(), "second");
}

TEST_F(Pointer, TheSecondClickReachesNothingBehindAWindowThatTheFirstOneClosed)
{
    MakeButton("behind", {}, {200, 200});
    Ref<Button> window = MakeButton("window", {}, {600, 1000});
    window->click.Add([&] { window->GetObject().SetActive(false); });
    Tap({300, 500});
    Frames(5);
    Touch(TouchPhase::Began, {300, 500});
    EXPECT_TRUE(PointerOverUi(0)) << "objects in the scene must not be pressed either";
    // The delay runs out while the finger is down. The release must still not click "behind",
    // because the press has decided whom the touch belongs to.
    Frames(SettlingFrames);
    Touch(TouchPhase::Ended, {300, 500});
    EXPECT_EQ(TakeNotes(), "window");
    Tap({300, 500});
    EXPECT_EQ(TakeNotes(), "behind");
}

TEST_F(Pointer, EscapeIsOneStepBack)
{
    // Makes a button that Escape can press and that hides itself when clicked, so that each step
    // uncovers the next element. From back to front the order is screen, overlay, window,
    // question.
    auto makeWay = [&](const char* name, Vec2 size) {
        Ref<Button> way = MakeButton(name, {}, size);
        way->click.Add([way] { way->GetObject().SetActive(false); });
        way->GetObject().Add<StepBack>();
        return way;
    };
    makeWay("screen", {100, 100});
    // Covers the whole screen and has no StepBack. It lies between "screen" and "window", so
    // Escape can't get past it until it is hidden.
    Ref<Image> overlay = Box("overlay", {}, {600, 1000});
    makeWay("window", {100, 100});
    makeWay("question", {100, 100})->interactable = false;
    Frames(SettlingFrames);
    auto press = [&] {
        Input::Get().InjectKey(Key::Escape, true, 0);
        Frames();
        Input::Get().InjectKey(Key::Escape, false, 0);
        Frames();
        return TakeNotes();
    };
    EXPECT_EQ(press(), "") << "if the foremost button is disabled, Escape must not press those behind it";
    FindObject("question")->Get<Button>()->interactable = true;
    FindObject("question")->Get<StepBack>()->isForGood = true;
    EXPECT_EQ(press(), "") << "Escape must not press what can't be undone";
    // The question has refused Escape twice and is still there. Now that it is enabled and not for
    // good, the next press closes it and the one after that closes the window.
    FindObject("question")->Get<StepBack>()->isForGood = false;
    EXPECT_EQ(press(), "question");
    EXPECT_EQ(press(), "window");
    EXPECT_EQ(press(), "") << "an element without a way back covers the screen";
    overlay->GetObject().SetActive(false);
    EXPECT_EQ(press(), "screen");
    EXPECT_EQ(press(), "");
}

TEST_F(Pointer, EscapePressedTwiceDoesNotAnswerTheWindowThatItOpened)
{
    Ref<Image> window = Box("window", {}, {600, 1000});
    window->GetObject().SetActive(false);
    // The way back of the window. If the second Escape came through, it would press this button
    // and note "no".
    MakeButton("no", {}, {100, 100}, &window->GetObject())->GetObject().Add<StepBack>();
    Ref<Button> leave = MakeButton("leave", {0, 400}, {100, 100});
    leave->GetObject().Add<StepBack>();
    leave->click.Add([&] {
        window->GetObject().SetActive(true);
        window->GetObject().SetLastSibling();
    });
    Frames(SettlingFrames);
    auto press = [&] {
        Input::Get().InjectKey(Key::Escape, true, 0);
        // Down and up are injected before the same frame, so a key that is released again within a
        // frame must not get lost.
        Input::Get().InjectKey(Key::Escape, false, 0);
        Frames(2);
        return TakeNotes();
    };
    EXPECT_EQ(press(), "leave");
    EXPECT_EQ(press(), "");
    Frames(SettlingFrames);
    EXPECT_EQ(press(), "no");
}

TEST_F(Pointer, ALongListIsNoWindow)
{
    MakeButton("back", {-250, 460}, {80, 80})->GetObject().Add<StepBack>();
    // Spans x 20 to 580 and y 10 to 910, so it leaves a border on all sides and does not count as
    // covering the screen. The size of 600 by 1100 further down spans y -90 to 1010 and does.
    Ref<Image> list = Box("list", {0, -40}, {560, 900}); // below a title, as in the tallest windows
    Frames();
    auto press = [&] {
        Input::Get().InjectKey(Key::Escape, true, 0);
        Input::Get().InjectKey(Key::Escape, false, 0);
        Frames(2);
        return TakeNotes();
    };
    EXPECT_EQ(press(), "back");
    list->GetTransform().SetSize({600, 1100});
    EXPECT_EQ(press(), "") << "this list covers the screen";
}

// DestroyNow removes the button but leaves its object, with the image and the watcher, in place.
// The second tap therefore still gives "once:down once:up", but no click. The notes also show that
// the release is reported before the click.
TEST_F(Pointer, AButtonMayDestroyItselfInItsClick)
{
    Ref<Button> button = MakeButton("once", {}, {200, 200});
    button->click.Add([&] { DestroyNow(button); });
    button->click.Add([] { Notes().push_back("never"); });
    button->GetObject().Add<Watcher>();
    Frames();
    Tap({300, 500});
    Tap({300, 500});
    EXPECT_EQ(TakeNotes(), "once:down once:up once never once:down once:up")
        << "the listeners of a click must all be called, even if the button was destroyed";
}

// The finger goes down on "a", moves 5 units, then 300 more or less to the middle of "b", and is
// lifted there. The drag and the release go to "a", which took the press, and "b" hears nothing.
TEST_F(Pointer, WhoeverTakesThePressHearsItsEnd)
{
    Box("a", {}, {200, 200})->GetObject().Add<Watcher>();
    Box("b", {0, 300}, {200, 200})->GetObject().Add<Watcher>();
    Frames();
    Touch(TouchPhase::Began, {300, 500});
    Touch(TouchPhase::Moved, {300, 505});
    EXPECT_EQ(TakeNotes(), "a:down") << "a small movement is no drag";
    Touch(TouchPhase::Moved, {300, 800});
    Touch(TouchPhase::Ended, {300, 800});
    EXPECT_EQ(TakeNotes(), "a:drag a:up");
}

TEST_F(Pointer, TheInterfaceHasAFingerUntilItsWindowClosed)
{
    Ref<Button> button = MakeButton("close", {}, {200, 200});
    button->click.Add([&] { button->GetObject().SetActive(false); });
    Frames(SettlingFrames);
    EXPECT_FALSE(PointerOverUi(0));
    Touch(TouchPhase::Began, {300, 500});
    EXPECT_TRUE(PointerOverUi(0));
    Touch(TouchPhase::Ended, {300, 500});
    // The button is already hidden here, but the touch that hid it belongs to the interface until
    // the next frame.
    EXPECT_TRUE(PointerOverUi(0)) << "the tap that closes a dialog must not reach the game behind it";
    Frames();
    Touch(TouchPhase::Began, {300, 500});
    // The button of 200 by 200 was no window as large as the screen, so its closing causes no
    // delay, unlike that of the window of 600 by 1000 in the test about what lies behind a closed
    // window.
    EXPECT_FALSE(PointerOverUi(0));
    EXPECT_TRUE(UiHits({300, 500}).empty());
}

TEST_F(Pointer, AScrollViewTakesTheDragFromAButtonInIt)
{
    Ref<Object> frame = &Box("frame", {}, {400, 400})->GetObject();
    Ref<ScrollView> view = frame->Add<ScrollView>();
    view->content = &Box("content", {}, {400, 1000}, frame)->GetObject();
    MakeButton("row", {}, {400, 100}, view->content);
    Frames();
    Touch(TouchPhase::Began, {300, 500});
    // A movement of 30 units is enough for a drag. The finger is still on the row when it is
    // lifted, so without the scroll view this would be a click.
    Touch(TouchPhase::Moved, {300, 530});
    Touch(TouchPhase::Ended, {300, 530});
    EXPECT_EQ(TakeNotes(), "");
    // Ends any motion that is left from the drag, so that the row is at rest when it is tapped.
    view->Stop();
    Tap({300, 530});
    EXPECT_EQ(TakeNotes(), "row");

    // The frame shows y 300 to 700. This button lies above that, and the tap at 780 would hit it
    // if the frame did not cut it off.
    MakeButton("outside", {0, 250}, {400, 100}, view->content);
    Tap({300, 780});
    EXPECT_EQ(TakeNotes(), "") << "a button outside of the visible part can't be pressed";
}

TEST_F(Pointer, AFingerTakesAListOverThatScrollsByItself)
{
    Ref<Object> frame = &Box("frame", {}, {400, 400})->GetObject();
    Ref<ScrollView> view = frame->Add<ScrollView>();
    view->content = &Box("content", {}, {400, 2000}, frame)->GetObject();
    Frames();
    ScrollTo(view, {0, 0}, 1);
    Frames(3);
    Touch(TouchPhase::Began, {300, 500});
    Touch(TouchPhase::Moved, {300, 600});
    // Measured after the finger has moved the list. If the scrolling that ScrollTo began went on
    // under the finger, the position would change within the next ten frames.
    const float held = view->VerticalPosition();
    Frames(10);
    EXPECT_EQ(view->VerticalPosition(), held);
}

// Traces the notes "13 20 10", which are the values times 10. Raising the maximum to 2 changes no
// value and gives no note, and the second 1.3 is no news. Then 5 is limited to 2, and lowering the
// maximum to 1 takes the value down with it.
TEST_F(Pointer, SlidersTellOfNewValuesOnly)
{
    Ref<Slider> slider = Box("slider", {}, {400, 50})->GetObject().Add<Slider>();
    slider->changed.Add([](float value) { Notes().push_back(std::to_string(int(value * 10))); });
    slider->SetMaxValue(2);
    slider->SetValue(1.3f);
    slider->SetValue(1.3f);
    EXPECT_EQ(slider->Value(), 1.3f);
    slider->SetValue(5);
    slider->SetMaxValue(1);
    EXPECT_EQ(TakeNotes(), "13 20 10");
    Frames();
    // The slider spans x 100 to 500, so 200 is a quarter of the way: 0.25 is noted as 2.
    Tap({200, 500});
    EXPECT_EQ(TakeNotes(), "2");
}

TEST_F(Pointer, ASliderBoundToAScrollViewBothWaysGivesNoEcho)
{
    Ref<Object> frame = &Box("frame", {}, {400, 400})->GetObject();
    Ref<ScrollView> view = frame->Add<ScrollView>();
    // The content can travel 1777 - 400 = 1377 units, a number that makes the positions uneven.
    // Small rounding errors between slider and view must not make them answer each other for ever.
    view->content = &Box("content", {}, {400, 1777}, frame)->GetObject();
    Ref<Slider> slider = Box("slider", {0, 400}, {400, 50})->GetObject().Add<Slider>();
    int events = 0;
    view->changed.Add([&](Vec2 position) { slider->SetValue(position.y), ++events; });
    slider->changed.Add([&](float value) { view->SetVerticalPosition(value), ++events; });
    Frames();
    for (float value : {0.3f, 0.77f, 1 / 3.0f, 0.0f, 1.0f}) {
        events = 0;
        slider->SetValue(value);
        Frames(3);
        EXPECT_NEAR(slider->Value(), value, 1e-5f);
        // Leaves room for one event of the slider, one of the view and one correction. An echo
        // would go on counting through the three frames.
        EXPECT_LE(events, 3) << value;
        EXPECT_NEAR(view->VerticalPosition(), value, 1e-5f);
    }
}

TEST_F(Pointer, FieldsTakeTypingPastingAndCode)
{
    Ref<InputField> field = Box("field", {}, {400, 80})->GetObject().Add<InputField>();
    field->changed.Add([](std::string text) { Notes().push_back(text); });
    field->ended.Add([](std::string text) { Notes().push_back("ended:" + text); });
    Frames();
    auto press = [&](int key) {
        Input::Get().InjectKey(key, true);
        Frames();
        Input::Get().InjectKey(key, false);
        Frames();
    };
    Input::Get().InjectText("lost");
    Frames();
    EXPECT_EQ(TakeNotes(), "") << "text must be ignored while no field is being edited";
    Tap({300, 500});
    // Has a letter of more than one byte, which Left and Delete must treat as a whole.
    Input::Get().InjectText("Hả");
    Frames();
    // Left puts the caret between the two letters, Backspace removes the "H" and Delete the rest.
    // The second Delete finds nothing and gives no note.
    press(Key::Left);
    press(Key::Backspace);
    press(Key::Delete);
    press(Key::Delete);
    field->SetText("é");
    field->SetText("é");
    Frames(SettlingFrames);
    Input::Get().InjectText("1");
    Touch(TouchPhase::Began, {300, 900}); // in the same frame as the text
    Touch(TouchPhase::Ended, {300, 900});
    // The two blanks in a row enclose the empty text after the first Delete. "é" appears once
    // although it was set twice, and "é1" shows that text typed in the frame of the touch still
    // gets in before the field ends.
    EXPECT_EQ(TakeNotes(), "Hả ả  é é1 ended:é1");

    field->SetText("");
    field->kind = InputKind::Decimal;
    field->characterLimit = 4;
    field->StartTyping();
    // The letter and the second point are not part of a decimal number. What is left is cut to 4
    // characters, so "-1.2" remains.
    Input::Get().InjectText("-a1.2.345");
    Frames();
    press(Key::Return);
    EXPECT_EQ(TakeNotes(), "-1.2 ended:-1.2");
}

TEST_F(Pointer, AFieldMayTakeLettersWithItsWindow)
{
    const Ref<Object> window = &Box("window", {}, {600, 1000})->GetObject();
    const Ref<InputField> field = Box("field", {}, {400, 80}, window)->GetObject().Add<InputField>();
    window->SetActive(false);
    // Set while the window is inactive, so that the field begins to take text when the window
    // opens, without a tap.
    field->typesAtOnce = true;
    // This listener leaves the window open, so the same window can be tested again, and the field
    // still takes "Wick" after the first Escape.
    window->Add<StepBack>()->pressed.Add([] { Notes().push_back("back"); });
    window->SetActive(true);
    const auto escape = [&] {
        Frames(SettlingFrames);
        for (const bool isDown : {true, false}) {
            Input::Get().InjectKey(Key::Escape, isDown);
            Frames();
        }
        return TakeNotes();
    };
    EXPECT_EQ(escape(), "back") << "Escape must go back if no text was typed";
    Input::Get().InjectText("Wick");
    Frames();
    EXPECT_EQ(field->Text(), "Wick");
    EXPECT_EQ(escape(), "") << "after typing, Escape must only end the typing";
    EXPECT_EQ(escape(), "back");
}

/// Each case edits the text "one two": some keys are held while others are struck, then text is typed.
TEST_F(Pointer, FieldsAreEditedAsEverywhere)
{
    Ref<InputField> field = Box("field", {}, {400, 80})->GetObject().Add<InputField>();
    struct Case {
        std::vector<int> held, struck;
        const char *typed, *text;
    };
    constexpr int Shift = Key::LeftShift, Ctrl = Key::RightControl;
    // Typing starts with the caret at the end and nothing selected. In the first case, Shift with
    // two Lefts selects "wo", which "X" replaces: "one tX". With 'a', 'c', 'v', 'v', the first
    // paste replaces the selected text by itself and the second one adds to it. In the last case,
    // "\x01" is the control character of Ctrl+A, which must not replace the selection.
    const Case cases[] = {
        {{Shift}, {Key::Left, Key::Left}, "X", "one tX"},
        {{Shift}, {Key::Home}, "X", "X"},
        {{}, {Key::Home, Key::Delete, Key::Delete}, "", "e two"},
        {{Shift}, {Key::Left, Key::Backspace}, "", "one tw"},
        {{Ctrl}, {'a'}, "X", "X"},
        {{Ctrl}, {'a', Key::Delete}, "", ""},
        {{Ctrl}, {'a', 'c', 'v', 'v'}, "", "one twoone two"},
        {{Ctrl}, {'a', 'x'}, "X", "X"},
        {{Ctrl}, {'a', 'x', 'v'}, "!", "one two!"},
        {{Ctrl}, {'a', Key::Left}, "X", "Xone two"},
        {{Ctrl}, {'a', Key::Right}, "X", "one twoX"},
        {{Ctrl}, {'a'}, "\x01", "one two"},
    };
    for (const Case& c : cases) {
        field->SetText("one two");
        field->StartTyping();
        for (int key : c.held)
            Input::Get().InjectKey(key, true);
        for (int key : c.struck) {
            Input::Get().InjectRepeat(key); // as the system repeats a key that is held
            // Keys with codes below Key::Delete are also reported as held down. The others get a
            // release here, so the repeat alone must do their work.
            Input::Get().InjectKey(key, key < Key::Delete);
            Frames();
        }
        for (int key : c.held)
            Input::Get().InjectKey(key, false);
        Frames();
        Input::Get().InjectText(c.typed);
        Frames();
        EXPECT_EQ(field->Text(), c.text);
        // Ends the typing so that the next case starts without a selection or caret left over from
        // this one.
        field->EndTyping();
    }
}

TEST_F(Pointer, TheReturnKeyPressesTheBrightButtonOfTheForemostWindow)
{
    // The button that Return presses is recognised by this very sprite on its image, so an empty
    // one is enough.
    const SpriteRef bright = std::make_shared<Sprite>();
    CreateObject("Keys")->Add<ReturnKey>()->look = bright;
    auto makeWindow = [&](const char* name) {
        const Ref<Object> window = &Box(name, {}, {600, 1000})->GetObject();
        MakeButton("quiet", {0, 200}, {100, 100}, window);
        // The bright button has the name of its window, so the notes tell which window has
        // answered, and front->Find("front") finds the button.
        MakeButton(name, {}, {100, 100}, window)->Get<Image>()->sprite = bright;
        return window;
    };
    auto press = [&] {
        for (bool isDown : {true, false}) {
            Input::Get().InjectKey(Key::Return, isDown);
            Frames();
        }
        return TakeNotes();
    };
    makeWindow("back");
    const Ref<Object> front = makeWindow("front");
    const Ref<InputField> field = Box("field", {0, -200}, {400, 80}, front)->GetObject().Add<InputField>();
    field->ended.Add([](std::string) { Notes().push_back("ended"); });
    Frames();
    EXPECT_EQ(press(), "") << "Return must be ignored just after a dialog has opened";
    Frames(SettlingFrames);
    EXPECT_EQ(press(), "front");
    Frames(SettlingFrames);
    field->StartTyping();
    Input::Get().InjectText("ok"); // in the same frame as the key
    EXPECT_EQ(press(), "ended front") << "Return must end the typing and press the button";
    EXPECT_EQ(field->Text(), "ok");
    Input::Get().InjectText("!");
    Frames();
    EXPECT_EQ(field->Text(), "ok!") << "if the dialog stays open, the player must be able to type on";
    Frames(SettlingFrames);
    field->kind = InputKind::Search;
    field->StartTyping();
    EXPECT_EQ(press(), "ended") << "in a search field, Return must only end the typing";
    field->SetText("");
    field->multiLine = true;
    field->StartTyping();
    EXPECT_EQ(press(), "");
    // The field is still a search field here, but with multiLine, Return adds a line instead of
    // ending the typing.
    EXPECT_EQ(field->Text(), "\n");
    // Notes "ended", which the next comparison contains. It does not come from the Return that is
    // pressed there.
    field->EndTyping();
    const Ref<Button> second = MakeButton("second", {0, 350}, {100, 100}, front);
    second->Get<Image>()->sprite = bright;
    Frames(SettlingFrames);
    EXPECT_EQ(press(), "ended") << "with two bright buttons, Return must press neither";
    second->GetObject().Add<CellView>();
    EXPECT_EQ(press(), "front") << "a bright button in a row of a list must not count";
    const SpriteRef coin = std::make_shared<Sprite>();
    FindObject("Keys")->Get<ReturnKey>()->prices = {coin};
    // The price is a child of the bright button. Return looks for the coin on it, and a hidden
    // price, as further down, does not count.
    const Ref<Image> price = Box("price", {}, {20, 20}, front->Find("front"))->GetObject().Add<Image>();
    price->sprite = coin;
    Frames();
    EXPECT_EQ(press(), "") << "Return must not press a button with a price";
    price->GetObject().SetActive(false);
    EXPECT_EQ(press(), "front");
    front->SetActive(false);
    Frames();
    EXPECT_EQ(press(), "") << "Return must be ignored just after a dialog has closed";
    Frames(SettlingFrames);
    EXPECT_EQ(press(), "back");
}

TEST_F(Pointer, TheArrowKeysLeadThroughAListAndReturnPressesWhereTheyAre)
{
    // No button has this sprite at first, so Return can only press what the arrow keys have
    // marked.
    CreateObject("Keys")->Add<ReturnKey>()->look = std::make_shared<Sprite>();
    const Ref<ArrowKeys> arrows = FindObject("Keys")->Add<ArrowKeys>();
    arrows->frame = CreateObject("frame");
    const Ref<Object> list = &Box("list", {}, {400, 400})->GetObject();
    const Ref<ScrollView> view = list->Add<ScrollView>();
    view->content = &Box("content", {}, {400, 1000}, list)->GetObject();
    const auto add = [&](const char* name, Vec2 at, Vec2 size) { MakeButton(name, at, size, view->content); };
    add("a", {0, 400}, {400, 180});
    add("left", {-100, 200}, {180, 180});
    add("right", {100, 200}, {180, 180});
    add("b", {0, 0}, {400, 180});
    add("c", {0, -400}, {400, 180});
    Frames();
    // Scrolls to the top, so that "a" is in view at the beginning.
    view->SetVerticalPosition(1);
    Frames(SettlingFrames);
    EXPECT_EQ(Strike({Key::Return}), "") << "Return must do nothing before an arrow key was used";
    EXPECT_EQ(Strike({Key::Up, Key::Return}), "a");
    EXPECT_EQ(Strike({Key::Right, Key::Return}), "a") << "the mark must stay if there is nothing beside it";
    EXPECT_EQ(Strike({Key::Down, Key::Right, Key::Return}), "right");
    EXPECT_EQ(Strike({Key::Left, Key::Return}), "left");
    // Leads over "b" to "c", which lies at -400 in the content and so outside of the 400 units
    // that the list shows.
    EXPECT_EQ(Strike({Key::Down, Key::Down, Key::Return}), "c") << "the list must scroll to the marked button";
    // The first Down finds nothing below "c" and leaves the mark there. Three times Up then lead
    // over "b" and the row with two buttons to "a".
    EXPECT_EQ(Strike({Key::Down, Key::Up, Key::Up, Key::Up, Key::Return}), "a");

    const Ref<Image> window = Box("window", {}, {600, 1000});
    Frames(SettlingFrames);
    EXPECT_EQ(Strike({Key::Down, Key::Return}), "") << "arrow keys must not reach what lies behind a dialog";
    MakeButton("inside", {0, 0}, {100, 100}, &window->GetObject());
    EXPECT_EQ(Strike({Key::Down, Key::Return}), "inside");
    window->GetObject().SetActive(false);
    Frames(SettlingFrames);
    EXPECT_EQ(Strike({Key::Return}), "a") << "the mark must return after the dialog has closed";
    Tap({10, 10});
    EXPECT_EQ(Strike({Key::Return}), "") << "a tap must remove the mark";

    MakeButton("aside", {250, 420}, {80, 80});
    const Ref<Button> bright = MakeButton("bright", {0, -400}, {400, 100});
    bright->Get<Image>()->sprite = FindObject("Keys")->Get<ReturnKey>()->look;
    EXPECT_EQ(Strike({Key::Down, Key::Return}), "a") << "the first arrow key must mark a button of the list";
    list->SetActive(false);
    EXPECT_EQ(Strike({Key::Down, Key::Return}), "bright") << "without a list, the bright button must be marked first";
    EXPECT_EQ(Strike({Key::Up, Key::Return}), "aside")
        << "nothing lies straight above, so the nearest button must be marked";
    // Asks for the mark directly, because no Return was struck that could note the button.
    EXPECT_TRUE(Strike({Key::Down}).empty() && ArrowKeys::Marked() == bright);
    FindObject("aside")->Add<NoKeyStop>();
    EXPECT_EQ(Strike({Key::Up, Key::Return}), "bright") << "arrow keys must skip an element with NoKeyStop";
}

TEST_F(Pointer, AWindowThatAKeyHasOpenedHasItsBrightButtonMarked)
{
    const SpriteRef bright = CreateObject("Keys")->Add<ReturnKey>()->look = std::make_shared<Sprite>();
    FindObject("Keys")->Add<ArrowKeys>()->frame = CreateObject("frame");
    const Ref<Button> pause = MakeButton("pause", {0, 0}, {300, 100});
    pause->Get<Image>()->sprite = bright;
    const Ref<Object> window = &Box("window", {}, {600, 1000})->GetObject();
    MakeButton("resume", {0, 200}, {300, 100}, window)->Get<Image>()->sprite = bright;
    MakeButton("replay", {0, 0}, {300, 100}, window);
    window->SetActive(false);
    pause->click.Add([&] { window->SetActive(true); });
    Frames(SettlingFrames);
    EXPECT_EQ(Strike({Key::Return, Key::Down}), "pause"); // both at once, before the dialog reacts to Return
    // The window marked "resume" by itself, and the Down of the previous call went on to "replay".
    // If that Down had been spent on the first mark, Return would press "resume".
    EXPECT_EQ(Strike({Key::Return}), "replay") << "the first arrow key must already lead to the next button";
    window->Find("replay")->SetActive(false);
    MakeButton("home", {0, 0}, {300, 100}, window);
    Frames();
    EXPECT_EQ(Strike({Key::Down, Key::Return}), "home")
        << "when the dialog changes, the bright button must be marked again";
    // Opens the window once more, but by a tap on "pause", whose note is taken with the next ones.
    // Down then has to make the first mark, on "resume". Had the tap already marked it, Down would
    // lead on to "home".
    window->SetActive(false);
    Tap({300, 500});
    Frames(SettlingFrames);
    EXPECT_EQ(Strike({Key::Down, Key::Return}), "pause resume") << "a tap must mark nothing";
}

TEST_F(Pointer, TheSpaceBarActsLikeReturnUnlessItHasAnotherUse)
{
    const SpriteRef bright = CreateObject("Keys")->Add<ReturnKey>()->look = std::make_shared<Sprite>();
    MakeButton("bright", {0, 0}, {300, 100})->Get<Image>()->sprite = bright;
    const Ref<InputField> field = Box("field", {0, -200}, {400, 80})->GetObject().Add<InputField>();
    Frames(SettlingFrames);
    EXPECT_EQ(Strike({Key::Space}), "bright");
    field->StartTyping();
    EXPECT_EQ(Strike({Key::Space}), "") << "must type a blank";
    field->EndTyping();
    // Gives the space bar a place on the screen that it touches. While it has one, it must not act
    // like Return.
    Input::Get().keyFingers.push_back({Key::Space, {300, 900}});
    EXPECT_EQ(Strike({Key::Space}), "") << "must tap along with the song instead";
    // The input is shared between tests, so the entry must not stay.
    Input::Get().keyFingers.clear();
}

TEST_F(Pointer, PressesThatWereMeantForAConversationPressNoButton)
{
    const Ref<ReturnKey> keys = CreateObject("Keys")->Add<ReturnKey>();
    keys->look = std::make_shared<Sprite>();
    const Ref<Object> next = &MakeButton("next", {0, 0}, {300, 100})->GetObject();
    next->Get<Image>()->sprite = keys->look;
    Frames(SettlingFrames);
    constexpr int Second = 60;
    for (const int key : {Key::Space, Key::Return}) {
        next->SetActive(false);
        keys->Pause();
        // After Pause, the key is ignored at about one second and again at about two, although
        // "next" is already there the second time. After a further second, it counts.
        Frames(Second);
        EXPECT_EQ(Strike({key}), ""); // the conversation has ended, and the next screen isn't there yet
        next->SetActive(true);
        Frames(Second);
        EXPECT_EQ(Strike({key}), "");
        Frames(Second);
        EXPECT_EQ(Strike({key}), "next") << "players who go on pressing the key must get on";
        keys->Pause();
        EXPECT_EQ(Strike({Key::Down, key}), "next") << "after another key, the press is meant for the button";
    }
}

TEST_F(Pointer, ArrowKeysChangeValuesAndReachWhatLiesOnARow)
{
    CreateObject("Keys")->Add<ReturnKey>()->look = std::make_shared<Sprite>();
    FindObject("Keys")->Add<ArrowKeys>()->frame = CreateObject("frame");
    MakeButton("row", {0, 300}, {600, 200});
    MakeButton("heart", {200, 300}, {80, 80}); // lies on the row
    const Ref<Slider> slider = Box("slider", {0, 0}, {600, 80})->GetObject().Add<Slider>();
    const Ref<Button> choice = MakeButton("choice", {0, -300}, {600, 80});
    const Ref<KeySteps> steps = choice->GetObject().Add<KeySteps>();
    steps->less = MakeButton("less", {-250, 0}, {80, 80}, &choice->GetObject());
    steps->more = MakeButton("more", {250, 0}, {80, 80}, &choice->GetObject());
    Frames(SettlingFrames);
    EXPECT_EQ(Strike({Key::Down, Key::Return, Key::Right, Key::Return, Key::Left, Key::Return}), "row heart row");
    EXPECT_EQ(Strike({Key::Down, Key::Right, Key::Right, Key::Left}), "");
    // Right, Right and Left leave one step of 0.05 from the initial 0. The first Down of that call
    // only moved the mark from the row to the slider.
    EXPECT_FLOAT_EQ(slider->Value(), 0.05f);
    // Right and Left press the buttons in steps->more and steps->less, while the mark stays on
    // "choice", which Return then presses.
    EXPECT_EQ(Strike({Key::Down, Key::Right, Key::Left, Key::Return}), "more less choice");
    MakeButton("start", {0, -450}, {600, 80})->Get<Image>()->sprite = FindObject("Keys")->Get<ReturnKey>()->look;
    // Differs from the line before in that a bright button exists now. After a value was changed,
    // Return goes to it instead of "choice".
    EXPECT_EQ(Strike({Key::Right, Key::Return}), "more start") << "Return must not change the value that was chosen";
}

TEST_F(Pointer, UpAndDownStayInTheirColumn)
{
    CreateObject("Keys")->Add<ReturnKey>()->look = std::make_shared<Sprite>();
    FindObject("Keys")->Add<ArrowKeys>()->frame = CreateObject("frame");
    const Ref<Object> left = &Box("left", {-150, 0}, {290, 900})->GetObject();
    const Ref<Object> right = &Box("right", {150, 0}, {290, 900})->GetObject();
    MakeButton("top", {0, 400}, {280, 80}, left);
    MakeButton("bottom", {0, -400}, {280, 80}, left);
    MakeButton("beside", {0, 0}, {280, 80}, right); // ends before "bottom" begins
    const Ref<Object> list = &Box("list", {0, 200}, {280, 80}, right)->GetObject();
    const Ref<ScrollView> view = list->Add<ScrollView>();
    view->vertical = false;
    view->content = &Box("content", {}, {280, 80}, list)->GetObject();
    // Spans x 220 to 420 on the screen, but its list shows 310 to 590 only. The left column ends
    // at 295, so "cut" would be in the way between "top" and "bottom" if its hidden part counted.
    MakeButton("cut", {-130, 0}, {200, 80}, view->content); // its hidden part lies in the left column
    Frames(SettlingFrames);
    EXPECT_EQ(Strike({Key::Down, Key::Return, Key::Down, Key::Return, Key::Up, Key::Return}), "top bottom top");
    // Right finds nothing either: "bottom" spans y 60 to 140 and "beside" 460 to 540.
    EXPECT_EQ(Strike({Key::Down, Key::Down, Key::Right, Key::Return}), "bottom") << "must stay where nothing follows";
}

TEST_F(Pointer, UpAndDownLeaveARowOfAList)
{
    CreateObject("Keys")->Add<ReturnKey>()->look = std::make_shared<Sprite>();
    FindObject("Keys")->Add<ArrowKeys>()->frame = CreateObject("frame");
    const Ref<Object> row = &Box("row", {0, 110}, {600, 200})->GetObject();
    row->Add<CellView>();
    MakeButton("play", {200, 0}, {160, 160}, row);
    // Reaches down to -95 within the row, while "play" ends at -80. Down from "play" must
    // nevertheless leave the row for "next" and not turn aside to this button.
    MakeButton("options", {60, -50}, {70, 90}, row); // ends below "play"
    MakeButton("heart", {60, 50}, {70, 90}, row);
    MakeButton("name", {-150, 0}, {280, 180}, row)->GetObject().Add<RowStop>();
    MakeButton("next", {0, -110}, {600, 200});
    Frames(SettlingFrames);
    EXPECT_EQ(Strike({Key::Down, Key::Return, Key::Right, Key::Return, Key::Right, Key::Return}), "name heart play");
    EXPECT_EQ(Strike({Key::Down, Key::Return}), "next");
}

TEST_F(Pointer, TheFirstArrowKeyBeginsWhereOneReadsFirst)
{
    CreateObject("Keys")->Add<ReturnKey>()->look = std::make_shared<Sprite>();
    FindObject("Keys")->Add<ArrowKeys>()->frame = CreateObject("frame");
    const Ref<Button> back = MakeButton("back", {-250, 460}, {80, 80});
    back->GetObject().Add<StepBack>();
    Frames(SettlingFrames);
    // "back" has a StepBack, so it is the last choice for the first mark. The tap that follows
    // removes the mark, so that the next arrow key counts as the first again.
    EXPECT_EQ(Strike({Key::Down, Key::Return}), "back") << "the way back must be marked if there is nothing else";
    Tap({10, 10});
    MakeButton("below", {-200, 100}, {100, 100});
    // Its upper edge is at 360, 10 units above that of "left". Such a small difference must not
    // put it first: both count as one line, which is read from the left. "below" lies further left
    // but on a lower line.
    MakeButton("right", {200, 300}, {100, 120});
    MakeButton("left", {-100, 300}, {100, 100});
    Frames(SettlingFrames);
    EXPECT_EQ(Strike({Key::Down, Key::Return}), "left");
}

TEST_F(Pointer, ADropdownChoosesWithinItsOptions)
{
    Ref<Object> box = &Box("box", {}, {300, 80})->GetObject();
    Ref<Object> list = &Box("list", {0, -200}, {300, 300}, box)->GetObject();
    Ref<Button> item = Box("item", {}, {300, 80}, list)->GetObject().Add<Button>();
    // The box stays inactive until list and item are set, so that the dropdown finds both when it
    // becomes active.
    box->SetActive(false);
    Ref<Dropdown> dropdown = box->Add<Dropdown>();
    dropdown->list = list;
    dropdown->item = item;
    box->SetActive(true);
    dropdown->changed.Add([](int value) { Notes().push_back(std::to_string(value)); });
    // Lies at the place of the list and is a later sibling of the box. The open list must still
    // take the tap there, or "behind" would be noted.
    MakeButton("behind", {0, -200}, {300, 300});
    Frames();
    dropdown->SetOptions({{"a"}, {"b"}, {"c"}});
    // Values outside of the options are limited to them: -1 becomes 0, which is already chosen and
    // gives no note, and 9 becomes 2, the last of three.
    dropdown->SetValue(-1);
    dropdown->SetValue(9);
    EXPECT_EQ(TakeNotes(), "2");
    Tap({300, 500});
    Tap({300, 300}); // all items lie at the same place: the last one is chosen again
    EXPECT_FALSE(dropdown->IsOpen());
    Frames(SettlingFrames);
    Tap({300, 500});
    EXPECT_TRUE(dropdown->IsOpen());
    Tap({10, 10});
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(TakeNotes(), "");
    // The chosen 2 no longer exists with a single option, so the value falls to 0 and the change
    // is noted.
    dropdown->SetOptions({{"x"}});
    EXPECT_EQ(TakeNotes(), "0");
}
