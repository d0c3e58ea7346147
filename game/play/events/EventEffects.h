/// Effects of a song's events on the play: zooms, shakes, changes of singers, lyrics, the speed of the notes.
#pragma once

namespace rvx {

class GameController;
struct NoteEventItem;

/// Calls what the stage has bound to the item (`onTrigger`), then applies the effect of its kind (`triggerType`).
void PerformEvent(GameController& play, NoteEventItem& item);
/// Does the same for an event that a jump has passed, but applies only the lasting effects, and those at once.
void ApplyLastingEffects(GameController& play, NoteEventItem& item);

} // namespace rvx
