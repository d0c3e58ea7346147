#include "game/menus/freeplay/SelectGameNoteDirection.h"

#include "engine/app/Analytics.h"
#include "engine/object/Describe.h"
#include "game/menus/freeplay/SongUI.h"

namespace rvx {

using namespace engine;

DESCRIBE(SelectGameNoteDirection)
{
    FIELDS(tabNoteDown, tabNoteUp, iconNoteUpLock)
    RUNTIME(noteDirection)
    CALLABLE(SelectGameNoteDown, SelectGameNoteUp, SwapGameNote)
}

void SelectGameNoteDirection::Init(SongRef shown, Ref<SongUI> row)
{
    song = std::move(shown);
    songUI = row;
    if (song->hasNoteUpMode) {
        Choose(noteDirection);
        if (iconNoteUpLock)
            iconNoteUpLock->SetActive(!IsNoteUpUnlocked());
    }
    GetObject().SetActive(song->hasNoteUpMode);
}

bool SelectGameNoteDirection::IsUpward() const
{
    return noteDirection == NoteDirection::DOWN_TO_UP && song && song->hasNoteUpMode && IsNoteUpUnlocked();
}

bool SelectGameNoteDirection::IsNoteUpUnlocked() const { return song->IsNoteUpUnlocked(songUI->gameMode); }

void SelectGameNoteDirection::Choose(NoteDirection direction)
{
    noteDirection = direction;
    tabNoteDown->setActive(!IsUpward());
    tabNoteUp->setActive(IsUpward());
}

void SelectGameNoteDirection::SelectGameNoteDown() { Choose(NoteDirection::UP_TO_DOWN); }

void SelectGameNoteDirection::SelectGameNoteUp()
{
    if (IsNoteUpUnlocked())
        return Choose(NoteDirection::DOWN_TO_UP);
    // By the time it was watched another song may be shown.
    auto unlock = [this, paidFor = song, mode = songUI->gameMode] {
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

void SelectGameNoteDirection::SwapGameNote() { IsUpward() ? SelectGameNoteDown() : SelectGameNoteUp(); }

} // namespace rvx
