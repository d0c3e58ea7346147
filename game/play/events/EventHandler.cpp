/*
 * Keeps the items that react to notes and song events, and fires the first one that matches.
 * HandleEvent finds it through GetEvent and passes it to Fire, now or after a delay. LeavesOut
 * uses the same search without firing, so both agree on the notes to leave out. The order of
 * noteEvents decides between several matches, and switching off the items for hits relies on that.
 */
#include "game/play/events/EventHandler.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/core/DelayedAction.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/play/events/EventEffects.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(EventHandler)
{
    FIELDS(noteEvents)
    CALLABLE(SampleEvent)
}

void EventHandler::AppendNoteEventListener(const std::vector<NoteEventItemRef>& items)
{
    // Added at the end, so items already in the list win if both match the same note.
    noteEvents.insert(noteEvents.end(), items.begin(), items.end());
}

NoteEventItemRef EventHandler::GetEvent(NoteEventType type, int noteId, std::string_view tag, bool isPlayers) const
{
    if (type == NoteEventType::NONE)
        return {};
    auto found = std::ranges::find_if(
        noteEvents, [&](const NoteEventItemRef& item) { return item && item->Matches(type, noteId, tag, isPlayers); });
    return found == noteEvents.end() ? NoteEventItemRef() : *found;
}

bool EventHandler::HandleEvent(NoteEventType type, int noteId, std::string_view tag, bool isPlayers)
{
    const NoteEventItemRef item = GetEvent(type, noteId, tag, isPlayers);
    if (!item)
        return false;
    // The lambda holds its own reference to the item, so it stays valid even if the list changes
    // during the delay.
    if (item->delayTime > 0)
        Start(this, DelayedAction::Run(item->delayTime, [this, item] { Fire(item); }));
    else
        Fire(item);
    // The answer doesn't wait for the delay: a note can be left out before its item has fired.
    return type != NoteEventType::GENERATE_NOTE || item->ignoreGenerateNote;
}

bool EventHandler::LeavesOut(const BoxBaseData& note)
{
    const NoteEventItemRef item =
        ins ? ins->GetEvent(NoteEventType::GENERATE_NOTE, note.note_id, note.note_tag, note.mustHitSection) : nullptr;
    return item && item->ignoreGenerateNote;
}

/// Items for notes only call what the stage has bound to them. Items for events of the song can also have an effect on
/// the play.
void EventHandler::Fire(const NoteEventItemRef& item)
{
    if (item->eventType != NoteEventType::DATA_MUSIC_TRIGGER)
        item->onTrigger();
    else if (GameStatic::ins && GameStatic::ins->gameController)
        PerformEvent(*GameStatic::ins->gameController, *item);
}

// Copies only what selects the notes. The delay and the bound calls stay behind.
static NoteEventItemRef LeaveOutNotesOf(const NoteEventItem& item)
{
    auto leavesOut = std::make_shared<NoteEventItem>(); // a new item, because the stage keeps its own
    leavesOut->eventType = NoteEventType::GENERATE_NOTE;
    leavesOut->ignoreGenerateNote = true;
    leavesOut->noteID = item.noteID;
    leavesOut->noteTag = item.noteTag;
    leavesOut->mustHitSection = item.mustHitSection;
    return leavesOut;
}

void GameController::DisableTouchAndMissNoteEvents()
{
    if (!EventHandler::ins)
        return;
    std::vector<NoteEventItemRef>& items = EventHandler::ins->noteEvents;
    auto isForHits = [](const NoteEventItemRef& item) {
        return item && (item->eventType == NoteEventType::TOUCHED_NOTE || item->eventType == NoteEventType::MISS_NOTE);
    };
    // Only the first matching item is used, so these are moved to the front.
    const auto others = std::ranges::stable_partition(items, isForHits).begin();
    // `others` marks the first item that was not moved, so only items for hits are replaced. Null
    // items are never among them, which allows the dereference.
    std::for_each(items.begin(), others, [](NoteEventItemRef& item) { item = LeaveOutNotesOf(*item); });
}

void EventHandler::SampleEvent() const { LogInfo("Trigger Sample Event"); }

} // namespace rvx
