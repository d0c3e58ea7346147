/// Finds who listens for a note or an event of the song: the first item of the stage that fits, and no other.
#pragma once

#include "engine/object/Component.h"
#include "game/chart/BoxBaseData.h"
#include "game/chart/events/NoteEventItem.h"

namespace rvx {

class EventHandler : public engine::Component {
public:
    void Describe(engine::Describer&);
    static inline engine::Ref<EventHandler> ins; ///< the newest

    std::vector<NoteEventItemRef> noteEvents;

    void AppendNoteEventListener(const std::vector<NoteEventItemRef>& items);
    NoteEventItemRef GetEvent(NoteEventType type, int noteId, std::string_view tag, bool isPlayers) const;
    /// True when an item has taken it; what it does may follow later.
    bool HandleEvent(NoteEventType type, int noteId, std::string_view tag, bool isPlayers);
    /// The same for a note: then it isn't made, its touch hurts, or its miss costs nothing.
    static bool Takes(NoteEventType type, int noteId, std::string_view tag, bool isPlayers)
    {
        return ins && ins->HandleEvent(type, noteId, tag, isPlayers);
    }

    /// Such a note is no one's to sing: who touches it pays. Nothing happens yet.
    static bool Hurts(int noteId, std::string_view tag, bool isPlayers)
    {
        return ins && ins->GetEvent(NoteEventType::TOUCHED_NOTE, noteId, tag, isPlayers);
    }
    /// Whether a note that is still to come won't be made.
    static bool LeavesOut(const BoxBaseData& note);

    /// For stages under construction.
    void SampleEvent() const;

    void OnCreated() override { ins = this; }

private:
    void Fire(const NoteEventItemRef& item);
};

} // namespace rvx
