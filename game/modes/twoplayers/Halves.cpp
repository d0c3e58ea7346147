// The positions of both halves of the screen, and of the notes and lines in them.
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "engine/view/SpriteRenderer.h"
#include "game/ads/AdsManager.h"
#include "game/data/GameConfig.h"
#include "game/modes/twoplayers/TwoJivlerGameController.h"
#include "game/play/field/FieldLayout.h"
#include "game/play/field/TapAreaController.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/notes/NotesInPlay.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;

bool TwoJivlerGameController::AreSideBySide() const { return fieldLayout.fittedAspect > 1; }

float TwoJivlerGameController::FieldAspect(float screenAspect)
{
    return screenAspect > 1 ? screenAspect / 2 : screenAspect;
}

/// Returns the distance of the targets from the middle while the players sit face to face, in units of the scene before
/// the cameras were fitted. The banner must not cover the lower targets, and the notes of both players must have the
/// same way.
float TwoJivlerGameController::LineDistance() const
{
    if (GameConfig::ENABLE_BANNER_IN_TWO_JIVLER < 1)
        return GameConfig::TWO_JIVLER_LINE_POS_Y;
    const float usual = GameConfig::TWO_JIVLER_HAS_BANNER_LINE_POS_Y;
    const Ref<AdsManager> ads = AdsManager::ins;
    if (!ads || !ads->IsBannerDisplayed() || mainCameraBaseSize <= 0)
        return usual;
    const float target = GameConfig::DEFAULT_BOX_SIZE / 2 / mainCameraBaseSize;
    const float banner = 2 * ads->GetBannerHeight() / Screen::SafeArea().height;
    return std::min(usual, (1 - banner - target) * fieldLayout.designSize);
}

float TwoJivlerGameController::CalculateTapAreaPositionY()
{
    return AreSideBySide() ? GameController::CalculateTapAreaPositionY() : -LineDistance();
}

void TwoJivlerGameController::LoadTapAreaPositionConfig()
{
    tapAreaPositionY = CalculateTapAreaPositionY();
    tapArea2PositionY = AreSideBySide() ? tapAreaPositionY : -tapAreaPositionY;
}

void TwoJivlerGameController::UpdateTapAreaPosition(float duration)
{
    tapArea2PositionY = AreSideBySide() ? tapAreaPositionY : -tapAreaPositionY;
    for (const bool isUpper : {false, true})
        if (const ObjectRef area = GetPerfectArea(isUpper)) {
            const Vec3 place = area->transform.Position();
            area->transform.SetPosition({isUpper ? apart : -apart, place.y, place.z});
        }
    GameController::UpdateTapAreaPosition(duration);
}

/// Moves the lanes and notes of both halves sideways. Each note is moved itself, because the containers of the notes
/// only move up and down.
void TwoJivlerGameController::MoveApart(float distance)
{
    const float way = distance - std::exchange(apart, distance);
    auto move = [way](Object& object, bool isUpper) {
        const Vec3 place = object.transform.LocalPosition();
        object.transform.SetLocalPosition({place.x + (isUpper ? way : -way), place.y, place.z});
    };
    for (const bool isUpper : {false, true}) {
        for (const ObjectRef& lane : GetDefaultBoxPos(isUpper, isUpper))
            move(*lane, isUpper);
        move(*(isUpper ? lanes2 : lanes), isUpper);
    }
    AnyNote(*this, [&move](BoxBase& note) {
        move(note.GetObject(), note.isForUpper);
        return false;
    });
}

/// Rearranges both halves when the window has changed its shape, so that the players now sit side by side or face to
/// face.
void TwoJivlerGameController::ArrangeHalves()
{
    // Factor for the camera's size, because an upright half shows more of the stage's height.
    constexpr float StageOfHalf = 1.6f;
    constexpr float MiddleOfStage = 0.7f, OfHalf = 0.35f;
    const bool areBeside = wereSideBySide = AreSideBySide();
    for (const ObjectRef& part : onlyOpposite)
        part->SetActive(!areBeside);
    for (const ObjectRef& part : onlyBeside)
        part->SetActive(areBeside);
    std::swap(healthBar, otherBar);
    std::swap(gameUI->buttonPause, otherPause);
    if (matchResult)
        ShowMatch();

    for (const ObjectRef& lane : defaulBoxPos2) {
        const Vec3 place = lane->transform.LocalPosition();
        lane->transform.SetLocalPosition({place.x, -place.y, place.z});
    }
    AnyNote(*this, [](BoxBase& note) {
        if (note.isForUpper)
            note.TurnRound();
        return false;
    });
    RelayoutNotes();

    mapCamera->viewport = areBeside ? Rect{0, 0, 0.5f, 1} : Rect{0, 0, 1, 0.5f};
    mapCamera2->viewport = areBeside ? Rect{0.5f, 0, 0.5f, 1} : Rect{0, 0.5f, 1, 0.5f};
    mapCamera2->GetTransform().SetRotation({0, 0, areBeside ? 0.0f : 180.0f});
    for (const Ref<Camera>& camera : {mapCamera, mapCamera2})
        camera->GetTransform().SetPosition({0, areBeside ? OfHalf : MiddleOfStage, 0});
    for (float* size : {&mapCameraBaseSize, &mapCameraSize, &mapCamera->size})
        *size *= areBeside ? StageOfHalf : 1 / StageOfHalf;
}

void TwoJivlerGameController::FitCameras()
{
    fieldLayout.leastMapHeight = 0.6f; // keeps heads visible on very wide screens
    GameController::FitCameras();
}

void TwoJivlerGameController::OnCameraSizeChanged(float oldSize, float newSize)
{
    if (AreSideBySide() != wereSideBySide)
        ArrangeHalves();
    MoveApart(AreSideBySide() ? newSize * fieldLayout.fittedAspect / 2 : 0);
    GameController::OnCameraSizeChanged(oldSize, newSize);
    const float ratio = newSize / oldSize;
    Transform& exit = bottom2Transform->transform;
    exit.SetLocalPosition(exit.LocalPosition() * ratio);
    bottom2Position = exit.Position();
    Transform& mask = spriteMask->GetTransform();
    mask.SetLocalScale(mask.LocalScale() * ratio);
    mask.SetLocalPosition(mask.LocalPosition() * ratio);
}

void TwoJivlerGameController::OnLateFrame()
{
    GameController::OnLateFrame();
    mapCamera2->size = mapCamera->size;
    mapCamera2->effect = mapCamera->effect;
}

/// Gives both tap areas the same place in the drawing order, whatever their themes are.
void TwoJivlerGameController::ResetTapAreaRenderLayer()
{
    constexpr int Layer1 = 99, Layer2 = 98;
    GameController::ResetTapAreaRenderLayer();
    for (const ObjectRef& area : {tTapArea, tTapArea2})
        if (const Ref<TapAreaController> targets = area ? area->Get<TapAreaController>() : nullptr) {
            targets->PrepareSortingOrderLayer();
            targets->ChangeSortingOrderLayer1ByOffset(Layer1 - targets->SortingOrderLayer1());
            targets->ChangeSortingOrderLayer2ByOffset(Layer2 - targets->SortingOrderLayer2());
        }
}

Vec3 TwoJivlerGameController::GetBoxesContainerPosition(bool isUpper)
{
    return isUpper ? boxsContainer2Position : boxesContainerPosition;
}

void TwoJivlerGameController::MoveNoteContainer()
{
    GameController::MoveNoteContainer();
    boxsContainer2Position = boxsContainer2->transform.Position();
}

void TwoJivlerGameController::ResetNoteState(bool destroy)
{
    GameController::ResetNoteState(destroy);
    boxsContainer2->transform.SetLocalPosition({});
}

bool TwoJivlerGameController::isTriggerExitBottom1(NoteRef note)
{
    return note->isNoteDownToUp ? bottom2Position.y <= note->boxPosition.y - note->sizeY
                                : bottomLinePosition.y >= note->boxPosition.y + note->sizeY;
}

bool TwoJivlerGameController::IsBoxDownToUp(NoteRef note) { return note->isForUpper; }

} // namespace rvx
