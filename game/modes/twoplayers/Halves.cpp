// Where the two halves of the screen are, and how notes and lines lie in them.
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "engine/view/SpriteRenderer.h"
#include "game/ads/AdsManager.h"
#include "game/data/GameConfig.h"
#include "game/modes/twoplayers/TwoJivlerGameController.h"
#include "game/play/field/FieldLayout.h"
#include "game/play/field/TapAreaController.h"
#include "game/play/notes/BoxBase.h"

#include <algorithm>

namespace rvx {

using namespace engine;

/// From the middle, in the units of the scene before it was fitted. A finger on the lower targets must not meet the
/// banner, and both players' notes have the same way.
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

float TwoJivlerGameController::CalculateTapAreaPositionY() { return -LineDistance(); }

void TwoJivlerGameController::LoadTapAreaPositionConfig()
{
    tapAreaPositionY = -LineDistance();
    tapArea2PositionY = LineDistance();
}

void TwoJivlerGameController::UpdateTapAreaPosition(float duration)
{
    tapArea2PositionY = -tapAreaPositionY;
    GameController::UpdateTapAreaPosition(duration);
}

void TwoJivlerGameController::OnCameraSizeChanged(float oldSize, float newSize)
{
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

/// Both lie at the same places in the drawing order, whatever theme they are of.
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

bool TwoJivlerGameController::IsBoxDownToUp(NoteRef note) { return note->isNoteDownToUp; }

} // namespace rvx
