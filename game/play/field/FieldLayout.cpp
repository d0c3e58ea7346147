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
#include "game/play/talk/Dialog.h"
#include "game/play/video/VideoParts.h"
#include "game/stage/MapData.h"
#include "game/stage/WorldObjectPositionController.h"

namespace rvx {

using namespace engine;

/// The lanes keep their width on all screens.
float FieldLayout::FittedSize(float aspect) const
{
    return std::clamp(designSize * designAspect / play.FieldAspect(aspect), 3.5f, 10.0f) * zoomOut;
}

float FieldLayout::MapHeight(float aspect) const
{
    return std::max(designAspect / play.FieldAspect(aspect), leastMapHeight);
}

/// On a narrow screen the stage doesn't grow with the lanes: the outer singers would stand beside it.
float FieldLayout::StageScale(float cameraSize) const { return std::min(cameraSize / designSize, 1.0f); }

/// A stage that doesn't say how it uses the room stays as it is.
void FieldLayout::UseRoom()
{
    if (fittedAspect == 0)
        return;
    constexpr float Enough = 1.6f; // square windows have no room beside the lanes, those of 5:4 have some
    fittedBreadth = Screen::Breadth();
    const bool hasRoom = fittedBreadth >= Enough && play.HasSingersBesideLanes();
    const std::vector<Ref<InWideWindow>> parts = play.mapData->GetObject().AllInChildren<InWideWindow>(true);
    for (const Ref<InWideWindow>& part : parts)
        part->Use(hasRoom && !(part->isOfWords && play.isNoteDownToUp));
    isNear = hasRoom && std::ranges::any_of(parts, &InWideWindow::BringsStageNear);

    constexpr float Nearer = 1.3f; // the tallest hat is still in the picture
    const float usual = designMapSize * MapHeight(fittedAspect);
    const float size = isNear ? std::max(usual / Nearer, LeastMapSize()) : usual;
    if (std::exchange(play.mapCameraBaseSize, size) != size) // else a zoom under way goes on
        play.cameraWork.KeepStageZoom();
}

/// Nearer, the outer singers would leave the picture.
float FieldLayout::LeastMapSize() const
{
    constexpr float CastReach = 5.9f; // from the middle. No hat is behind the figures above then, either
    const float windowAspect = fittedAspect * fittedBreadth;
    return isNear ? CastReach * StageScale(play.mainCameraBaseSize) / windowAspect : 0;
}

/// Of the picture's height: as far as the targets reach, or the bars where notes rise.
float FieldLayout::ShareBelowDeck() const
{
    constexpr float HalfTarget = 0.6f, AboveBars = 0.2f, Most = 0.33f; // above that, hats would leave the picture
    if (play.isNoteDownToUp)
        return AboveBars;
    const float targets = play.tapAreaPositionY / designSize + HalfTarget / play.mainCameraBaseSize;
    return std::min((1 + targets) / 2, Most);
}

void FieldLayout::HoldDeck()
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
    fieldLayout.UseRoom();
    fieldLayout.mapBaseScale = mapData->GetTransform().LocalScale().x;
    fieldLayout.mapScale = 1;
    tapAreaPositionY = CalculateTapAreaPositionY();
    OnCameraSizeChanged(oldSize, mainCameraBaseSize);
    ResetPlay();
    SetUpMapLayers();
}

/// The player may change the window during a song.
void FieldLayout::FollowWindow()
{
    const float aspect = play.mainCamera->Aspect();
    if (fittedAspect == 0 || (aspect == fittedAspect && Screen::Breadth() == fittedBreadth))
        return;
    const float oldSize = play.mainCameraBaseSize;
    play.mainCameraBaseSize = FittedSize(aspect);
    play.mainCamera->size *= play.mainCameraBaseSize / oldSize;
    fittedAspect = aspect;
    UseRoom();
    play.cameraWork.KeepStageZoom(); // a zoom may go further in a broader window
    play.tapAreaPositionY = play.CalculateTapAreaPositionY();
    play.OnCameraSizeChanged(oldSize, play.mainCameraBaseSize);
    play.cameraSizeRatio = play.mainCameraBaseSize / designSize;
    play.UpdateTapAreaPosition(0);
    TakeNotesAlong();
    play.FocusCharacter(play.focusedCharacter);
    PlaceAtScreenEdges();
}

void FieldLayout::TakeNotesAlong()
{
    FindTapAreas();
    play.movement.CalculateDistanceMoving(); // targets that were still rising have arrived
    play.movement.UpdateSpawnHorizon();
    play.MoveNoteContainer();
}

/// What notes are measured against.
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

/// The stage belongs to the camera behind the lanes, but for what covers the whole screen, and for words, which the
/// lanes would darken.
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
    for (const Ref<InWideWindow>& part : mapData->GetObject().AllInChildren<InWideWindow>(true))
        if (const Ref<Canvas> canvas = part->isOfWords ? Canvas::Of(part->GetObject()) : Ref<Canvas>())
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
        fieldLayout.TakeNotesAlong();
}

// The stage's size

float FieldLayout::MapSize() const
{
    constexpr float Unseen = 0.0001f; // a stage without any size would take it from its talks, too
    const float chosen = std::max(SettingController::GetMapZoomSetting(play.songID), Unseen) * mapBaseScale;
    if (!SettingController::IsCameraEffectEnable)
        return chosen;
    return mapScale >= 0 ? chosen * mapScale : chosen / -mapScale;
}

static constexpr std::string_view ZoomUnderWay = "MapZoom";

void FieldLayout::UpdateMapSize()
{
    KillTweens(ZoomUnderWay); // it leads to the size before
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
