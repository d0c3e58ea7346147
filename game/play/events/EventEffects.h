/// What the events of a song do to the play: zooms, shakes, singers who come and go, lyrics, the speed of the notes.
#pragma once

namespace rvx {

class GameController;
struct NoteEventItem;

/// First what the stage has bound to the item, then what its kind of event does.
void PerformEvent(GameController& play, NoteEventItem& item);
/// The same for an event that a jump has passed: only what it has changed for longer, and that at once.
void LeaveTraces(GameController& play, NoteEventItem& item);

} // namespace rvx
