/// Finds the item of the stage that reacts to a note or to an event of the song. Only the first matching item is used.
#pragma once

#include "engine/object/Component.h"
#include "game/chart/BoxBaseData.h"
#include "game/chart/events/NoteEventItem.h"

namespace rvx {

class EventHandler : public engine::Component {
public:
    void Describe(engine::Describer&);
    static inline engine::Ref<EventHandler> ins; ///< the one that was created last

    std::vector<NoteEventItemRef> noteEvents;

    void AppendNoteEventListener(const std::vector<NoteEventItemRef>& items);
    NoteEventItemRef GetEvent(NoteEventType type, int noteId, std::string_view tag, bool isPlayers) const;
    /// Triggers the matching item, after its delay if it has one. Returns true if an item was found. For GENERATE_NOTE,
    /// returns true only if the item leaves the note out.
    bool HandleEvent(NoteEventType type, int noteId, std::string_view tag, bool isPlayers);
    /// Calls HandleEvent for a note. Returns true if the note is left out (GENERATE_NOTE), hurts the player
    /// (TOUCHED_NOTE) or can be missed without loss (MISS_NOTE).
    static bool HandleNoteEvent(NoteEventType type, int noteId, std::string_view tag, bool isPlayers)
    {
        return ins && ins->HandleEvent(type, noteId, tag, isPlayers);
    }

    /// Returns true if hitting this note hurts the player, because an item reacts to its touch. Doesn't trigger the
    /// item.
    static bool Hurts(int noteId, std::string_view tag, bool isPlayers)
    {
        return ins && ins->GetEvent(NoteEventType::TOUCHED_NOTE, noteId, tag, isPlayers);
    }
    /// Returns true if this note will be left out when its time comes. Doesn't trigger the item.
    static bool LeavesOut(const BoxBaseData& note);

    /// Only writes to the log, so that authors of stages can test whether a call arrives.
    void SampleEvent() const;

    void OnCreated() override { ins = this; }

private:
    void Fire(const NoteEventItemRef& item);
};

} // namespace rvx
