/*
 * Shows the chosen note direction and changes it. The stored setting is only the player's wish.
 * IsUpward also asks whether the song offers rising notes and has them unlocked, so the wish
 * outlasts songs that can't fulfil it.
 */
#include "game/menus/freeplay/SelectGameNoteDirection.h"

#include "engine/app/Analytics.h"
#include "engine/object/Describe.h"
#include "game/data/SettingController.h"
#include "game/menus/freeplay/SongUI.h"

namespace rvx {

using namespace engine;

DESCRIBE(SelectGameNoteDirection)
{
    FIELDS(tabNoteDown, tabNoteUp, iconNoteUpLock)
    CALLABLE(SelectGameNoteDown, SelectGameNoteUp, SwapGameNote)
}

void SelectGameNoteDirection::Init(SongRef shown, Ref<SongUI> row)
{
    song = std::move(shown);
    songUI = row;
    // The song and its row are set before this, because ShowChoice needs both. Without a rising
    // mode, the whole control is hidden.
    if (song->hasNoteUpMode) {
        ShowChoice();
        if (iconNoteUpLock)
            iconNoteUpLock->SetActive(!IsNoteUpUnlocked());
    }
    GetObject().SetActive(song->hasNoteUpMode);
}

bool SelectGameNoteDirection::IsUpwardWanted()
{
    return NoteDirection(int(SettingController::CurrentNoteDirection)) == NoteDirection::DOWN_TO_UP;
}

bool SelectGameNoteDirection::IsUpward(const Song& song, GameMode mode)
{
    return IsUpwardWanted() && song.hasNoteUpMode && song.IsNoteUpUnlocked(mode);
}

bool SelectGameNoteDirection::IsUpward() const { return song ? IsUpward(*song, songUI->gameMode) : IsUpwardWanted(); }

bool SelectGameNoteDirection::IsNoteUpUnlocked() const { return !song || song->IsNoteUpUnlocked(songUI->gameMode); }

void SelectGameNoteDirection::Choose(NoteDirection direction)
{
    SettingController::CurrentNoteDirection = int(direction);
    // The setting is shared, so the other open controls must show it too.
    for (const Ref<SelectGameNoteDirection>& choice : FindAll<SelectGameNoteDirection>())
        choice->ShowChoice();
}

void SelectGameNoteDirection::ShowChoice()
{
    tabNoteDown->setActive(!IsUpward());
    tabNoteUp->setActive(IsUpward());
}

void SelectGameNoteDirection::SelectGameNoteDown() { Choose(NoteDirection::UP_TO_DOWN); }

void SelectGameNoteDirection::SelectGameNoteUp()
{
    // Always true without a song, so the code below has one to unlock.
    if (IsNoteUpUnlocked())
        return Choose(NoteDirection::DOWN_TO_UP);
    // When the advertisement ends, another song may be shown.
    auto unlock = [this, paidFor = song, mode = songUI->gameMode] {
        // The song that was paid for is unlocked in any case, but the direction changes only if it
        // is still shown.
        paidFor->UnlockNoteUp(mode);
        Analytics::Design("SelectGameNoteDirection:Unlock:" + paidFor->id);
        if (song == paidFor)
            Unlock();
    };
    ad.Watch(this, unlock, TellNoAds, AdReward::TellSkipped);
}

void SelectGameNoteDirection::Unlock()
{
    Choose(NoteDirection::DOWN_TO_UP);
    if (iconNoteUpLock)
        iconNoteUpLock->SetActive(false);
}

// Goes by what is in effect. If rising notes are wanted but locked, swapping offers the
// advertisement.
void SelectGameNoteDirection::SwapGameNote() { IsUpward() ? SelectGameNoteDown() : SelectGameNoteUp(); }

} // namespace rvx
