// Fits the cameras to the screen, and with them the lines between which notes move.
#include "game/core/ChildFinder.h"
#include "game/data/DebugLog.h"
#include "game/play/GameController.h"
#include "game/play/notes/BoxBase.h"
#include "game/stage/IStageVideo.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

constexpr float DesignAspect = 9 / 16.0f; ///< the lanes keep their width on all screens

// Camera size times aspect ratio stays constant, which keeps the visible width. A designed size of
// 5 becomes 3.75 on a screen of 3:4. A square screen would give 2.81 and is held at 3.5, so there
// more than the designed width is visible.
static float FittedSize(float designSize, float aspect)
{
    return std::clamp(designSize * DesignAspect / aspect, 3.5f, 10.0f);
}

void GameController::FitCameras()
{
    // Also switches on FollowWindow, which returns at once while this is 0.
    fittedAspect = mainCamera->Aspect();
    const float oldSize = mainCamera->size;
    mainCamera->size = mainCameraBaseSize = FittedSize(oldSize, fittedAspect);
    // The stage's camera follows the same rule as the lanes' camera, but without its limits.
    mapCamera->size = mapCameraBaseSize = mapCameraSize = mapCamera->size * DesignAspect / fittedAspect;
    mapBaseScale = mapScale = mapData->GetTransform().LocalScale().x;
    tapAreaPositionY = CalculateTapAreaPositionY();
    OnCameraSizeChanged(oldSize, mainCameraBaseSize);
    ResetPlay();
    SetUpMapLayers();
}

/// The player may change the window during a song.
void GameController::FollowWindow()
{
    const float aspect = mainCamera->Aspect();
    if (fittedAspect == 0 || aspect == fittedAspect)
        return;
    // Between calls, cameraSizeRatio is the fitted size divided by the designed one, so this
    // division gives the designed size back: 3.75 / 0.75 = 5.
    const float designSize = mainCameraBaseSize / cameraSizeRatio, oldSize = mainCameraBaseSize;
    mainCameraBaseSize = FittedSize(designSize, aspect);
    // Multiplied rather than assigned, so that a zoom in effect keeps its proportion to the base
    // size.
    mainCamera->size *= mainCameraBaseSize / oldSize;
    // The exchange yields the previous ratio. Going from 9:16 to 3:4 gives 0.75, and the stage's
    // camera shrinks by that factor.
    const float mapChange = std::exchange(fittedAspect, aspect) / aspect;
    // A running tween would go on writing sizes meant for the previous window.
    KillTweens(mapCamera);
    mapCameraBaseSize *= mapChange;
    mapCamera->size = mapCameraSize *= mapChange;
    OnCameraSizeChanged(oldSize, mainCameraBaseSize);
    // OnCameraSizeChanged has left the ratio of this one step. The next call needs the ratio to
    // the designed size again, so it is restored before the tap area is placed once more.
    cameraSizeRatio = mainCameraBaseSize / designSize;
    UpdateTapAreaPosition(0);
    FocusCharacter(focusedCharacter);
}

void GameController::OnCameraSizeChanged(float oldSize, float newSize)
{
    DebugLog::Log("onSizeChange {} -> {}", oldSize, newSize);
    cameraSizeRatio = newSize / oldSize;
    // Scaling the lines with the camera keeps them at the same relative height in the picture.
    // Their world positions are read only afterwards.
    for (const ObjectRef& line : {bottom1Transform, topTransform})
        line->transform.SetLocalPosition(line->transform.LocalPosition() * cameraSizeRatio);
    topLinePosition = topTransform->transform.Position();
    bottomLinePosition = bottom1Transform->transform.Position();
    UpdateTapAreaPosition(0);
    if (background)
        background->transform.SetLocalScale(background->transform.LocalScale() * cameraSizeRatio);
}

/// The stage belongs to the camera behind the lanes, but for what covers the whole screen.
void GameController::SetUpMapLayers()
{
    UpdateMapSize();
    Objects kept;
    // Lists the object and all its descendants one by one. The lambda receives itself as a
    // parameter, because it can't refer to its own name.
    auto keep = [&kept](auto& keep, ObjectRef object) -> void {
        kept.push_back(object);
        for (size_t i = 0; i < object->ChildCount(); ++i)
            keep(keep, object->Child(i));
    };
    if (mapData->animCustomGameOver)
        keep(keep, &mapData->animCustomGameOver->GetObject());
    if (mapData->introAsset)
        keep(keep, &mapData->introAsset->GetObject());
    for (const Ref<IStageVideo>& video : mapData->GetObject().AllInChildren<IStageVideo>(true))
        if (video->IsOverStage())
            keep(keep, &video.As<Component>()->GetObject());
    ChildFinder::SetLayerRecursively(&mapData->GetObject(), "Map", &kept);
}

void GameController::CalculateDistanceMoving()
{
    distanceMoving = std::abs(defaulBoxPos.front()->transform.LocalPosition().y -
                              GetPerfectArea(isNoteDownToUp)->transform.Position().y);
    // At speed 0 the previous time stays, which avoids a division by zero. Otherwise, 10 units at
    // speed 5 take 2 seconds.
    if (boxSpeed > 0)
        timeMoving = distanceMoving / boxSpeed;
}

void GameController::RefreshTapAreaPosition()
{
    const float height = CalculateTapAreaPositionY();
    if (height == tapAreaPositionY)
        return;
    tapAreaPositionY = height;
    UpdateTapAreaPosition(0);
}

} // namespace rvx
