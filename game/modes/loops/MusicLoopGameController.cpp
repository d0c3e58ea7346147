/*
 * Runs the stage of the loop music: which place is selected, who is muted or plays alone, and
 * whether the light is on. A new singer goes through OnAddCharacter, which either changes the
 * light through ApplyVariant or adds a layer of music through CountLayer. Adding and removing both
 * end up in OnCharacterChange, which passes the line-up to the CharacterLoopTriggerManager. While
 * isApplyingVariant is set, replaced singers neither change the light again nor count towards the
 * next ad. Recorded actions name slots and icons by their positions in the two lists, so the order
 * of these lists matters.
 */
#include "game/modes/loops/MusicLoopGameController.h"

#include "engine/object/Describe.h"
#include "game/ads/AdsManager.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/modes/loops/CharacterLoopTrigger.h"
#include "game/modes/loops/LoopGameActionTrackingController.h"

#include <algorithm>

namespace rvx {

using namespace engine;
using SlotRef = MusicLoopGameController::SlotRef;

DESCRIBE_ENUM(MusicLoopGameState, PREPARING, PLAYING)

DESCRIBE(MusicLoopGameController)
{
    BASES(SceneController, IOtherPlay)
    FIELDS(isUseCustomGameUI, loopMusicController, loopCharacterSlots, buttonRotate)
    FIELDS(onHorror, onNormal, onRestart, onCharacterChangeEvent, onCharacterAddEvent, onRemoveCharacterEvent)
    RUNTIME(gameState, isHorror, loopCharacterIcons, selectedSlot, topBarMenuUI, addedCharacterCount)
    CALLABLE(OnButtonMuteClick, OnButtonSoloClick, OnButtonRemoveClick, OnHorror, OnNormal, SwapCharacter, OnSelectSlot)
    CALLABLE(OnTapCharacter, OnRestartAll, OnClickButtonRestart, OnClickButtonBack, OnClickButtonRotateScreen)
    CALLABLE(PauseGame, ResumeGame)
}

static LoopGameActionTrackingController& Tracker() { return LoopGameActionTrackingController::Instance(); }

// State

bool MusicLoopGameController::IsUnderWay() const { return Tracker().isTracking || Tracker().isReplaying; }

bool MusicLoopGameController::IsPreviewing() const { return Tracker().isPreviewingRecorded; }

bool MusicLoopGameController::TakesTouches() const
{
    // The drag object may be null, in which case nothing counts as dragged.
    const bool isDragging = currentLoopCharacterIconDragAndDrop && currentLoopCharacterIconDragAndDrop->isDragging;
    return IsPlaying() && !isDragging && !IsPreviewing();
}

void MusicLoopGameController::PauseGame() { gameState = MusicLoopGameState::PREPARING; }

void MusicLoopGameController::ResumeGame()
{
    // A game paused during a replay stays in PREPARING, so IsPlaying() remains false until it is
    // resumed after the replay.
    if (!IsPreviewing())
        gameState = MusicLoopGameState::PLAYING;
}

// Places

template<class T> static int IndexIn(const std::vector<Ref<T>>& list, const Ref<T>& wanted)
{
    // A null reference gives -1 even if the list contains a null entry, so a slot without an icon
    // doesn't get a valid position.
    auto found = std::ranges::find(list, wanted);
    return wanted && found != list.end() ? int(found - list.begin()) : -1;
}

int MusicLoopGameController::IndexOfSlot(SlotRef slot) const { return IndexIn(loopCharacterSlots, slot); }
int MusicLoopGameController::IndexOfIcon(IconRef icon) const { return IndexIn(loopCharacterIcons, icon); }

// Returns the first slot in list order that passes the test, or null if there is none.
template<class Test> static SlotRef FirstSlot(const std::vector<SlotRef>& slots, Test test)
{
    auto found = std::ranges::find_if(slots, test);
    return found == slots.end() ? SlotRef() : *found;
}

SlotRef MusicLoopGameController::GetEmptySlot() const
{
    // A place counts as empty while its default character stands there. The result is null when
    // the stage is full.
    return FirstSlot(loopCharacterSlots, [](const SlotRef& slot) { return slot->IsDefaultCharacter(); });
}

SlotRef MusicLoopGameController::GetSelectedSlot() const
{
    return FirstSlot(loopCharacterSlots, [](const SlotRef& slot) { return slot->IsSelected(); });
}

void MusicLoopGameController::SelectSlot(SlotRef slot)
{
    // The old selection is cleared first, so that two places of the list can't be selected at
    // once. The field selectedSlot isn't written here but in OnSelectSlot.
    UnSelectAll();
    slot->Select();
}

void MusicLoopGameController::SelectNextSlot()
{
    // On a full stage the current selection stays as it is.
    if (SlotRef empty = GetEmptySlot())
        SelectSlot(empty);
}

void MusicLoopGameController::UnSelectAll()
{
    for (const SlotRef& slot : loopCharacterSlots)
        slot->UnSelect();
}

int MusicLoopGameController::GetNumCharacterOnSlot() const
{
    return int(
        std::ranges::count_if(loopCharacterSlots, [](const SlotRef& slot) { return !slot->IsDefaultCharacter(); }));
}

/// Returns the place on which the middle of the element lies. A little above or below a place still counts, so that
/// singers are easy to drop.
SlotRef MusicLoopGameController::GetLoopCharacterSlotByPosition(const Object& element) const
{
    constexpr float Taller = 1.5f;
    if (!mapCamera)
        return {};
    // The element lies on a canvas but the places lie in the world, so its middle is converted
    // twice: to the screen, then through mapCamera.
    const Vec2 screen = Canvas::ScreenPoint(element, element.transform.LocalRect().Center());
    const Vec2 point = mapCamera->ScreenToWorld({screen.x, screen.y, 0}).XY();
    return FirstSlot(loopCharacterSlots, [&](const SlotRef& slot) {
        const Ref<BoxCollider2D> box = slot->Get<BoxCollider2D>();
        if (!box)
            return false;
        // The collider is stretched just for this test. A height of 2 becomes 3, and the old value
        // returns before the result is used. Where stretched places overlap, the first in the list
        // wins.
        const float height = std::exchange(box->size.y, box->size.y * Taller);
        const bool isInside = box->Contains(point);
        box->size.y = height;
        return isInside;
    });
}

void MusicLoopGameController::HighlightCharacterSlot(SlotRef highlighted)
{
    for (const SlotRef& slot : loopCharacterSlots)
        if (!slot->IsDefaultCharacter()) {
            // The state must be saved before the highlight changes it, because
            // UnHighlightAllCharacterSlot restores it from there. Both methods skip empty places.
            slot->SaveCurrentState();
            slot->SetHighlight(slot == highlighted);
        }
}

void MusicLoopGameController::UnHighlightAllCharacterSlot()
{
    for (const SlotRef& slot : loopCharacterSlots)
        if (!slot->IsDefaultCharacter())
            slot->RestoreLastState();
}

/// Sets the drawing order. The default characters stand behind all singers. The singers keep their order, each with
/// enough room for all its parts.
void MusicLoopGameController::UpdateLoopCharacterLayer()
{
    constexpr int PartsOfFigure = 60;
    std::vector<SlotRef> placed;
    int rearmost = std::numeric_limits<int>::max();
    // Takes out the offset that an earlier run added for a singer. Otherwise each run would push
    // the singers further forward.
    auto orderOf = [](const SlotRef& slot) {
        return slot->character->GetSortingOrder() - (slot->IsDefaultCharacter() ? 0 : slot->offsetLayer);
    };
    for (const SlotRef& slot : loopCharacterSlots) {
        if (!slot->character)
            continue;
        // The minimum includes the default characters, so the whole stack starts at the lowest
        // order now in use.
        rearmost = std::min(rearmost, orderOf(slot));
        if (!slot->IsDefaultCharacter())
            placed.push_back(slot);
    }
    // Without singers there is nothing to arrange, and the default characters keep their orders.
    if (placed.empty())
        return;
    std::ranges::stable_sort(placed, {}, orderOf);
    // If rearmost is 0 and three singers stand on five places, the default characters get 0 and
    // the singers 60, 120 and 180, plus their offsets. On a full stage no default character needs
    // the lowest step, so the singers start at 0.
    int order = rearmost + (placed.size() < loopCharacterSlots.size() ? PartsOfFigure : 0);
    for (const SlotRef& slot : placed) {
        slot->character->SetSortingOrder(order + slot->offsetLayer);
        order += PartsOfFigure;
    }
    for (const SlotRef& slot : loopCharacterSlots)
        if (slot->character && slot->IsDefaultCharacter())
            slot->character->SetSortingOrder(rearmost);
}

// The singers on the stage

void MusicLoopGameController::AskForAd() const
{
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(true);
}

/// Changes the light, or counts the singer's layer. While the light changes, singers are only replaced by their other
/// versions, which don't count as new.
void MusicLoopGameController::OnAddCharacter(Ref<LoopCharacter> character, SlotRef slot)
{
    onCharacterAddEvent();
    OnCharacterChange(true);
    const bool changesLight = character->isTurnOnHorror || character->isTurnOffHorror;
    // A singer that changes the light adds no layer. If one arrives while ApplyVariant is running,
    // neither branch applies, which keeps the change from starting itself again. If both flags are
    // set, the dark wins.
    if (changesLight && !isApplyingVariant) {
        ApplyVariant(character->isTurnOnHorror);
        if (!IsPreviewing())
            AskForAd();
    } else if (!changesLight && character->musicLoop && !character->musicLoop->musicLoops.empty()) {
        CountLayer(slot);
    }
}

/// Does nothing during a replay, because the recording contains this as another tap.
void MusicLoopGameController::BringBack(IconRef icon, SlotRef slot)
{
    if (IsPreviewing() || !icon->character->swapCharacter)
        return;
    const bool wasApplying = std::exchange(isApplyingVariant, true); // this singer doesn't count as new
    icon->tempSlot = slot;
    icon->OnSelect();
    // The former value is put back instead of false, so a call from within a running change of
    // light doesn't end its protection.
    isApplyingVariant = wasApplying;
    Tracker().AddActionTrackingData(LoopGameActionType::OnClick, IndexOfSlot(slot), IndexOfIcon(icon));
}

void MusicLoopGameController::CountLayer(SlotRef slot)
{
    // The slot must already hold the new singer here: a count of 1 means that it is the first one.
    // The music then starts over before its layer joins.
    if (GetNumCharacterOnSlot() == 1)
        loopMusicController->Restart();
    loopMusicController->AddMusic(*slot);
    // The order of these tests matters. Replaced singers return before the count goes up. During a
    // replay the count still rises but isn't reset, so an ad that became due is shown with the
    // next new layer after it. With a limit of 3, the third new layer asks for the ad and counting
    // starts again at 0.
    if (isApplyingVariant || ++addedCharacterCount < GameConfig::NUM_LOOP_CHARACTER_SHOW_ADS || IsPreviewing())
        return;
    addedCharacterCount = 0;
    AskForAd();
}

void MusicLoopGameController::OnRemoveCharacter(Ref<LoopCharacter>, SlotRef slot)
{
    // OnTapCharacter passes selectedSlot, which may be null.
    if (!slot)
        return;
    loopMusicController->RemoveMusic(*slot);
    onRemoveCharacterEvent();
    OnCharacterChange(false);
}

void MusicLoopGameController::NumberSlots()
{
    // Sorts a copy, because recorded actions depend on the order of loopCharacterSlots. Slots at x
    // = 3, -1 and 2 get the numbers 2, 0 and 1.
    std::vector<SlotRef> slots = loopCharacterSlots;
    std::ranges::stable_sort(slots, {}, [](const SlotRef& slot) { return slot->GetTransform().Position().x; });
    for (size_t i = 0; i < slots.size(); ++i)
        slots[i]->index = int(i);
}

void MusicLoopGameController::OnCharacterChange(bool added)
{
    onCharacterChangeEvent();
    if (!CharacterLoopTriggerManager::instance)
        return;
    // The number -1 marks a slot that has none yet. A single one is enough to number all slots
    // again.
    if (std::ranges::any_of(loopCharacterSlots, [](const SlotRef& slot) { return slot->index == -1; }))
        NumberSlots();
    // The two lists run in parallel: the same position in both belongs to the same singer.
    std::vector<Ref<LoopCharacter>> characters;
    std::vector<int> indexes;
    for (const SlotRef& slot : loopCharacterSlots)
        if (!slot->IsDefaultCharacter()) {
            characters.push_back(slot->character);
            indexes.push_back(slot->index);
        }
    CharacterLoopTriggerManager::instance->SetLoopCharacters(characters, indexes, added);
}

void MusicLoopGameController::OnTapCharacter(Ref<LoopCharacter> character)
{
    DebugLog::Log("OnTapCharacter: {}", character->Name());
    OnRemoveCharacter(character, selectedSlot);
}

void MusicLoopGameController::SetIconsInteractable(bool interactable)
{
    // Icons without a button are skipped.
    for (const IconRef& icon : loopCharacterIcons)
        if (Ref<Button> button = icon->Get<Button>())
            button->SetInteractable(interactable);
}

void MusicLoopGameController::UnSelectAllIcons()
{
    for (const IconRef& icon : loopCharacterIcons)
        icon->OnUnSelect();
}

LoopActions MusicLoopGameController::GetLineUp() const
{
    LoopActions actions;
    auto add = [&actions](LoopGameActionType type, int slot, int icon) {
        actions.push_back(
            std::make_shared<LoopGameActionTrackingData>(LoopGameActionTrackingData{type, 0, slot, icon}));
    };
    // The light comes before the singers. It belongs to no slot or icon, hence -1 for both.
    if (isHorror)
        add(LoopGameActionType::OnHorror, -1, -1);
    for (const SlotRef& slot : loopCharacterSlots) {
        const int icon = IndexOfIcon(slot->icon);
        // An action needs the position of an icon, so a singer whose icon isn't in
        // loopCharacterIcons can't be described and is left out.
        if (slot->IsDefaultCharacter() || icon < 0)
            continue;
        add(LoopGameActionType::OnClick, IndexOfSlot(slot), icon);
        // The mute follows the click of the same singer, since before that there is nobody to
        // mute. A singer that plays alone shows up through the mutes of the others.
        if (slot->isMute)
            add(LoopGameActionType::ToggleMute, IndexOfSlot(slot), icon);
    }
    return actions;
}

// Buttons

void MusicLoopGameController::OnButtonMuteClick()
{
    if (selectedSlot)
        selectedSlot->ToggleMute();
}

void MusicLoopGameController::OnButtonSoloClick()
{
    if (!selectedSlot)
        return;
    selectedSlot->ToggleSolo();
    ApplySolo(selectedSlot);
}

/// Lets a singer play alone, or ends that. If it wasn't playing alone, as on an empty place, unmutes all singers
/// instead. A recording stores this as separate mute actions, because its solo action only toggles.
void MusicLoopGameController::SetCharacterSoloState(SlotRef slot, bool solo)
{
    if (!solo && !slot->isSolo) {
        for (const SlotRef& muted : loopCharacterSlots)
            if (muted->isMute)
                muted->ToggleMute();
        return;
    }
    slot->SetSolo(solo);
    ApplySolo(slot);
    Tracker().AddActionTrackingData(LoopGameActionType::ToggleSolo, IndexOfSlot(slot), IndexOfIcon(slot->icon));
}

void MusicLoopGameController::ApplySolo(SlotRef reference)
{
    // With four slots and the second as reference, slots one, three and four are muted and lose
    // their solo mark, so a former soloist gives way. When the solo ends, all slots are unmuted,
    // including those that were muted by hand before it.
    const bool isAlone = reference->isSolo;
    for (const SlotRef& slot : loopCharacterSlots) {
        slot->SetMute(isAlone && slot != reference);
        if (isAlone)
            slot->SetSolo(slot == reference);
    }
}

void MusicLoopGameController::OnButtonRemoveClick()
{
    if (!selectedSlot || !selectedSlot->icon)
        return;
    selectedSlot->icon->OnUnSelect();
    // The others are still muted if this singer played alone, so the solo is ended to let them be
    // heard again.
    if (selectedSlot->isSolo)
        OnButtonSoloClick();
}

void MusicLoopGameController::OnClickButtonRestart()
{
    // While the game is paused or a replay runs, the button neither shows an ad nor adds an action
    // to the recording.
    if (!IsPlaying() || IsPreviewing())
        return;
    AskForAd();
    OnRestartAll();
    Tracker().AddActionTrackingData(LoopGameActionType::RestartAll, -1, -1);
}

void MusicLoopGameController::OnClickButtonBack()
{
    // The change of scene is handed over as a callback, so leaving is up to the tracker.
    Tracker().BeforeLeaving([] { ChangeScene(SCENE_MODE_SELECT()); });
}

// Light and dark

void MusicLoopGameController::ApplyVariant(bool horror)
{
    isHorror = horror;
    // Swapping the icons can lead back to OnAddCharacter. The flag stops it from starting another
    // change and from counting each replaced singer towards an ad.
    const bool wasApplying = std::exchange(isApplyingVariant, true);
    loopMusicController->SetDefaultMusic(horror);
    // Restarts after the default music has been chosen, so that the loops begin with the new one.
    loopMusicController->Restart();
    for (const SlotRef& slot : loopCharacterSlots)
        slot->SetDefaultCharacter(horror);
    for (const IconRef& icon : loopCharacterIcons)
        icon->SwapCharacter(horror);
    // Put back before the event fires, so singers added by its listeners count as new, unless an
    // outer call still holds the flag.
    isApplyingVariant = wasApplying;
    (horror ? onHorror : onNormal)();
}

void MusicLoopGameController::OnRestartAll()
{
    // The icons are unselected before the music starts over and the mutes are cleared. The count
    // towards the next ad isn't reset here.
    UnSelectAllIcons();
    loopMusicController->Restart();
    for (const SlotRef& slot : loopCharacterSlots)
        slot->SetMute(false);
    onRestart();
}

void MusicLoopGameController::OnLoop()
{
    // Default characters get the same loopIndex as the singers, so the whole stage moves in step
    // with the music.
    for (const SlotRef& slot : loopCharacterSlots)
        if (slot->character)
            slot->character->PlayAnimationLoop(loopMusicController->loopIndex);
}

} // namespace rvx
