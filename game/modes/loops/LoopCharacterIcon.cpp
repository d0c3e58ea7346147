/*
 * Puts a singer on a place of the stage and takes it off again, keeping icon and place linked in
 * both directions. OnClick chooses between download, placing and removal, and leaves the work to
 * OnSelect and OnUnSelect. The target is tempSlot if one is set, otherwise the selected place.
 * Swapping a singer on the stage for its light or dark version goes through PlaceTwin, which
 * doesn't fire onSelectEvent.
 */
#include "game/modes/loops/LoopCharacterIcon.h"

#include "engine/input/Haptics.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/data/DebugLog.h"
#include "game/modes/loops/LoopGameActionTrackingController.h"
#include "game/modes/loops/MusicLoopGameController.h"

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(LoopCharacterIconState, UnSelected, Selected)

DESCRIBE(LoopCharacterIcon)
{
    BASES(DownloadAsset)
    FIELDS(state, character, icon, onIconClickEvent, onSelectEvent, onUnSelectEvent)
    RUNTIME(slot, tempSlot, isLongTouch)
    CALLABLE(OnClick, OnSelect, OnUnSelect)
}

static MusicLoopGameController& Game() { return *MusicLoopGameController::instance; }

void LoopCharacterIcon::OnStarted()
{
    if (character)
        UpdateState();
}

void LoopCharacterIcon::UpdateState() { IsSelected() ? OnSelect() : OnUnSelect(); }

void LoopCharacterIcon::Record(Ref<LoopCharacterSlot> place) const
{
    LoopGameActionTrackingController::Instance().AddActionTrackingData(
        LoopGameActionType::OnClick, Game().IndexOfSlot(place),
        Game().IndexOfIcon(const_cast<LoopCharacterIcon*>(this)));
}

/// Downloads the singer, puts it on the stage or removes it. The place is determined before OnSelect, because an icon
/// that changes the light may leave the place again at once.
void LoopCharacterIcon::OnClick()
{
    if (isLongTouch)
        return;
    if (onIconClick)
        onIconClick();
    onIconClickEvent();
    if (!isDownloaded)
        return Download();
    if (IsSelected()) {
        // Must come before OnUnSelect, which clears slot; the recording needs the index of the
        // place that the singer leaves.
        Record(slot);
        OnUnSelect();
        Haptics::Failure();
        return DebugLog::Log("Haptic Failure");
    }
    const Ref<LoopCharacterSlot> target = tempSlot ? tempSlot : Game().GetSelectedSlot();
    // Remembered now, because OnSelect unselects the icon that holds this place. If the new singer
    // doesn't stay, BringBack gets the old icon.
    const Ref<LoopCharacterIcon> before = target ? target->icon : nullptr;
    OnSelect();
    Record(target);
    if (before && !IsSelected())
        Game().BringBack(before, target);
    Haptics::LightImpact();
    DebugLog::Log("Haptic Success");
}

void LoopCharacterIcon::OnSelect()
{
    const Ref<LoopCharacterSlot> selected = Game().GetSelectedSlot();
    const Ref<LoopCharacterSlot> target = tempSlot ? tempSlot : selected;
    if (!target)
        return DebugLog::Log("No empty slot");
    // The old icon has to let go first: its OnUnSelect calls RemoveCharacter, which sets
    // target->icon to null and would wipe out the new link if it ran later.
    if (!target->IsDefaultCharacter() && target->icon)
        target->icon->OnUnSelect();
    state = LoopCharacterIconState::Selected;
    slot = target;
    // SetCharacter shows the time bar only if the place has an icon, so the link comes first.
    target->icon = this;
    target->SetCharacter(character);
    ShowPicture();
    if (target == selected)
        Game().SelectNextSlot();
    tempSlot = nullptr;
    onSelectEvent();
}

void LoopCharacterIcon::OnUnSelect()
{
    state = LoopCharacterIconState::UnSelected;
    if (slot)
        slot->RemoveCharacter();
    slot = nullptr;
    ShowPicture();
    onUnSelectEvent();
}

void LoopCharacterIcon::ShowPicture()
{
    if (icon && character)
        icon->SetSprite(IsSelected() ? character->icon : character->iconDie);
}

void LoopCharacterIcon::InvokeAllOnClickEvent()
{
    if (Ref<Button> button = Get<Button>())
        button->Click();
}

void LoopCharacterIcon::ChangeCharacter(Ref<LoopCharacter> newCharacter)
{
    character = newCharacter;
    if (IsSelected() && !slot)
        return;
    if (IsSelected())
        slot->SetCharacter(character);
    ShowPicture();
}

/// Replaces the singer with its light or dark version. A singer without another version leaves the stage.
void LoopCharacterIcon::SwapCharacter(bool isHorror)
{
    if (!character)
        return;
    Ref<LoopCharacter> twin = character->swapCharacter;
    if (!twin) {
        if (slot && slot->icon)
            slot->icon->OnUnSelect();
        return;
    }
    // If the singer already has the wanted version, its twin is the wrong one, so the twin's own
    // swapCharacter is tried. With isHorror and the singer's isGlitch both true, the twin has
    // false, and in a pair that refers to each other this leads back to the singer.
    if (twin->isGlitch != isHorror)
        twin = twin->swapCharacter;
    if (!twin || twin->isGlitch != isHorror)
        return;
    if (!IsSelected()) {
        character = twin;
        ShowPicture();
    } else if (slot) {
        PlaceTwin(twin);
    }
}

void LoopCharacterIcon::PlaceTwin(Ref<LoopCharacter> twin)
{
    // Kept in a local variable, because the icon on this place is usually this one, and its
    // OnUnSelect clears slot and state. Both are set again below.
    const Ref<LoopCharacterSlot> place = slot;
    if (!place->IsDefaultCharacter() && place->icon)
        place->icon->OnUnSelect();
    character = twin;
    slot = place;
    place->icon = this;
    state = LoopCharacterIconState::Selected;
    place->SetCharacter(character);
    ShowPicture();
}

void LoopCharacterIcon::OnDownloaded(Ref<Object> loaded)
{
    DownloadAsset::OnDownloaded(loaded);
    if (!loaded)
        return;
    // The copy becomes a child of this object, so SetCharacter finds it in the scene with a
    // parent, moves it instead of copying it, and later only hides it.
    const Ref<Object> copy = Instantiate(loaded, &GetObject());
    if (Ref<LoopCharacter> singer = copy->Get<LoopCharacter>()) {
        copy->SetActive(false); // hidden until it is put on the stage
        character = singer;
        UpdateState();
    }
}

} // namespace rvx
