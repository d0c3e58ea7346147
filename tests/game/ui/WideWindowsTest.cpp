// Tests what a wide window shows to the left and right of an upright screen.
#include "engine/graphics/Texture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/view/Display.h"
#include "engine/view/Quality.h"
#include "engine/view/Screen.h"
#include "engine/view/SpriteRenderer.h"
#include "game/ui/layout/CanvasScaleMatchModifier.h"
#include "game/ui/layout/FitToScreen.h"
#include "game/ui/layout/ScreenHalves.h"
#include "game/ui/layout/ToWindowEdges.h"
#include "tests/engine/object/Probe.h"

#include <functional>
#include <tuple>

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

// Paints the stage red and the shade green, so that the colour of a pixel tells what the window
// shows there. The shade stays disabled until a test places it.
class WideWindows : public WorldTest {
protected:
    // This leaves (300 - 75) / 2 = 112.5 pixels free on each side.
    static constexpr int Width = 300, Height = 100; ///< the screen has 75 pixels in the middle

    WideWindows()
    {
        Screen::SetOrientation(ScreenOrientation::Portrait);
        camera->fillsWindow = true;
        camera->clearColor = {1, 0, 0, 1};
        screen->Add<Canvas>();
        shade = CreateObject("Shade", screen)->Add<Image>();
        shade->color = {0, 1, 0, 1};
        shade->SetEnabled(false);
    }
    // Quality and orientation are global and would carry over into the next test. The scene is
    // changed while the display still exists, as members are destroyed after this body.
    ~WideWindows() override
    {
        Quality::level = QualityLevel::Normal;
        Screen::SetOrientation(ScreenOrientation::AutoRotation);
        World::Get().SwitchScene("Next", [] {});
        Frames();
    }

    // Low and high are shares of the screen, and width is added to the breadth between them. With
    // both at x = 0 and a width of 10, the shade is a strip that starts at the left edge and
    // reaches 10 units to the right.
    void Place(Vec2 low, Vec2 high, float width)
    {
        RectShape shape;
        shape.anchorMin = low;
        shape.anchorMax = high;
        shape.pivot = {0, 0.5f};
        shape.sizeDelta = {width, 0};
        shade->GetTransform().SetShape(shape);
        shade->SetEnabled(true);
    }
    /// Returns what the window shows at five places: at its left edge, left of the screen, in the middle, right of the
    /// screen, and at its right edge. "s" is the stage, "#" the shade and "|" a bar. In a square window, the places go
    /// from bottom to top.
    std::string Seen()
    {
        Frames(2);
        const Bitmap window = display->ReadWindow();
        std::string seen;
        for (const int place : {2, 30, Width / 2, Width - 31, Width - 3}) {
            const Pixel pixel = window.Height() == Width ? window.At(Width / 2, place) : window.At(place, Height / 2);
            // Colours must match exactly, so a blended pixel counts as a bar too.
            seen += pixel == Pixel(255, 0, 0) ? 's' : pixel == Pixel(0, 255, 0) ? '#' : '|';
        }
        return seen;
    }

    // Members are made in the order they are declared, so the display is open before the camera
    // and the objects are created.
    std::unique_ptr<Display> display = std::move(*Display::Open({.width = Width, .height = Height, .offscreen = true}));
    Ref<Camera> camera = CreateObject("Main Camera")->Add<Camera>();
    Ref<Object> screen = CreateObject("Screen");
    Ref<Image> shade;
};

} // namespace

TEST_F(WideWindows, TheStageGoesOnToTheEdgesAndTakesShadesAlong)
{
    // Each case builds on the state that the earlier ones left, so their order matters. The low
    // quality stays set for the shades, and the strip that moves to the window's edge is the one
    // placed just before. At the screen's edge, this strip covers about 112 to 122, where none of
    // the five places lies; at the window's edge it covers 0 to 10 and so the place at 2.
    const struct {
        const char* what;
        std::function<void()> change;
        std::string seen;
    } cases[] = {
        {"the stage", [] {}, "sssss"},
        {"the stage at the lowest quality", [] { Quality::level = QualityLevel::VeryLow; }, "||s||"},
        {"the stage at low quality", [] { Quality::level = QualityLevel::Low; }, "sssss"},
        {"a shade over everything", [&] { Place({0, 0}, {1, 1}, 0); }, "#####"},
        {"a shade over a part", [&] { Place({0.2f, 0}, {0.8f, 1}, 0); }, "ss#ss"},
        {"a shade at the screen's edge", [&] { Place({0, 0}, {0, 1}, 10); }, "sssss"},
        {"a shade at the window's edge", [&] { shade->GetObject().Add<ToWindowEdges>(); }, "#ssss"},
        {"a camera that doesn't fill the window", [&] { camera->fillsWindow = false; }, "||s||"},
    };
    for (const auto& [what, change, seen] : cases) {
        change();
        EXPECT_EQ(Seen(), seen) << what;
    }
    // The last case has switched this off.
    camera->fillsWindow = true;
    display->GetWindow().Resize(200, Height);
    Frames(2);
    EXPECT_EQ(display->ReadWindow().At(2, Height / 2), Pixel(0, 255, 0))
        << "must still be at the edge after the window has changed its shape";
}

TEST_F(WideWindows, ALyingStageGoesOnAboveAndBelow)
{
    Screen::SetOrientation(ScreenOrientation::LandscapeLeft);
    // In the square window, the lying screen leaves room below and above, so the five places are
    // now read from bottom to top.
    display->GetWindow().Resize(Width, Width);
    EXPECT_EQ(Seen(), "sssss");
    Place({0, 0}, {1, 1}, 0);
    EXPECT_EQ(Seen(), "#####") << "a shade over everything must fill the window";
    Place({0, 0.2f}, {1, 0.8f}, 0);
    EXPECT_EQ(Seen(), "ss#ss") << "a shade over a part must stay on the screen";
    // Two hundredths of the height are a few pixels: at the window's lower edge the strip reaches
    // the place at 2, but not the one at 30.
    Place({0, 0}, {1, 0.02f}, 0);
    shade->GetObject().Add<ToWindowEdges>();
    EXPECT_EQ(Seen(), "#ssss") << "must be at the window's edge";
    camera->fillsWindow = false;
    EXPECT_EQ(Seen(), "||s||");
}

TEST_F(WideWindows, WhatLiesOverAPlayIsLargerAsFarAsItFits)
{
    const Ref<FitToScreen> window = CreateObject("Window", screen)->Add<FitToScreen>();
    // The screen is 75 wide, so a width of 70 can grow by 75 / 70 = 1.07 at most.
    window->size = {70, 50};
    Frames(2);
    EXPECT_NEAR(window->GetTransform().LocalScale().x, 75 / 70.0f, 0.001f) << "must not be larger than the screen";
    window->size = {50, 50};
    // The scale follows the window's width relative to the screen's 75 pixels, up to 1.4. At 89 it
    // is 1.19; at 200 it would be 2.67 and is held at 1.4, which makes the window 50 * 1.4 = 70
    // wide and still fits the screen. Going from 200 to 75 and up to 300 checks that it shrinks
    // and grows again.
    const std::pair<int, float> cases[] = {{89, 89 / 75.0f}, {200, 1.4f}, {75, 1}, {300, 1.4f}};
    for (const auto& [width, scale] : cases) {
        display->GetWindow().Resize(width, Height);
        Frames(2);
        EXPECT_NEAR(window->GetTransform().LocalScale().x, scale, 0.001f) << "in a window " << width << " wide";
    }
}

TEST_F(WideWindows, AWindowOverAPlayMayBeAsBroadAsTheWholeWindow)
{
    const Ref<FitToScreen> window = CreateObject("Window", screen)->Add<FitToScreen>();
    window->size = {50, 50};
    window->sizeWide = {400, 50};
    window->isAsWideAsWindow = true;
    // Where there is room beside the screen, the wide size counts: 200 / 400 = 0.5 and 300 / 400 =
    // 0.75. At 75 the scale must be 1 instead of 75 / 400, and the last case checks the way back
    // from wide to narrow.
    const std::pair<int, float> cases[] = {{75, 1}, {200, 0.5f}, {300, 0.75f}, {75, 1}};
    for (const auto& [width, scale] : cases) {
        display->GetWindow().Resize(width, Height);
        Frames(2);
        const Transform& place = window->GetTransform();
        EXPECT_NEAR(place.LocalScale().x, scale, 0.004f) << width;
        EXPECT_NEAR(place.Size().x * place.LocalScale().x, width, 1.1f) << width; // whole pixels on both sides
    }
}

TEST_F(WideWindows, HalvesLieSideBySideWhereTheyReachPastAPlay)
{
    const Ref<Object> room = CreateObject("Room", screen);
    room->transform.MakeRect();
    const Ref<ScreenHalves> halves = room->Add<ScreenHalves>();
    halves->first = CreateObject("First", room);
    halves->second = CreateObject("Second", room);
    halves->firstSize = halves->secondSize = {50, 30};
    halves->largestLying = 1.5f;
    // In the room of 75 x 60, two halves 30 high fill the height exactly at scale 1. In the room
    // of 300 x 100, each half has 150 x 100 and could grow threefold, but the limit of 1.5 holds
    // it back.
    const std::tuple<Vec2, bool, float> cases[] = {{{75, 60}, false, 1}, {{300, 100}, true, 1.5f}};
    for (const auto& [size, isBeside, scale] : cases) {
        room->transform.SetSize(size);
        Frames(2);
        EXPECT_EQ(halves->first->transform.LocalPosition().x < halves->second->transform.LocalPosition().x, isBeside);
        EXPECT_EQ(halves->first->transform.LocalScale().x, scale) << size.x;
    }
}

TEST_F(WideWindows, ALoadingPageIsAsLargeOverAPlayAsOverAMenu)
{
    screen->Add<CanvasScaler>();
    const Ref<CanvasScaleMatchModifier> size = screen->Add<CanvasScaleMatchModifier>();
    size->ReferenceResolution = {1080, 1920};
    size->followsWindow = true;
    // Both orientations must give 100 / 1080 = 0.093. In portrait the screen is just 75 wide, and
    // a scale taken from that width would be 75 / 1080 = 0.069, making the page smaller than over
    // a menu.
    for (const auto orientation : {ScreenOrientation::AutoRotation, ScreenOrientation::Portrait}) {
        Screen::SetOrientation(orientation);
        Frames(2);
        EXPECT_NEAR(screen->Get<Canvas>()->ScaleFactor(), Height / 1080.0f, 0.0001f) << int(orientation);
    }
}
