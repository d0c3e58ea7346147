/// Effects of a song's events on the play: zooms, shakes, changes of singers, lyrics, the speed of the notes.
#pragma once

#include "engine/object/Managed.h"

namespace rvx {

class Character;
class GameController;
class MapData;
struct NoteEventItem;

/// Calls what the stage has bound to the item (`onTrigger`), then applies the effect of its kind (`triggerType`).
void PerformEvent(GameController& play, NoteEventItem& item);
/// Does the same for an event that a jump has passed, but applies only the lasting effects, and those at once.
void ApplyLastingEffects(GameController& play, NoteEventItem& item);

/// Returns the singer who gets the role by a Change_Character event. Returns null if no singer of this name is in the
/// stage's list for the role.
engine::Ref<Character> FindNextSinger(const MapData& stage, const NoteEventItem& item);

} // namespace rvx
