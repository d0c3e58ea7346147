#include "game/modes/upwards/DTUGameController.h"

#include "engine/object/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/data/GameConfig.h"
#include "game/play/field/TapAreaController.h"
#include "game/play/judging/Touching.h"
#include "game/play/notes/BoxBase.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(DTUGameController) { BASES(GameController) }

/// Gives the lower tap area, on which the fingers lie, a fixed place in the drawing order.
void DTUGameController::ResetTapAreaRenderLayer()
{
    GameController::ResetTapAreaRenderLayer();
    constexpr int Layer1 = 106, Layer2 = 105;
    const Ref<TapAreaController> controller = tTapArea ? tTapArea->Get<TapAreaController>() : nullptr;
    if (!controller)
        return;
    controller->PrepareSortingOrderLayer();
    controller->ChangeSortingOrderLayer1ByOffset(Layer1 - controller->SortingOrderLayer1());
    controller->ChangeSortingOrderLayer2ByOffset(Layer2 - controller->SortingOrderLayer2());
}

/// Dims the lower tap area, because notes are hit at the upper one.
void DTUGameController::SetTapAreaTransparent()
{
    GameController::SetTapAreaTransparent();
    constexpr float Dim = 0.25f;
    if (const Ref<TapAreaController> controller = tTapArea ? tTapArea->Get<TapAreaController>() : nullptr)
        controller->UpdateTransparent(Dim);
}

bool DTUGameController::IsBoxDownToUp(NoteRef note) { return note->isNoteDownToUp; }

// Notes with a tag can only be hit, not held, even if they are long.

static bool IsHeldKind(const BoxBase& note) { return note.IsLongNote() && note.noteTag.empty(); }

const GameController::NoteList& DTUGameController::FindBoxesAtTouch(const PressedLane& pressed, bool onlyLong,
                                                                    bool forRelease)
{
    GameController::FindBoxesAtTouch(pressed, onlyLong, forRelease);
    if (onlyLong)
        std::erase_if(touching.notesAtTouch, [](const NoteRef& note) { return !IsHeldKind(*note); });
    return touching.notesAtTouch;
}

bool DTUGameController::IsTouchOnBox(const PressedLane& pressed, NoteRef note, bool, bool forRelease)
{
    return GameController::IsTouchOnBox(pressed, note, IsHeldKind(*note), forRelease);
}

/// The tolerance around a note only counts before the note is hit, and not once the end of a long note has arrived.
bool DTUGameController::IsTouchNearBox(const PressedLane& pressed, NoteRef note, bool isLong, bool forRelease)
{
    const float half = GameConfig::DEFAULT_BOX_SIZE / 2;
    const bool isBehindEnd = isLong && note->DistanceBeyondTapArea() > std::max(half, note->sizeY - half);
    return !note->isTouched && !isBehindEnd && GameController::IsTouchNearBox(pressed, note, isLong, forRelease);
}

Routine DTUGameController::GoToHomeRoutine()
{
    co_await SecondsReal(GameConfig::ANIM_TIME);
    ShowAdBefore(true, [] { engine::LoadScene(SCENE_MODE_SELECT()); });
}

} // namespace rvx
