/*
 * Checks how the wide playing field turns fingers into lanes, where it puts its notes and target
 * line, and what a touch reaches first. Start fits a 960 x 540 window and stores the control mode
 * before it loads the game, and the tests then work on the controller that it returns. Some ask
 * that controller directly which lane belongs to a point; others send touches through Tap or
 * Fingers and look at the counts. The screen orientation and the settings are shared state, so
 * whoever changes them puts them back.
 */
#include "engine/physics/BoxCollider2D.h"
#include "engine/ui/Canvas.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/modes/landscape/LandscapeGameController.h"
#include "game/play/field/TapAreaController.h"
#include "game/play/lucky/LuckyItemController.h"
#include "tests/game/play/Fingers.h"
#include "tests/game/play/SongPlay.h"

using namespace engine;
using namespace rvx;
using namespace ::test;

class LandscapeTest : public SongPlay {
protected:
    // A landscape game turns the screen to LandscapeLeft, which would stay so for later tests.
    ~LandscapeTest() override { Screen::SetOrientation(ScreenOrientation::AutoRotation); }

    // The mode must be one that is run by a LandscapeGameController, because the result of the
    // cast is used unchecked. After another call, work with the newly returned game.
    LandscapeGameController& Start(int controlMode, GameMode mode = GameMode::FreePlayLandscape)
    {
        Screen::Fit(960, 540);
        ComingPlay::ins->tapAreaControlMode = controlMode;
        return *SongPlay::Start("click", Difficulty::normal, mode).As<LandscapeGameController>();
    }
    static void Tap(Vec2 place)
    {
        // Each phase gets its own frame, so the game sees the finger down before it sees it
        // lifted.
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            Input::Get().InjectTouch(1, phase, place, Time::RealNow());
            Input::Get().Update(Screen::Height(), 1);
            Frames();
        }
    }
};

TEST_F(LandscapeTest, EachWayOfControlFindsTheLanesInItsOwnWay)
{
    // Marks a place in the table below where a control mode has no expected lane.
    constexpr float Any = 99;
    for (int mode = 1; mode <= 4; ++mode) {
        SCOPED_TRACE(mode);
        LandscapeGameController& game = Start(mode);
        EXPECT_EQ(Screen::Orientation(), ScreenOrientation::LandscapeLeft);
        EXPECT_NEAR(game.mainCamera->size, 5 * 1.3f, 0.01f);
        const float half = game.halfScreenWidth;
        // The camera's size 6.5 is half the height of the view; at 16:9 this gives a half width of
        // about 11.56.
        EXPECT_NEAR(half, 6.5f * 16 / 9, 0.02f);
        for (int lane = 0; lane < 4; ++lane) {
            // Goes from a lane to its press point and back. The point may lie away from the lane,
            // but the lane found from it must be the same, and its x must be that of the notes.
            const Vec3 finger = game.GetPressPoint(lane, false);
            const float x = game.GetPressedLane(finger).x;
            EXPECT_EQ(game.GetLanePress(finger.x, false), lane);
            EXPECT_TRUE(game.IsPressLine(finger.x, finger.y));
            EXPECT_NEAR(x, game.defaulBoxPos[size_t(lane)]->transform.Position().x, 0.001f);
            EXPECT_EQ(game.IsPressLine(finger.x, 1), mode == 3)
                << "fingers in the upper half must count in control mode 3 only";
            const auto& picture = game.tapAreaController->sNotesLayer1[size_t(lane)];
            EXPECT_NEAR(picture->GetTransform().Position().x, x, 0.001f);
        }
        // In mode 3 the whole width counts, as in four quarters: the middle belongs to lane 1, a
        // finger beyond the left edge to lane 0, and 5.88, just right of the border at 5.78, to
        // lane 3. Mode 4 finds nothing at these places.
        const struct {
            float x;
            int lanes[4]; ///< the lane for each control mode
        } places[] = {
            {0, {-1, -1, 1, -1}}, {-half - 1, {-1, -1, 0, -1}}, {half / 2 + 0.1f, {int(Any), int(Any), 3, -1}}};
        for (const auto& place : places)
            if (place.lanes[mode - 1] != int(Any))
                EXPECT_EQ(game.GetLanePress(place.x, false), place.lanes[mode - 1]) << place.x;
        EXPECT_EQ(game.tapAreaControl3->IsActive(), mode == 3);
        EXPECT_EQ(game.tapAreaControl4->IsActive(), mode == 4);
        if (mode == 4) {
            // A finger 0.75 beside the outermost button is outside of it, while 0.5 to either side
            // must still hit, even in the narrow window below.
            EXPECT_EQ(game.GetLanePress(game.GetPressPoint(3, false).x + 0.75f, false), -1);
            EXPECT_LT(game.GetPressedLane({}).x, -99) << "must find no lane without a note nearby";
            Screen::Fit(540, 1280); // where the buttons are closer to each other
            Frames(2);
            for (int lane = 0; lane < 4; ++lane)
                for (float side : {-0.5f, 0.5f})
                    EXPECT_EQ(game.GetLanePress(game.GetPressPoint(lane, false).x + side, false), lane);
        }
    }
}

TEST_F(LandscapeTest, BothFieldsFallSideBySideAndAreHitInTime)
{
    // A note is its time in milliseconds, its lane and its length. The player gets lane 1 at 2 s
    // and lane 2 at 3 s, held for half a second; the last list is the opponent's.
    UseNotes("[2000,1,0],[3000,2,500]", 120, "[2500,0,0]");
    LandscapeGameController& game = Start(1);
    ASSERT_TRUE(Until([&game] { return game.GetSongPosition() > 0.1f; }, 5));
    Fingers fingers(game);
    fingers.Press(1, 2, 0.1f);
    fingers.Press(2, 3, 0.5f);
    while (game.GetSongPosition() < 5) {
        AnyNote(game, [&game](BoxBase& note) {
            // The opponent's notes fall left of the middle, where no lane may be found for a
            // finger. Returning false makes AnyNote go on to the next note.
            EXPECT_EQ(note.boxPosition.x < 0, note.isOpponent);
            EXPECT_LT(game.GetLanePress(note.boxPosition.x, false), note.isOpponent ? 0 : 4);
            return false;
        });
        // Moves the fingers up to the end of the coming frame before that frame runs.
        fingers.MoveUntil(Time::RealNow() + 1 / 60.0);
        Frames();
    }
    // Both notes of the player count, the held one once, and the opponent's note adds nothing.
    EXPECT_EQ(game.perfectCount, 2);
    EXPECT_EQ(game.missCount, 0);
}

TEST_F(LandscapeTest, OnTheWholeScreenNotesGoBeforeTheThingsOfTheStage)
{
    UseNotes("[2000,1,0]");
    LandscapeGameController& game = Start(3);
    const Ref<BoxCollider2D> thing = CreateObject("Thing")->Add<BoxCollider2D>();
    // Large enough to lie under the finger wherever it presses.
    thing->size = {99, 99};
    const Vec3 finger = game.GetPressPoint(1, false);
    ASSERT_TRUE(Until([&game] { return game.GetSongPosition() > 0.5f; }, 5));
    // The note is still about 1.5 s away, so the thing gets the touch. At 1.97 s it is only 0.03 s
    // away, and the lane gets it.
    EXPECT_TRUE(game.IsTouchBlocked({thing}, finger));
    ASSERT_TRUE(Until([&game] { return game.GetSongPosition() > 1.97f; }, 5));
    EXPECT_FALSE(game.IsTouchBlocked({thing}, finger));
}

TEST_F(LandscapeTest, TheLineStandsLowOrAtTheLowerEdgeAndAboveForRisingNotes)
{
    const int before = SettingController::TapAreaPositionSetting;
    auto height = [this](int setting, GameMode mode) {
        SettingController::TapAreaPositionSetting = setting;
        LandscapeGameController& game = Start(1, mode);
        Play(1); // until the line has reached its place
        // Each of the two fields has its own line, and they must stand at the same height.
        EXPECT_FLOAT_EQ(game.tTapArea->transform.Position().y, game.tTapArea2->transform.Position().y);
        return game.tTapArea->transform.Position().y;
    };
    // The view reaches from -6.5 to 6.5. Setting 1 gives -3.51, setting 0 gives -5.2, which is 1.3
    // above the lower edge, and rising notes mirror the first to 3.51.
    EXPECT_NEAR(height(1, GameMode::FreePlayLandscape), -2.7f * 1.3f, 0.01f);
    EXPECT_NEAR(height(0, GameMode::FreePlayLandscape), -6.5f + 1.3f, 0.01f);
    EXPECT_NEAR(height(1, GameMode::FreePlayNoteUpLandscape), 2.7f * 1.3f, 0.01f);
    // Here play is the game started last, the one with rising notes, which must come from below
    // the view.
    EXPECT_LT(play->defaulBoxPos.front()->transform.Position().y, -6.5f);
    const Vec3 target = play->GetPressPoint(0, false);
    EXPECT_FLOAT_EQ(target.y, play->tTapArea->transform.Position().y);
    EXPECT_TRUE(play->IsPressLine(target.x, target.y + 0.5f)) << "a finger on the target must count";
    // This line is reached even after a failed check, because EXPECT doesn't end the test.
    SettingController::TapAreaPositionSetting = before;
}

TEST_F(LandscapeTest, TheLightBelowRisingNotesIsAtTheLowerEdgeOfEachWindow)
{
    Start(1, GameMode::FreePlayNoteUpLandscape);
    const Ref<Object> light = FindObject("Dawn")->Find("Light");
    for (const auto& [width, height] : {std::pair(960, 540), {1024, 768}, {540, 960}}) {
        Screen::Fit(width, height);
        Play(0.1);
        const Rect rect = light->transform.LocalRect();
        // Points are counted from the area of the game, so a window that reaches 100 below that
        // area has its edge at -100.
        const float windowEdge = -Screen::Area().y;
        EXPECT_LE(Canvas::ScreenPoint(*light, {0, rect.y}).y, windowEdge) << width << " x " << height;
        EXPECT_LT(Canvas::ScreenPoint(*light, {0, rect.Top()}).y, windowEdge + float(Screen::Height()) / 2);
    }
}

TEST_F(LandscapeTest, WhoPressesAButtonOverABandMissesNothing)
{
    UseNotes("[3000,0,0]");
    LandscapeGameController& game = Start(3);
    ASSERT_TRUE(Until([&game] { return game.GetSongPosition() > 2; }, 8));
    const Vec2 pause = Canvas::ScreenPoint(*FindObject("Pause"));
    // First taps the open field below the button, far from any note, to show that such a press
    // does count as a miss. The tap on the button itself must then pause without adding another.
    Tap(pause - Vec2{0, 150});
    EXPECT_EQ(game.missCount, 1);
    Tap(pause);
    EXPECT_EQ(game.missCount, 1);
    EXPECT_EQ(game.State(), GameState::PAUSE);
}

TEST_F(LandscapeTest, AStarIsCaughtByWhatPressesItsLane)
{
    for (int mode = 1; mode <= 4; ++mode) {
        LandscapeGameController& game = Start(mode);
        const Ref<LuckyItemController> stars = FindFirst<DuzorAvozItemController>();
        stars->GenerateItem();
        LuckyItem& star = *stars->allLuckyItems.front();
        Frames(2);
        // Puts the star on the line of lane 3 by hand. The tap goes to the lane's press point
        // instead of the star, since the two can be apart in some control modes.
        star.GetTransform().SetPosition({game.defaulBoxPos[3]->transform.Position().x, game.tTapAreaPosition.y, 0});
        Tap(game.mainCamera->WorldToScreen(game.GetPressPoint(3, false)).XY());
        EXPECT_TRUE(star.IsActivating()) << "control mode " << mode;
    }
}
