/*
 * Checks how touches, mouse and keys become the state of one frame. Most tests inject input
 * directly, while the Keyboard fixture pushes SDL events into the queue, so that the translation
 * of keys and text is covered too. Injected input shows after the next Update, which Frame calls
 * before it writes the touches as text. Calling Frame again therefore moves on by a frame, even
 * where its result is ignored.
 */
#include "engine/input/Input.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

/// Runs one frame and returns its touches. "0:Began@10" means that finger 0 went down at x = 10.
std::string Frame(Input& input)
{
    // The phase is used as an index, so the order must be that of TouchPhase.
    constexpr const char* names[] = {"Began", "Moved", "Stationary", "Ended", "Cancelled"};
    input.Update(960, 1);
    std::string text;
    for (const Touch& touch : input.Touches())
        text += (text.empty() ? "" : " ") + std::to_string(touch.finger) + ":" + names[int(touch.phase)] + "@" +
                std::to_string(int(touch.position.x));
    return text;
}

} // namespace

TEST(Input, AFingerDoesOneThingInAFrameAndAllKeepTheirOrder)
{
    Input input;
    input.InjectTouch(7, TouchPhase::Began, {10, 0}, 0.1);
    input.InjectTouch(7, TouchPhase::Moved, {11, 0}, 0.2);
    input.InjectTouch(7, TouchPhase::Ended, {12, 0}, 0.3);
    input.InjectTouch(7, TouchPhase::Began, {20, 0}, 0.4);
    input.InjectTouch(9, TouchPhase::Began, {30, 0}, 0.4);
    // Five touches arrive at once but are spread over three frames. The move to 11 and the end at
    // 12 share the second frame, which shows the end alone. Finger 9 waits behind the second touch
    // of finger 7, although it could have gone down in the first frame.
    EXPECT_EQ(Frame(input), "0:Began@10");
    EXPECT_EQ(Frame(input), "0:Ended@12");
    EXPECT_EQ(Frame(input), "0:Began@20 1:Began@30") << "the number of a lifted finger is used again";
    EXPECT_EQ(input.Find(0)->time, 0.4);
    input.ReleaseAll(1);
    EXPECT_EQ(Frame(input), "0:Cancelled@20 1:Cancelled@30");
    EXPECT_EQ(Frame(input), "");
}

TEST(Input, KnowsWhetherFingersAreUsed)
{
    Input input;
    EXPECT_FALSE(input.UsesFingers());
    input.InjectTouch(7, TouchPhase::Began, {10, 0}, 0);
    EXPECT_TRUE(input.UsesFingers());
    input.InjectTouch(Input::Mouse, TouchPhase::Moved, {10, 0}, 0);
    EXPECT_TRUE(input.UsesFingers()) << "moving the mouse without pressing a button doesn't count";
    input.InjectTouch(Input::Mouse, TouchPhase::Began, {10, 0}, 0);
    EXPECT_FALSE(input.UsesFingers());
    input.InjectTouch(7, TouchPhase::Began, {10, 0}, 0);
    // Gives the key a place on the screen, so pressing it also makes a touch at x = 20.
    input.keyFingers = {{'d', {20, 0}}};
    input.InjectKey('d', true, 0);
    EXPECT_FALSE(input.UsesFingers()) << "a key counts as a key, even if it touches a lane";
}

TEST(Input, KeysGoDownAndUpOnce)
{
    Input input;
    input.InjectKey('d', true);
    input.Update(960, 1);
    EXPECT_TRUE(input.WentDown('d') && input.IsHeld('d'));
    input.Update(960, 1);
    EXPECT_TRUE(!input.WentDown('d') && input.IsHeld('d'));
    input.InjectKey('d', false);
    input.Update(960, 1);
    EXPECT_TRUE(input.WentUp('d') && !input.IsHeld('d'));
    EXPECT_EQ(Input::KeyFromName("D"), 'd');
    EXPECT_EQ(Input::KeyFromName("Left"), Key::Left);
}

namespace {

/// Sends keyboard events as the operating system does.
class Keyboard : public testing::Test {
protected:
    Keyboard()
    {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
        EXPECT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    }
    ~Keyboard() override
    {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    }

    static void Send(SDL_Scancode place, SDL_Keycode letter, bool isDown = true, bool repeats = false)
    {
        SDL_Event event{.key = {.type = isDown ? SDL_KEYDOWN : SDL_KEYUP, .repeat = repeats}};
        event.key.keysym = {.scancode = place, .sym = letter};
        SDL_PushEvent(&event);
    }
    static void Type(const char* text)
    {
        SDL_Event event{.text = {.type = SDL_TEXTINPUT}};
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        SDL_PushEvent(&event);
    }

    Input input;
};

} // namespace

TEST_F(Keyboard, FingersGoByThePlaceOfAKeyAndAllElseByItsLatinLetter)
{
    struct Case {
        SDL_Scancode place;
        SDL_Keycode letter;
        int key, finger;
    };
    // The letter decides which key goes down and the place decides which finger does. On a French
    // keyboard the key at the place of A sends q, so key q goes down with the finger of a.
    // Cyrillic and Greek letters aren't Latin, so there the place gives the key as well.
    for (const Case& c : {Case{SDL_SCANCODE_D, 'd', 'd', 'd'}, Case{SDL_SCANCODE_D, 0x432, 'd', 'd'}, // Russian
                          Case{SDL_SCANCODE_J, 0x3be, 'j', 'j'},                                      // Greek
                          Case{SDL_SCANCODE_A, 'q', 'q', 'a'},                                        // French
                          Case{SDL_SCANCODE_LEFT, SDLK_LEFT, Key::Left, Key::Left}}) {
        input.keyFingers = {{c.finger, {50, 0}}};
        Send(c.place, c.letter);
        EXPECT_EQ(Frame(input), "0:Began@50") << c.letter;
        EXPECT_TRUE(input.WentDown(c.key)) << c.letter;
        Send(c.place, c.letter, false);
        EXPECT_EQ(Frame(input), "0:Ended@50") << c.letter;
        EXPECT_FALSE(input.IsHeld(c.key)) << c.letter;
    }
}

TEST_F(Keyboard, HeldKeysGoOnAndCommandsTypeNothing)
{
    Send(SDL_SCANCODE_LEFT, SDLK_LEFT);
    Frame(input);
    Send(SDL_SCANCODE_LEFT, SDLK_LEFT, true, true);
    Frame(input);
    // A repeat from the keyboard strikes the key again, but the key doesn't go down a second time.
    EXPECT_TRUE(input.WasStruck(Key::Left) && !input.WentDown(Key::Left));
    Frame(input);
    EXPECT_FALSE(input.WasStruck(Key::Left));

    // All five events are handled in a single frame, so whether text counts must depend on Control
    // at its point in the queue, not at the end of the frame. The first letter comes while Control
    // is held and is dropped, the second comes after its release.
    Send(SDL_SCANCODE_LCTRL, SDLK_LCTRL);
    Send(SDL_SCANCODE_V, 0x43c);
    Type("м");
    Send(SDL_SCANCODE_LCTRL, SDLK_LCTRL, false);
    Type("н");
    Frame(input);
    EXPECT_EQ(input.Typed(), "н");
    EXPECT_TRUE(input.WentDown('v'));
}
