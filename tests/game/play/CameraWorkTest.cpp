/*
 * Sets camera zooms, shakes, focus and window sizes on a small stage, lets frames pass, and
 * compares the resulting sizes and positions. Most checks wait slightly longer than the effect
 * lasts, so they see where it ends. Several switch camera effects off and on in between, because
 * what the song sets meanwhile has to apply once they are on again.
 */
#include "game/play/camera/CameraWork.h"

#include "engine/view/Camera.h"
#include "game/data/SettingController.h"
#include "game/play/camera/ParallaxBackground.h"
#include "game/play/field/FieldLayout.h"
#include "game/play/hud/GameUI.h"
#include "game/play/music/MusicController.h"
#include "tests/game/play/NoteField.h"

using namespace engine;
using namespace rvx;
using namespace ::test;

// Starts with a map camera of size 6, from which the sizes expected in the tests follow, and a
// singer on each side of the middle.
class Cameras : public NoteField {
protected:
    Cameras()
    {
        play->mapCamera = CreateObject("MapCamera")->Add<Camera>();
        play->mapCameraBaseSize = play->mapCameraSize = play->mapCamera->size = 6;
        play->mapData->myPlayer = Singer(-2);
        play->mapData->opPlayer = Singer(2);
    }
    Ref<Character> Singer(float x)
    {
        // The singers are children of the background, so they move along when the stage turns to
        // one of them.
        Ref<Character> singer = CreateObject("Singer", play->background)->Add<Character>();
        singer->GetTransform().SetPosition({x, 0, 0});
        return singer;
    }
    void Wait(float seconds)
    {
        // Runs whole frames, so a wait may last up to one step longer than asked, but not
        // noticeably less.
        for (; seconds > 0; seconds -= float(Step))
            Frame();
    }
    float StageX() { return play->background->transform.Position().x; }
};

TEST_F(Cameras, BouncesReturnToTheChosenZoom)
{
    play->cameraWork.SetCameraZoom(2, 0.5f, Ease::Linear);
    Wait(0.6f);
    // A zoom of 2 halves the size of 6.
    EXPECT_FLOAT_EQ(play->mapCamera->size, 3);
    play->cameraWork.AddCameraZoom(0.1f, 0, 0.5f);
    // The bounce takes a tenth off the current 3 at once, before any frame, and then returns to 3
    // rather than to the base size.
    EXPECT_FLOAT_EQ(play->mapCamera->size, 2.7f);
    Wait(0.6f);
    EXPECT_FLOAT_EQ(play->mapCamera->size, 3);

    SettingController::IsCameraEffectEnable = false;
    play->cameraWork.AddCameraZoom(0.1f, 0, 0.5f);
    EXPECT_FLOAT_EQ(play->mapCamera->size, 3);
}

TEST_F(Cameras, WithoutEffectsTheStageHasItsOwnSize)
{
    auto switchTo = [this](bool on) {
        SettingController::IsCameraEffectEnable = on;
        play->cameraWork.ApplySetting();
        Frame();
        return play->mapCamera->size;
    };
    play->cameraWork.SetCameraZoom(2, 0.5f, Ease::Linear);
    // Switching effects off drops the zoom at once, although its half second has not passed.
    EXPECT_FLOAT_EQ(switchTo(false), 6);
    play->cameraWork.SetCameraZoom(1.5f, 0.5f, Ease::Linear);
    Wait(0.6f);
    EXPECT_FLOAT_EQ(play->mapCamera->size, 6);
    // The size is 6 / 1.5.
    EXPECT_FLOAT_EQ(switchTo(true), 4) << "the zoom that the song has set meanwhile must come back";

    const Transform& stage = play->mapData->GetTransform();
    play->fieldLayout.mapBaseScale = 2;
    for (const bool on : {true, false, true}) {
        // The first two rounds set the zoom while effects are on, the third while they are off.
        // With effects the scale is 2 * (1 + 0.5) = 3, without them the base of 2.
        play->fieldLayout.SetMapZoom(0.5f, 0);
        switchTo(on);
        play->fieldLayout.UpdateMapSize(); // as when the settings are closed
        EXPECT_FLOAT_EQ(stage.LocalScale().x, on ? 3 : 2);
    }

    play->fieldLayout.SetMapZoom(1, 0.5f);
    Wait(0.2f);
    SettingController::SetMapZoomSetting(play->songID, 0.5f);
    play->fieldLayout.UpdateMapSize(); // as in a pause during the zoom
    Wait(0.6f);
    // The player's setting changed during the zoom, and the end must respect both: 2 * (1 + 1) *
    // 0.5 = 2.
    EXPECT_FLOAT_EQ(stage.LocalScale().x, 2);

    play->gameUI = CreateObject("Hud")->Add<GameUI>();
    const Ref<Object> hud = play->gameUI->hudContainer = CreateObject("Bars");
    play->cameraWork.SetCameraHudZoom54(1.2f, 0, Ease::Linear);
    switchTo(false);
    play->cameraWork.SetCameraHudZoom54(1, 0, Ease::Linear);
    switchTo(true);
    // The 1.2 from before the switch must not come back, since the song has set 1 in the meantime.
    EXPECT_FLOAT_EQ(hud->transform.LocalScale().x, 1);
}

TEST_F(Cameras, AShakeEndsWhereItBegan)
{
    Transform& stage = play->mapData->GetTransform();
    stage.SetLocalPosition({1, 2, 0});
    play->cameraWork.ScreenShakePosition("0.5, 0.3", "");
    Wait(0.2f);
    // The second shake starts 0.2 seconds after the first, when the stage may be displaced. If it
    // took that place for its origin, the stage would not end at 1, 2. The numbers are given with
    // and without a space, and both forms must be understood.
    play->cameraWork.ScreenShakePosition("0.5,0.3", "1");
    Wait(0.6f);
    EXPECT_EQ(stage.LocalPosition(), (Vec3{1, 2, 0}));
    EXPECT_EQ(play->mainCamera->GetTransform().LocalPosition(), Vec3());
}

TEST_F(Cameras, TheStageTurnsToWhoeverSings)
{
    play->FocusCharacter(play->mapData->opPlayer);
    Wait(1.1f);
    // The stage moves against the singer: to bring the one at 2 to the middle, it goes to -2.
    EXPECT_FLOAT_EQ(StageX(), -2);
    play->CheckFocusCharacterChange(Note(0, 0));
    EXPECT_EQ(play->focusedCharacter, play->mapData->myPlayer);
    Wait(0.6f);
    EXPECT_FLOAT_EQ(StageX(), 2);

    // The focus must not change back and forth with each note
    play->CheckFocusCharacterChange(Note(0, 0, 0, true));
    EXPECT_EQ(play->focusedCharacter, play->mapData->myPlayer);
    Wait(0.6f);
    play->CheckFocusCharacterChange(Note(0, 0, 0, true));
    EXPECT_EQ(play->focusedCharacter, play->mapData->opPlayer);
}

TEST_F(Cameras, LayersFindBackWhenTheStageChangedItsSize)
{
    Ref<Object> stage = CreateObject("Stage", play->background), lamp = CreateObject("Lamp", stage);
    lamp->transform.SetLocalPosition({1, 5, 0});
    lamp->Add<ParallaxBackground>()->parallaxEffectMultiplier = -0.5f;
    Frame();
    for (float size : {0.0f, 0.5f, 2.0f}) {
        stage->transform.SetLocalScale({size, size, 1});
        play->background->transform.SetPosition({2, 0, 0});
        Frame();
        // The stage at 2 puts the lamp at 2 + size, and the layer shifts it by -0.5 * 2 = -1,
        // which leaves 1 + size. At size 0 no local shift can move it, so it stays at the stage's
        // 2.
        EXPECT_FLOAT_EQ(lamp->transform.Position().x, size == 0 ? 2 : 1 + size) << size;
        stage->transform.SetLocalScale({1, 1, 1});
        Frame();
        EXPECT_FLOAT_EQ(lamp->transform.Position().x, 2) << size;
        play->background->transform.SetPosition({});
        Frame();
        // After all the changes of size the lamp must be exactly where it started, or errors would
        // add up over a song.
        EXPECT_EQ(lamp->transform.LocalPosition(), (Vec3{1, 5, 0})) << size;
    }
}

TEST_F(Cameras, LanesStayInAWindowThatGetsNarrower)
{
    play->bottom1Transform = CreateObject("Bottom");
    play->topTransform = CreateObject("Top");
    play->musicController->Init(std::make_shared<Song>(), play);
    play->mainCamera->size = 5;
    play->tapAreaPositionY = Line;
    const float halfLane = 0.7f;
    // The right edge of the view in world units, which is half its width as the camera stands in
    // the middle.
    auto width = [&] { return play->mainCamera->ScreenToWorld({float(Screen::Width()), 0, 0}).x; };
    Screen::Fit(720, 960);
    // Called only once. In the loop the frames alone must adapt the cameras to each window. The
    // last size repeats the first, to check the way back as well.
    play->FitCameras();
    for (int size : {720, 540, 420, 720}) {
        SCOPED_TRACE(size);
        Screen::Fit(size, 960);
        Frame();
        Frame();
        EXPECT_NEAR(width(), 5 * 9 / 16.0f, 0.02f);
        // The outermost lane must fit with its full width, not just its centre.
        EXPECT_GE(width(), LaneX[3] + halfLane - 0.02f);
        // The camera's size may grow to keep the lanes in view, so the tap area is compared as a
        // share of that size: it must stay at the same height on the screen.
        EXPECT_NEAR(play->tTapArea->transform.Position().y / play->mainCamera->size,
                    play->CalculateTapAreaPositionY() / 5, 0.01f);
    }
}
