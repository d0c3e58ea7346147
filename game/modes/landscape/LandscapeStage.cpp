// Cameras, stage and banner in a wide window, and the way to the result screen.
#include "engine/motion/TransformTweens.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/video/VideoPlayer.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/ads/AdsManager.h"
#include "game/core/ChildFinder.h"
#include "game/core/DelayedAction.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/modes/landscape/LandscapeGameController.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/ending/Leaving.h"
#include "game/play/ending/SongEnd.h"
#include "game/play/field/FieldLayout.h"
#include "game/play/stage/OnTapSprite.h"
#include "game/play/talk/Dialog.h"
#include "game/stage/MapData.h"
#include "game/ui/animation/TextAnimation.h"
#include "game/ui/layout/BannerArea.h"
#include "game/ui/layout/FitLeftPointToScreen.h"
#include "game/ui/loading/SceneLoading.h"

#include <algorithm>

namespace rvx {

using namespace engine;

// Cameras

void LandscapeGameController::FitCameras()
{
    fieldLayout.designAspect = 16 / 9.0f;
    // On wider screens, too, the stage's floor is visible between the display and the targets.
    fieldLayout.leastMapHeight = 1;
    fieldLayout.zoomOut = GameConfig::LANDSCAPE_CAMERA_ZOOM_OUT;
    GameController::FitCameras();
}

void LandscapeGameController::OnCameraSizeChanged(float oldSize, float newSize)
{
    const ObjectRef keepsItsSize = std::exchange(background, nullptr);
    GameController::OnCameraSizeChanged(oldSize, newSize);
    background = keepsItsSize;
    halfScreenWidth = mainCamera->size * mainCamera->Aspect();
    FindButtons();
}

Routine LandscapeGameController::PlayIntroZoom() { co_await NextFrame(); }

void LandscapeGameController::FocusCharacter(CharacterRef character)
{
    if (cameraWork.isFocusingObject)
        return;
    const float chosenDuration = std::exchange(cameraFocusDuration, DEFAULT_TIME_CAM_FOCUS_ANIMATION);
    GameController::FocusCharacter(character);
    if (!character || isFocusLocked)
        MoveWorldY(background, 0, cameraFocusDuration);
    focusedCharacter = character;
    cameraFocusDuration = chosenDuration;
}

// The line of the notes, in units of the scene before the cameras were fitted

float LandscapeGameController::CalculateTapAreaPositionY()
{
    if (isNoteDownToUp)
        return -GameConfig::LANDSCAPE_LINE_POS_Y;
    const float size = mainCamera->size, toScene = fieldLayout.designSize / size;
    const Ref<AdsManager> ads = AdsManager::ins;
    if (SettingController::TapAreaPositionSetting == 0) {
        ApplyLandscapeBannerRule();
        return (GameConfig::LANDSCAPE_LINE_POS_Y_OFFSET - size) * toScene;
    }
    if (!IsBannerAllowedInLandscape()) // a banner that is shown in a pause must not move the line
        return GameConfig::LANDSCAPE_LINE_POS_Y;
    SongEnd::ShowBanner();
    if (!ads || !ads->IsBannerDisplayed())
        return GameConfig::LANDSCAPE_LINE_POS_Y;
    const float banner = ads->GetBannerHeight() / Screen::SafeArea().height * size * 2 - size;
    return (banner + GameConfig::LANDSCAPE_LINE_POS_Y_OFFSET) * toScene;
}

void LandscapeGameController::UpdateTapAreaPosition(float duration)
{
    tapArea2PositionY = tapAreaPositionY;
    GameController::UpdateTapAreaPosition(duration);
    PlaceButtonPanel();
}

// The stage

/// Shows the lyrics in front of the lanes, because here the lanes reach down to the ground and darken what is behind
/// them. The lyrics get one long row below the targets, or two rows above the bars, and stay behind the notes.
static void ShowWordsBeforeLanes(Object& line, bool isOverBars)
{
    line.transform.SetSize({1700, isOverBars ? 184.0f : 90.0f}); // the text is in the middle of it
    if (const Ref<Canvas> canvas = Canvas::Of(line))
        ChildFinder::SetLayerRecursively(&canvas->GetObject(), "Default");
}

void LandscapeGameController::SetUpMapLayers()
{
    GameController::SetUpMapLayers();
    const Object& stage = mapData->GetObject();
    for (const Ref<Dialog>& dialog : stage.AllInChildren<Dialog>(true)) {
        const Vec3 place = dialog->GetTransform().Position();
        dialog->GetTransform().SetPosition({place.x, 0, place.z});
        if (dialog->Get<FitLeftPointToScreen>()) // such dialogs are made for the width of an upright screen
            dialog->GetTransform().SetLocalScale(dialog->GetTransform().LocalScale() * 1.5f);
    }
    for (const Ref<VideoPlayer>& video : stage.AllInChildren<VideoPlayer>(true))
        ChildFinder::SetLayerRecursively(&video->GetObject(), "DuzorAvoz");
    KeepThingsAboveTapArea();

    std::vector<Ref<Object>> lines;
    for (const Ref<TextAnimation>& text : stage.AllInChildren<TextAnimation>(true))
        if (text->textUI)
            lines.push_back(&text->textUI->GetObject());
    auto height = [](const Ref<Object>& line) { return line->transform.LocalPosition().y; };
    if (lines.empty())
        return;
    const float lowest = height(*std::ranges::min_element(lines, {}, height));
    for (const Ref<Object>& line : lines) {
        MoveY(line, height(line) - lowest - 100, 0);
        ShowWordsBeforeLanes(*line, isNoteDownToUp);
        // A group positions its lines itself.
        const Ref<Object> place = line->Parent()->Get<LayoutGroup>() ? line->Parent() : line;
        if (std::ranges::find(words, place) == words.end())
            words.push_back(place);
    }
    PlaceWords();
    if (BannerArea::ins)
        BannerArea::ins->onSizeChanged.Add(this, [this] { PlaceWords(); });
}

/// Moves the lyrics up if there is a banner. The banner lifts the targets and the display, and leaves no room between
/// them. So the lyrics go above the targets.
void LandscapeGameController::PlaceWords()
{
    if (!words.front()) // the stage was destroyed
        return;
    constexpr float AboveBars = 26, AboveTargets = 45;
    const float banner = BannerArea::heightDevideWidth > 0 ? BannerArea::HeightOn(*words.front()) : 0;
    const float lift = banner + (isNoteDownToUp ? AboveBars : banner > 0 ? AboveTargets : 0);
    const float way = lift - std::exchange(wordsLift, lift);
    for (const ObjectRef& place : words)
        MoveY(place, place->transform.LocalPosition().y + way, 0);
}

void LandscapeGameController::KeepThingsAboveTapArea()
{
    const float least = tTapArea->transform.Position().y + 0.9f;
    for (const Ref<OnTapSprite>& thing : mapData->GetObject().AllInChildren<OnTapSprite>()) {
        const Ref<BoxCollider2D> box = thing->Get<BoxCollider2D>();
        const Vec3 place = thing->GetTransform().Position();
        const float toLowerEdge = box ? box->offset.y - box->size.y / 2 : 0;
        if (box && place.y + toLowerEdge <= least)
            thing->GetTransform().SetPosition({place.x, least - toLowerEdge, place.z});
    }
}

// The banner

bool LandscapeGameController::IsBannerAllowedInLandscape()
{
    const int mode = ComingPlay::ins->tapAreaControlMode;
    return SettingController::TapAreaPositionSetting != 0 &&
           ((mode == 2 && GameConfig::ENABLE_BANNER_IN_LANDSCAPE_CONTROL_2 > 0) ||
            (mode == 3 && GameConfig::ENABLE_BANNER_IN_LANDSCAPE_CONTROL_3 > 0));
}

void LandscapeGameController::ApplyLandscapeBannerRule()
{
    if (AdsManager::ins)
        AdsManager::ins->hideBannerView(!IsBannerAllowedInLandscape());
}

void LandscapeGameController::OnStartAnimationsFinished()
{
    GameController::OnStartAnimationsFinished();
    ApplyLandscapeBannerRule();
}

void LandscapeGameController::ResumeGame()
{
    GameController::ResumeGame();
    ApplyLandscapeBannerRule();
}

void LandscapeGameController::Revival(bool half)
{
    SongEnd::ShowBanner();
    GameController::Revival(half);
    Start(this, DelayedAction::Run(0.5f, [] { ApplyLandscapeBannerRule(); }));
}

void LandscapeGameController::ShowGameOver()
{
    GameController::ShowGameOver();
    if (AdsManager::ins)
        AdsManager::ins->hideBannerView(true);
}

void LandscapeGameController::OnSceneDestroyed()
{
    GameController::OnSceneDestroyed();
    SongEnd::ShowBanner();
}

// Leaving the play

void LandscapeGameController::GoToResultScreen(PlayResult result)
{
    if (leaving.BeginLeaving())
        Start(this, GoToResultRoutine(result));
}

Routine LandscapeGameController::GoToResultRoutine(PlayResult result)
{
    SceneLoading::Instance()->StartLoading();
    RecordGameResult(result);
    co_await SecondsReal(0.5f);
    engine::LoadScene(SCENE_GAME_RESULT());
}

} // namespace rvx
