/*
 * Turns the first touch into a long press and then into a drag or a highlight. OnFrame chooses one
 * step in each frame: Hold counts the time and may start BeginDrag, Drag moves the picture, and
 * Drop passes the place to the icon as tempSlot and clicks its button. LetGo resets the press,
 * either on release without a drag or in a frame after the drop.
 */
#include "game/modes/loops/LoopCharacterIconDragAndDrop.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/Pointer.h"
#include "game/modes/loops/LoopGameActionTrackingController.h"
#include "game/modes/loops/MusicLoopGameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(LoopCharacterIconDragAndDrop)
{
    FIELDS(iconImage)
    RUNTIME(loopCharacterIcon, isDragging)
}

static MusicLoopGameController& Game() { return *MusicLoopGameController::instance; }

static const Touch* Finger()
{
    const std::vector<Touch>& touches = Input::Get().Touches();
    // A touch that has just ended counts as no finger, so that Drop or LetGo runs in that very
    // frame.
    const bool isDown = !touches.empty() && touches.front().phase != TouchPhase::Ended &&
                        touches.front().phase != TouchPhase::Cancelled;
    return isDown ? &touches.front() : nullptr;
}

void LoopCharacterIconDragAndDrop::OnFrame()
{
    if (!MusicLoopGameController::instance || !Game().IsPlaying() ||
        LoopGameActionTrackingController::Instance().isPreviewingRecorded)
        return;
    // After Drop, isLongPressHandled is still true, so the next frame without a finger reaches
    // LetGo, which gives the list its scrolling back.
    if (isDragging)
        Finger() ? Drag() : Drop();
    else if (Finger())
        Hold();
    else if (isLongPressHandled || holdTime > 0)
        LetGo();
}

void LoopCharacterIconDragAndDrop::Drag()
{
    const Vec2 place = Canvas::ToLocal(GetObject(), Finger()->position);
    iconImage->GetTransform().SetLocalPosition({place.x, place.y, 0});
    if (Ref<LoopCharacterSlot> slot = Game().GetLoopCharacterSlotByPosition(iconImage->GetObject()))
        slot->PlayAnimationSelect();
}

void LoopCharacterIconDragAndDrop::Drop()
{
    const Ref<LoopCharacterSlot> slot = Game().GetLoopCharacterSlotByPosition(iconImage->GetObject());
    if (slot && loopCharacterIcon) {
        // OnSelect prefers tempSlot to the selected place, so a normal click puts the singer where
        // it was dropped.
        loopCharacterIcon->tempSlot = slot;
        loopCharacterIcon->InvokeAllOnClickEvent();
    }
    Hide();
}

void LoopCharacterIconDragAndDrop::Hold()
{
    if (isLongPressHandled)
        return;
    holdTime += Time::Delta();
    if (holdTime < longPressDelay)
        return;
    // Set before the search, so that one press looks for an icon only once, even if it finds none.
    // With frames of 0.03 s this happens in the seventh, at 0.21 s.
    isLongPressHandled = true;
    for (const Ref<Graphic>& hit : UiHits(Finger()->position)) {
        const Ref<LoopCharacterIcon> icon = hit->Get<LoopCharacterIcon>();
        if (!icon)
            continue;
        if (!icon->IsSelected()) {
            Start(this, BeginDrag(icon));
            return;
        }
        loopCharacterIcon = icon;
        // The icon ignores taps until LetGo; otherwise a tap could take the highlighted singer off
        // the stage.
        isSlotHighlighted = icon->isLongTouch = true;
        return Game().HighlightCharacterSlot(icon->slot);
    }
}

void LoopCharacterIconDragAndDrop::LetGo()
{
    holdTime = 0;
    isLongPressHandled = false;
    if (Game().listIconScrollRect)
        Game().listIconScrollRect->vertical = true;
    if (loopCharacterIcon) {
        loopCharacterIcon->icon->GetObject().SetActive(true);
        loopCharacterIcon->isLongTouch = false;
        if (isSlotHighlighted)
            Game().UnHighlightAllCharacterSlot();
        loopCharacterIcon = nullptr;
    }
    isSlotHighlighted = false;
}

/// Sets isDragging at once, so that the stage ignores touches. The picture follows the finger from the end of the frame
/// on.
Routine LoopCharacterIconDragAndDrop::BeginDrag(Ref<LoopCharacterIcon> icon)
{
    if (Game().listIconScrollRect)
        Game().listIconScrollRect->vertical = false;
    isDragging = true;
    co_await EndOfFrame();
    loopCharacterIcon = icon;
    iconImage->SetSprite(icon->icon->sprite);
    iconImage->material = icon->icon->material;
    // Placed before it is shown, so that it appears over the icon's own picture, which is hidden
    // in exchange.
    iconImage->GetTransform().SetPosition(icon->icon->GetTransform().Position());
    iconImage->GetObject().SetActive(true);
    icon->icon->GetObject().SetActive(false);
}

void LoopCharacterIconDragAndDrop::Hide()
{
    iconImage->GetObject().SetActive(false);
    if (loopCharacterIcon)
        loopCharacterIcon->icon->GetObject().SetActive(true);
    loopCharacterIcon = nullptr;
    isDragging = false;
}

} // namespace rvx
