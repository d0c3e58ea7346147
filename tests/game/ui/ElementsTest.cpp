/*
 * Checks animations and layouts of screens against exact places, scales and sizes. Elements are
 * set up while inactive and then switched on, which starts their animation. The layout tests
 * change the window with Screen::Fit, run frames so that the canvases can follow, and then read
 * the size of the canvas or of its "SafeArea". The size of the window and the time scale are
 * global and carry over to whatever runs next.
 */
#include "engine/object/Time.h"
#include "engine/ui/Image.h"
#include "game/ui/animation/CheckBoxAnimation.h"
#include "game/ui/animation/ShowAnimation.h"
#include "game/ui/layout/CanvasHelper.h"
#include "game/ui/layout/CanvasScaleMatchModifier.h"
#include "tests/game/ui/UiTest.h"

using namespace engine;
using namespace rvx;
using namespace test;
using Type = ShowAnimation::ShowAnimType;

class ElementsTest : public UiTest {};

TEST_F(ElementsTest, ElementsArriveWheneverTheyAreShown)
{
    // The place and the scale that an element has before it arrives. At rest each one stands at
    // (10, 20) with scale 2.
    struct Case {
        Type type;
        Vec2 hiddenPlace;
        float hiddenScale;
    };
    // Movements start 3000 units away on one axis, for example 20 - 3000 = -2980 from the bottom
    // and 10 + 3000 = 3010 from the right. Zooming changes the scale alone, and shaking starts at
    // the resting place and scale.
    for (Case c : {Case{Type::ZOOM_IN, {10, 20}, 10}, Case{Type::ZOOM_OUT, {10, 20}, 0}, Case{Type::SHAKE, {10, 20}, 2},
                   Case{Type::MOVE_FROM_BOTTOM, {10, -2980}, 2}, Case{Type::MOVE_FROM_TOP, {10, 3020}, 2},
                   Case{Type::MOVE_FROM_LEFT, {-2990, 20}, 2}, Case{Type::MOVE_FROM_RIGHT, {3010, 20}, 2}}) {
        SCOPED_TRACE(int(c.type));
        Ref<Object> panel = CreateObject("Panel");
        // The panel is inactive while it is put together, so the animation doesn't start before
        // its type is set.
        panel->SetActive(false);
        panel->Add<Image>();
        RectShape shape;
        shape.anchoredPosition = {10, 20};
        panel->transform.SetShape(shape);
        panel->transform.SetLocalScale({2, 2, 2});
        panel->Add<ShowAnimation>()->showAnimType = c.type;
        // Compares exactly, because an animation has to end on the designed place and not merely
        // near it.
        auto expect = [&](Vec2 place, float scale) {
            EXPECT_EQ(panel->transform.Shape()->anchoredPosition, place);
            EXPECT_EQ(panel->transform.LocalScale().x, scale);
        };
        Time::SetScale(0); // also during a pause
        // The second round shows that the resting place was not replaced by the hidden one during
        // the first.
        for (int round = 0; round < 2; ++round) {
            panel->SetActive(true);
            expect(c.hiddenPlace, c.hiddenScale);
            Seconds(0.6);
            expect({10, 20}, 2);
            panel->SetActive(false);
            // Hiding puts the element back to its start at once, so it doesn't flash at its
            // resting place when it is shown again.
            expect(c.hiddenPlace, c.hiddenScale);
        }
        Time::SetScale(1);
    }
}

TEST_F(ElementsTest, UnitsFollowTheWidthOnlyOfTallScreens)
{
    struct Case {
        int width, height;
        float match;
    };
    // A match of 0 follows the width and 1 follows the height. The limit is 16:9, or 1.778 high to
    // 1 wide: 1280 / 720 still counts as tall, while 1136 / 640 = 1.775 just misses it.
    for (Case c : {Case{1080, 1920, 0}, Case{720, 1280, 0}, Case{1080, 2340, 0}, Case{1536, 2048, 1},
                   Case{1920, 1080, 1}, Case{640, 1136, 1}}) {
        Screen::Fit(c.width, c.height);
        Ref<Object> screen = CreateObject("Screen");
        screen->Add<Canvas>();
        Ref<CanvasScaler> scaler = screen->Add<CanvasScaler>();
        screen->Add<CanvasScaleMatchModifier>();
        // No frame runs before this check, so the match has to be set as soon as the component is
        // added.
        EXPECT_EQ(scaler->match, c.match) << c.width << " x " << c.height;
        DestroyNow(screen);
    }
}

TEST_F(ElementsTest, ScreensFitAWindowThatOnlyGetsHigher)
{
    // 1500 / 1080 is about 1.39, so the height decides and the canvas is 1920 high.
    Screen::Fit(1080, 1500);
    Instantiate(Resources::Template("ui/Screen"));
    Frames();
    EXPECT_EQ(CanvasHelper::GetCanvasSize().y, 1920);
    // Only the height of the window changes, but the width has to decide from now on. Watching the
    // width alone would miss this.
    Screen::Fit(1080, 2340);
    Frames();
    EXPECT_EQ(CanvasHelper::GetCanvasSize().x, 1080) << "must not be cut at the sides";
}

TEST_F(ElementsTest, AScreenThatWasClosedFitsTheWindowToo)
{
    const Ref<Object> first = Instantiate(Resources::Template("ui/Screen"));
    const Ref<Object> closed = Instantiate(Resources::Template("ui/Screen"));
    Frames();
    // The window changes while this screen is inactive and gets no updates, so it has to catch up
    // when it is shown again.
    closed->SetActive(false);
    Screen::Fit(1920, 1080);
    Frames(2);
    closed->SetActive(true);
    Frames();
    EXPECT_EQ(closed->Find("SafeArea")->transform.Size(), first->Find("SafeArea")->transform.Size());
    EXPECT_EQ(closed->Find("SafeArea")->transform.Size().x, 1920);
}

TEST_F(ElementsTest, ScreensFitAWindowThatIsTurned)
{
    Ref<Object> screen = Instantiate(Resources::Template("ui/Screen"));
    Frames();
    EXPECT_EQ(CanvasHelper::GetCanvasSize(), Vec2(1080, 1920));
    int turns = 0;
    // Counts the calls, since one turn must be reported once and not in each of the following
    // frames.
    CanvasHelper::onOrientationChange.Add(screen, [&] { ++turns; });
    Screen::Fit(1920, 1080);
    Frames(2);
    EXPECT_EQ(turns, 1);
    EXPECT_TRUE(CanvasHelper::isLandscape());
    EXPECT_EQ(CanvasHelper::GetCanvasSize(), Vec2(1920, 1080));
    EXPECT_EQ(screen->Find("SafeArea")->transform.Size(), Vec2(1920, 1070)); // above the strip of banners
    Screen::SetOrientation(ScreenOrientation::Portrait);                     // upright, between bars
    Frames(2);
    EXPECT_LT(Screen::Width(), Screen::Height());
    // The orientation is global, so the window may turn freely again for later tests.
    Screen::SetOrientation(ScreenOrientation::AutoRotation);
    Frames();
}

TEST_F(ElementsTest, ACheckBoxPlaysItsNewState)
{
    const Ref<CheckBoxAnimation> box = CreateObject("Box")->Add<CheckBoxAnimation>();
    SpriteList pictures;
    for (int i = 0; i < 3; ++i)
        pictures.push_back(std::make_shared<Sprite>());
    // Goes through pointers to the two fields, so that both animations of the box are made by the
    // same steps and stored in it.
    for (Ref<ImageAnimate>* state : {&box->enable, &box->disable}) {
        const Ref<Object> object = CreateObject("State");
        // Both states start hidden, so Init has to show the right one.
        object->SetActive(false);
        object->Add<Image>();
        *state = object->Add<ImageAnimate>();
        (*state)->spriteList = pictures;
        (*state)->timeChange = 0.1f;
        (*state)->autoPlay = (*state)->isLoop = false;
    }
    // Tells the pictures apart by their pointers, so empty sprites are enough.
    auto shows = [&](Ref<ImageAnimate> state, size_t picture) {
        return state->Get<Image>()->GetSprite() == pictures[picture];
    };
    // The first state is not played. After three frames, too few for pictures of 0.1 s, the last
    // one is already there.
    box->Init(true);
    Frames(3);
    EXPECT_TRUE(box->enable->GetObject().IsActive() && !box->disable->GetObject().IsActive());
    EXPECT_TRUE(shows(box->enable, 2) && shows(box->disable, 0));
    box->Toggle();
    // The new state starts at its first picture, and the old one is wound back for its next turn.
    EXPECT_TRUE(shows(box->disable, 0) && shows(box->enable, 0));
    Frames(40);
    EXPECT_TRUE(shows(box->disable, 2));
    Time::SetScale(0);
    box->Toggle();
    // During a pause no time passes for the animation, so the box goes straight to the last
    // picture, without even a frame in between.
    EXPECT_TRUE(shows(box->enable, 2) && box->isEnable);
    Time::SetScale(1);
}
