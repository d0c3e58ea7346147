/*
 * Draws sprites on an offscreen display and reads single pixels back to check order, layers, masks
 * and mirrored sides, and also when a frame is drawn at all. The Scene fixture sets up a display
 * and a main camera. Its tests place coloured squares with Show and ask At for the colour at a
 * world position, which runs a frame first so that changes are visible. The remaining tests check
 * how the game's area fits into windows of many shapes, and how large a new window opens.
 */
#include "engine/view/Display.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/WindowSize.h"
#include "engine/object/World.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "engine/view/SpriteRenderer.h"
#include "tests/Allocations.h"
#include "tests/engine/object/Probe.h"

#include <SDL2/SDL.h>
#include <functional>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Pure colours come back from the screen unchanged, so the tests can compare pixels exactly.
constexpr Pixel Red{255, 0, 0}, Green{0, 255, 0}, Blue{0, 0, 255};

/// A square of two world units.
SpriteRef Square(Pixel color) { return MakeSprite(std::make_shared<Texture>(Bitmap(2, 2, color)), {0.5f, 0.5f}, 1); }

struct Scene : ::test::WorldTest {
    std::unique_ptr<Display> display =
        std::move(*Display::Open({.width = 90, .height = 160, .offscreen = true})); // 9 x 16 world units
    Ref<Camera> main = CreateObject("Main Camera")->Add<Camera>();

    // The size is half the visible height: 8 makes 16 units for 160 pixels, so a unit is 10 pixels
    // and a square from Show covers 20 x 20.
    Scene() { main->size = 8; }
    // The world outlives the test. Switching the scene and running a frame clears away the objects
    // while the display still exists.
    ~Scene() override
    {
        World::Get().SwitchScene("Next", [] {});
        World::Get().RunFrame(1 / 60.0);
    }

    Ref<SpriteRenderer> Show(Pixel color, Vec3 place, int order = 0)
    {
        Ref<SpriteRenderer> shown = CreateObject("Sprite")->Add<SpriteRenderer>();
        shown->sprite = Square(color);
        shown->sortingOrder = order;
        shown->GetTransform().SetLocalPosition(place);
        return shown;
    }
    Pixel At(Vec2 world)
    {
        World::Get().RunFrame(1 / 60.0);
        Vec3 point = main->WorldToScreen(world);
        return display->ReadScreen().At(int(point.x), int(point.y));
    }
};

} // namespace

TEST_F(Scene, NearerAndHigherSpritesCoverOthers)
{
    // Both have the same order, so depth decides, and the smaller z is nearer to the camera.
    // Afterwards a higher order wins over depth.
    Ref<SpriteRenderer> red = Show(Red, {1, 1, 5}), green = Show(Green, {1, 1, 2});
    EXPECT_EQ(At({1, 1}), Green);
    red->sortingOrder = 1;
    EXPECT_EQ(At({1, 1}), Red);
    red->GetObject().SetActive(false);
    EXPECT_EQ(At({1, 1}), Green);
    green->visible = false;
    EXPECT_EQ(At({1, 1}), Pixel(0, 0, 0));
}

TEST_F(Scene, TheSidesOfMirroredPicturesGoOn)
{
    constexpr int Side = 10;
    Bitmap picture(4 * Side, 2 * Side, Blue); // the middle part must appear only once
    for (int y = 0; y < 2 * Side; ++y)
        for (int x = 0; x < Side; ++x) {
            picture.At(x, y) = Red;
            picture.At(3 * Side + x, y) = Green;
        }
    Ref<SpriteRenderer> scenery = Show(Blue, {0, 0});
    // At 10 pixels a unit the picture is 4 units wide: red from -2 to -1, blue from -1 to 1, green
    // from 1 to 2.
    scenery->sprite = MakeSprite(std::make_shared<Texture>(picture), {0.5f, 0.5f}, Side);
    EXPECT_EQ(At({3, 0}), Pixel(0, 0, 0));
    scenery->mirrored = true;
    // Plain mirrored repetition would show blue again from 3 units on. Red and green must reach
    // the screen's edge at 4.5 instead.
    for (float x : {2.5f, 3.5f, 4.4f}) {
        EXPECT_EQ(At({-x, 0}), Red) << x;
        EXPECT_EQ(At({x, 0}), Green) << x;
    }
    EXPECT_EQ(At({0.5f, 0}), Blue);
}

TEST_F(Scene, CamerasShowTheirLayersByDepth)
{
    Ref<Camera> stage = CreateObject("MapCamera")->Add<Camera>();
    stage->layers = {"Map"};
    // The lower depth is drawn first. The main camera then draws over it, and must not clear, or
    // the map would be lost.
    stage->depth = -1;
    stage->size = 4; // shows everything twice as large
    main->clearMode = ClearMode::Nothing;
    // If the main camera showed this layer too, order 100 would put blue above red. At twice the
    // scale the blue square reaches 2 units from the middle, so it is visible at 1.5 and gone at
    // 2.5.
    Show(Blue, {0, 0}, 100)->GetObject().layer = "Map";
    Show(Red, {0, 0});
    EXPECT_EQ(At({0.5f, 0}), Red);
    EXPECT_EQ(At({1.5f, 0}), Blue);
    EXPECT_EQ(At({2.5f, 0}), Pixel(0, 0, 0));
}

TEST_F(Scene, MasksDivideIt)
{
    Ref<SpriteMask> mask = CreateObject("Mask")->Add<SpriteMask>();
    mask->sprite = Square(Red);
    // The mask covers heights 0 to 2 and both squares cover -1 to 1. So the upper half shows the
    // green one and the lower half the blue one.
    mask->GetTransform().SetLocalPosition({0, 1});
    Show(Green, {0, 0})->maskMode = MaskMode::Inside;
    Show(Blue, {0, 0}, -1)->maskMode = MaskMode::Outside;
    EXPECT_EQ(At({0.5f, 0.5f}), Green);
    EXPECT_EQ(At({0.5f, -0.5f}), Blue);
}

TEST_F(Scene, ScreenPointsLeadBackToTheWorld)
{
    main->GetTransform().SetLocalPosition({3, -2, -10});
    main->GetTransform().SetLocalRotation({0, 0, 30});
    Vec3 there = main->WorldToScreen({1, 2, 0}), back = main->ScreenToWorld(there);
    // The z of a screen point is its distance from the camera along the view, here from -10 to 0.
    // ScreenToWorld needs it to find the same point again.
    EXPECT_FLOAT_EQ(there.z, 10);
    EXPECT_NEAR(back.x, 1, 1e-4);
    EXPECT_NEAR(back.y, 2, 1e-4);
    EXPECT_NEAR(back.z, 0, 1e-4);
}

TEST_F(Scene, DrawnFramesAllocateNothing)
{
    for (int i = 0; i < 50; ++i)
        Show(i % 2 ? Red : Green, {float(i % 7), float(i % 5)}, i % 3);
    const auto drawFrames = [this](int count) {
        for (int i = 0; i < count; ++i) {
            main->size += 0.01f; // otherwise the picture wouldn't be drawn again
            World::Get().RunFrame(1 / 60.0);
            // Without this check, frames that skip drawing would pass the test without proving
            // anything.
            EXPECT_TRUE(display->HasDrawn());
        }
    };
    // The first frames may allocate while buffers grow to the size they need. Counting starts
    // after them.
    drawFrames(5);
    const size_t before = AllocationCount();
    drawFrames(20);
    EXPECT_EQ(AllocationCount(), before);
}

// A frame is drawn only if something visible has changed. Each case changes one thing, after it
// was shown that an unchanged scene isn't drawn. The changes add up from case to case, so their
// order matters for the last check.
TEST_F(Scene, IsDrawnAgainWhenAnythingHasChanged)
{
    const auto photo = std::make_shared<Texture>(Bitmap(2, 2, Red));
    const auto film = Texture::Moving(2, 2);
    const auto mirror = Texture::Drawn(8, 8);
    const auto tint = std::make_shared<Material>(Shader::Find("Silhouette"));
    const auto show = [this](const std::shared_ptr<Texture>& texture, Vec3 place) {
        Ref<SpriteRenderer> shown = Show(Red, place);
        shown->sprite = MakeSprite(texture, {0.5f, 0.5f}, 1);
        return shown;
    };
    const Ref<SpriteRenderer> red = show(photo, {0, 0}), green = Show(Green, {0, 0}, 1);
    show(film, {3, 0});
    show(mirror, {-3, 6});
    red->material = tint;
    const Ref<Camera> aside = CreateObject("Aside")->Add<Camera>();
    // This camera fills the mirror's texture. It is disabled, so that the texture changes just
    // when a case calls Render.
    aside->target = mirror;
    aside->SetEnabled(false);

    const struct {
        const char* what;
        std::function<void()> change;
    } cases[] = {
        {"place", [&] { red->GetTransform().SetLocalPosition({0, 1}); }},
        {"order", [&] { green->sortingOrder = -1; }},
        {"colour", [&] { green->color = {1, 1, 1, 0.5f}; }},
        {"background", [&] { main->clearColor = {0, 0, 1, 1}; }},
        {"pixels", [&] { photo->Change().At(0, 0) = Blue; }},
        {"frame of a film", [&, frame = std::vector<uint32_t>(4, ~0u)]() mutable { film->ShowNext(frame); }},
        {"value of a material", [&] { tint->SetColor("_Color", {0, 1, 1, 1}); }},
        {"texture that a camera fills by itself", [&] { aside->Render(); }},
        {"window uncovered",
         [&] {
             SDL_Event event{};
             event.type = SDL_WINDOWEVENT;
             event.window.event = SDL_WINDOWEVENT_EXPOSED;
             SDL_PushEvent(&event);
         }},
        {"size of the window", [&] { display->GetWindow().Resize(100, 160); }},
    };
    const auto isDrawn = [this] {
        World::Get().RunFrame(1 / 60.0);
        return display->HasDrawn();
    };
    for (const auto& [what, change] : cases) {
        // A few frames let the change of the case before settle, so that the next drawing can be
        // blamed on this case alone.
        for (int i = 0; i < 5; ++i)
            (void)isDrawn();
        EXPECT_FALSE(isDrawn()) << "before: " << what;
        change();
        EXPECT_TRUE(isDrawn()) << what;
    }
    for (int i = 0; i < 5; ++i)
        (void)isDrawn();
    EXPECT_EQ(At({3, 0}), Pixel(255, 255, 255)) << "the screen must be readable while nothing new is drawn";
}

TEST_F(Scene, BarsFillWindowsOfOddShape)
{
    using enum ScreenOrientation;
    struct Case {
        ScreenOrientation orientation;
        int width, height;
        // With free rotation the area is at most 21.5 : 9 long: a width of 360 allows a height of
        // 860, and (1400 - 860) / 2 leaves bars of 270. A fixed orientation needs at least 4 : 3,
        // so an upright game in a window of 1000 x 1000 is 750 wide, with bars of 125.
        Rect area;
    } cases[] = {{AutoRotation, 540, 960, {0, 0, 540, 960}},     {AutoRotation, 1000, 1000, {0, 0, 1000, 1000}},
                 {AutoRotation, 360, 1400, {0, 270, 360, 860}},  {AutoRotation, 1920, 1080, {0, 0, 1920, 1080}},
                 {AutoRotation, 3000, 900, {425, 0, 2150, 900}}, {Portrait, 1000, 1000, {125, 0, 750, 1000}},
                 {Portrait, 1920, 1000, {585, 0, 750, 1000}},    {LandscapeLeft, 1000, 1000, {0, 125, 1000, 750}}};
    for (const Case& c : cases) {
        Screen::SetOrientation(c.orientation);
        World::Get().RunFrame(1 / 60.0);
        Screen::Fit(c.width, c.height);
        EXPECT_EQ(Screen::Area(), c.area) << int(c.orientation) << ": " << c.width;
    }
    // The orientation is shared by the whole program, so later tests must not inherit the last
    // case.
    Screen::SetOrientation(AutoRotation);
}

TEST_F(Scene, NoGameChangesTheWindow)
{
    using enum ScreenOrientation;
    for (const ScreenOrientation orientation : {Portrait, LandscapeLeft, AutoRotation}) {
        Screen::SetOrientation(orientation);
        World::Get().RunFrame(1 / 60.0);
        EXPECT_EQ(Screen::WindowSize(), Vec2(90, 160)) << int(orientation);
        // The window stays upright. A landscape game gets a smaller area inside it that is wider
        // than high.
        EXPECT_EQ(Screen::Width() > Screen::Height(), orientation == LandscapeLeft);
    }
}

TEST_F(Scene, TheMachineMayFallAsleepWhenThePlayerHasLeftTheWindow)
{
    auto mayFallAsleepAfter = [&](Uint8 what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what;
        SDL_PushEvent(&event);
        // The window takes the pushed event from SDL's queue here, without a whole frame.
        display->GetWindow().Update();
        return SDL_IsScreenSaverEnabled() == SDL_TRUE;
    };
    EXPECT_TRUE(mayFallAsleepAfter(SDL_WINDOWEVENT_FOCUS_LOST));
    EXPECT_FALSE(mayFallAsleepAfter(SDL_WINDOWEVENT_FOCUS_GAINED))
        << "the screen saver must stay off, because songs and films may need no input for minutes";
}

TEST(Window, OpensWideAndFitsItsScreen)
{
    struct Case {
        const char* screen;
        // An unknown room gives the preferred size. Too small a room shrinks it in proportion and
        // drops fractions: 690 * 1707 / 960 gives 1226. In a large room the window takes 85% of
        // the height, 1802 of 2120, and in an upright one it is turned: 1190 high and 669 wide.
        Vec2 room, size;
    } cases[] = {{"unknown", {0, 0}, {1707, 960}},
                 {"1920x1080 with a panel", {1920, 1000}, {1707, 960}},
                 {"1366x768 with a panel", {1366, 690}, {1226, 690}},
                 {"1280x1024", {1280, 944}, {1280, 719}},
                 {"3840x2160", {3840, 2120}, {3204, 1802}},
                 {"a telephone's", {720, 1400}, {669, 1190}}};
    for (const Case& c : cases)
        EXPECT_EQ(FirstSize(c.room, {1707, 960}), c.size) << c.screen;
}
