// Fits the cameras to the screen, and with them the lines between which notes move.
#include "game/play/field/FieldLayout.h"

#include "engine/motion/TransformTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/core/ChildFinder.h"
#include "game/data/DebugLog.h"
#include "game/data/SettingController.h"
#include "game/play/GameController.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/field/Movement.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/stage/InWideWindow.h"
#include "game/play/stage/LyricsPlace.h"
#include "game/play/talk/Dialog.h"
#include "game/play/video/VideoParts.h"
#include "game/stage/MapData.h"
#include "game/stage/WorldObjectPositionController.h"

namespace rvx {

using namespace engine;

/// Chosen so that the lanes fill the same part of the screen's width on all screens, within limits.
float FieldLayout::FittedSize(float aspect) const
{
    return std::clamp(designSize * designAspect / play.FieldAspect(aspect), 3.5f, 10.0f) * zoomOut;
}

float FieldLayout::MapHeight(float aspect) const
{
    return std::max(designAspect / play.FieldAspect(aspect), leastMapHeight);
}

/// On narrow screens the stage isn't enlarged together with the lanes, because the outer singers would leave the
/// picture.
float FieldLayout::StageScale(float cameraSize) const { return std::min(cameraSize / designSize, 1.0f); }

/// Stages without an InWideWindow stay as they are.
void FieldLayout::ArrangeForWindowWidth()
{
    if (fittedAspect == 0)
        return;
    constexpr float Enough = 1.6f; // square windows have no room beside the lanes, those of 5:4 have some
    fittedBreadth = Screen::WindowToScreenWidth();
    const bool hasRoom = fittedBreadth >= Enough && play.HasSingersBesideLanes();
    const std::vector<Ref<InWideWindow>> parts = play.mapData->GetObject().AllInChildren<InWideWindow>(true);
    for (const Ref<InWideWindow>& part : parts)
        part->Use(hasRoom);
    isNear = hasRoom && std::ranges::any_of(parts, &InWideWindow::BringsStageNear);

    constexpr float Nearer = 1.3f; // with this factor, the tallest hat is still in the picture
    const float usual = designMapSize * MapHeight(fittedAspect);
    const float size = isNear ? std::max(usual / Nearer, LeastMapSize()) : usual;
    if (std::exchange(play.mapCameraBaseSize, size) != size) // if the size stays the same, a running zoom continues
        play.cameraWork.KeepStageZoom();
}

/// With a smaller size, the outer singers would leave the picture.
float FieldLayout::LeastMapSize() const
{
    // from the middle to the outer singers; also keeps hats below the texts at the top
    constexpr float CastReach = 5.9f;
    const float windowAspect = fittedAspect * fittedBreadth;
    return isNear ? CastReach * StageScale(play.mainCameraBaseSize) / windowAspect : 0;
}

float FieldLayout::ShareBelow(float aboveTargets) const
{
    return (1 + play.tapAreaPositionY / designSize + aboveTargets / play.mainCameraBaseSize) / 2;
}

/// Returns the share of the picture's height that lies below the stage's floor. It leaves room for the tap area, or for
/// the bars if notes rise.
float FieldLayout::ShareBelowDeck() const
{
    constexpr float HalfTarget = 0.6f, AboveBars = 0.2f, Most = 0.33f; // above that, hats would leave the picture
    if (play.isNoteDownToUp)
        return AboveBars;
    return std::min(ShareBelow(HalfTarget), Most);
}

void FieldLayout::KeepFloorAboveTapArea()
{
    constexpr float DeckFront = -0.9f; // below the singers' feet
    if (!isNear && mapCameraLift == 0)
        return;
    Transform& camera = play.mapCamera->GetTransform();
    const Vec3 place = camera.LocalPosition();
    const float own = place.y - mapCameraLift, size = play.mapCamera->size;
    const float front = DeckFront * play.mapData->GetTransform().WorldScale().y;
    mapCameraLift = isNear ? front + (1 - 2 * ShareBelowDeck()) * size - own : 0;
    camera.SetLocalPosition({place.x, own + mapCameraLift, place.z});
}

void GameController::FitCameras()
{
    fieldLayout.fittedAspect = mainCamera->Aspect();
    const float oldSize = fieldLayout.designSize = mainCamera->size;
    mainCamera->size = mainCameraBaseSize = fieldLayout.FittedSize(fieldLayout.fittedAspect);
    fieldLayout.designMapSize = mapCamera->size;
    cameraWork.ForgetZoom();
    fieldLayout.ArrangeForWindowWidth();
    fieldLayout.mapBaseScale = mapData->GetTransform().LocalScale().x;
    fieldLayout.mapScale = 1;
    tapAreaPositionY = CalculateTapAreaPositionY();
    OnCameraSizeChanged(oldSize, mainCameraBaseSize);
    ResetPlay();
    SetUpMapLayers();
}

/// Fits everything anew if the player has changed the window during a song.
void FieldLayout::FollowWindow()
{
    const float aspect = play.mainCamera->Aspect();
    if (fittedAspect == 0 || (aspect == fittedAspect && Screen::WindowToScreenWidth() == fittedBreadth))
        return;
    const float oldSize = play.mainCameraBaseSize;
    play.mainCameraBaseSize = FittedSize(aspect);
    play.mainCamera->size *= play.mainCameraBaseSize / oldSize;
    fittedAspect = aspect;
    ArrangeForWindowWidth();
    play.cameraWork.KeepStageZoom(); // the limit of zooms depends on the width of the window
    play.tapAreaPositionY = play.CalculateTapAreaPositionY();
    play.OnCameraSizeChanged(oldSize, play.mainCameraBaseSize);
    play.cameraSizeRatio = play.mainCameraBaseSize / designSize;
    play.UpdateTapAreaPosition(0);
    MoveNotesWithTapArea();
    play.FocusCharacter(play.focusedCharacter);
    PlaceAtScreenEdges();
}

void FieldLayout::MoveNotesWithTapArea()
{
    FindTapAreas();
    play.movement.CalculateDistanceMoving(); // the tap area has reached its place, even if it was still moving before
    play.movement.UpdateSpawnHorizon();
    play.MoveNoteContainer();
}

/// Stores the positions of the tap areas, with which notes are compared.
void FieldLayout::FindTapAreas()
{
    if (play.tTapArea)
        play.tTapAreaPosition = play.tTapArea->transform.Position();
    if (play.tTapArea2)
        play.tTapArea2Position = play.tTapArea2->transform.Position();
}

void GameController::OnCameraSizeChanged(float oldSize, float newSize)
{
    DebugLog::Log("onSizeChange {} -> {}", oldSize, newSize);
    cameraSizeRatio = newSize / oldSize;
    for (const ObjectRef& line : {bottom1Transform, topTransform})
        line->transform.SetLocalPosition(line->transform.LocalPosition() * cameraSizeRatio);
    topLinePosition = topTransform->transform.Position();
    bottomLinePosition = bottom1Transform->transform.Position();
    UpdateTapAreaPosition(0);
    if (background)
        background->transform.SetLocalScale(background->transform.LocalScale() *
                                            (fieldLayout.StageScale(newSize) / fieldLayout.StageScale(oldSize)));
}

/// Moves the stage to the layer of the camera behind the lanes. Exceptions are objects that cover the whole screen, and
/// texts, because the lanes would darken them.
void GameController::SetUpMapLayers()
{
    fieldLayout.UpdateMapSize();
    Objects kept;
    auto keep = [&kept](auto& keep, ObjectRef object) -> void {
        kept.push_back(object);
        for (size_t i = 0; i < object->ChildCount(); ++i)
            keep(keep, object->Child(i));
    };
    if (mapData->animCustomGameOver)
        keep(keep, &mapData->animCustomGameOver->GetObject());
    if (mapData->introAsset)
        keep(keep, &mapData->introAsset->GetObject());
    for (const Ref<VideoPlayer>& video : mapData->GetObject().AllInChildren<VideoPlayer>(true))
        if (IsOverStage(*video))
            keep(keep, &video->GetObject());
    for (const Ref<Dialog>& dialog : mapData->GetObject().AllInChildren<Dialog>(true))
        keep(keep, &dialog->GetObject());
    for (const Ref<LyricsPlace>& words : mapData->GetObject().AllInChildren<LyricsPlace>(true))
        if (const Ref<Canvas> canvas = Canvas::Of(words->GetObject()))
            keep(keep, &canvas->GetObject());
    ChildFinder::SetLayerRecursively(&mapData->GetObject(), "Map", &kept);
    fieldLayout.PlaceAtScreenEdges();
}

void FieldLayout::PlaceAtScreenEdges()
{
    using Placed = WorldObjectPositionController;
    for (const Ref<Placed>& thing : play.mapData->GetObject().AllInChildren<Placed>(true))
        thing->OnUpdatePosition();
}

void Movement::CalculateDistanceMoving()
{
    play.distanceMoving = std::abs(play.defaulBoxPos.front()->transform.LocalPosition().y -
                                   play.GetPerfectArea(play.isNoteDownToUp)->transform.Position().y);
    if (play.boxSpeed > 0)
        play.timeMoving = play.distanceMoving / play.boxSpeed;
}

void GameController::RefreshTapAreaPosition()
{
    const float height = CalculateTapAreaPositionY();
    if (height == tapAreaPositionY)
        return;
    tapAreaPositionY = height;
    UpdateTapAreaPosition(0);
    if (fieldLayout.fittedAspect > 0)
        fieldLayout.MoveNotesWithTapArea();
}

// The stage's size

float FieldLayout::MapSize() const
{
    constexpr float Unseen = 0.0001f; // not 0, because dialogs on the stage would disappear too
    const float chosen = std::max(SettingController::GetMapZoomSetting(play.songID), Unseen) * mapBaseScale;
    if (!SettingController::IsCameraEffectEnable)
        return chosen;
    return mapScale >= 0 ? chosen * mapScale : chosen / -mapScale;
}

static constexpr std::string_view ZoomUnderWay = "MapZoom";

void FieldLayout::UpdateMapSize()
{
    KillTweens(ZoomUnderWay); // a running zoom would return to the previous size
    const float size = MapSize();
    play.mapData->GetTransform().SetLocalScale({size, size, 1});
}

void FieldLayout::SetMapZoom(float zoom, float duration)
{
    mapScale = zoom + 1;
    if (!SettingController::IsCameraEffectEnable)
        return;
    KillTweens(play.mapData);
    Scale(play.mapData, MapSize(), duration).Id(ZoomUnderWay);
}

} // namespace rvx
