/// Lets the events of a song and its stage take the place of a note, of its hit or of its miss. Their dispatcher, which
/// stands above the play, enters itself.
#pragma once

#include "engine/object/Managed.h"

#include <string_view>

namespace rvx {

enum class NoteEventKind { GENERATE_NOTE, TOUCHED_NOTE, DATA_MUSIC_TRIGGER, MISS_NOTE, NONE };

class INoteEvents {
public:
    virtual ~INoteEvents() = default;
    /// True when an event has taken it: the note isn't made, its touch hurts, its miss costs nothing.
    virtual bool HandleNote(NoteEventKind kind, int noteId, std::string_view tag, bool isPlayers) = 0;

    static inline engine::Ref<INoteEvents> current;
    static bool Takes(NoteEventKind kind, int noteId, std::string_view tag, bool isPlayers)
    {
        return current && current->HandleNote(kind, noteId, tag, isPlayers);
    }
};

} // namespace rvx
