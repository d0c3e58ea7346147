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
    if (item->delayTime > 0)
        Start(this, DelayedAction::Run(item->delayTime, [this, item] { Fire(item); }));
    else
        Fire(item);
    return type != NoteEventType::GENERATE_NOTE || item->ignoreGenerateNote;
}

/// Whether it listens for notes or for the song: the first only call what the stage has bound.
void EventHandler::Fire(const NoteEventItemRef& item)
{
    if (item->eventType != NoteEventType::DATA_MUSIC_TRIGGER)
        item->onTrigger();
    else if (GameStatic::ins && GameStatic::ins->gameController)
        PerformEvent(*GameStatic::ins->gameController, *item);
}

void GameController::DisableTouchAndMissNoteEvents()
{
    if (!EventHandler::ins)
        return;
    for (const NoteEventItemRef& item : EventHandler::ins->noteEvents)
        if (item && (item->eventType == NoteEventType::TOUCHED_NOTE || item->eventType == NoteEventType::MISS_NOTE)) {
            item->eventType = NoteEventType::NONE;
            item->ignoreGenerateNote = true;
        }
}

void EventHandler::SampleEvent() const { LogInfo("Trigger Sample Event"); }

} // namespace rvx
