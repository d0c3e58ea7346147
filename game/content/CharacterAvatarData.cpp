/*
 * Registers the fields of an avatar entry with the engine's description system.
 */
#include "game/content/CharacterAvatarData.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(CharacterAvatarData) { FIELDS(sprite, id, songName, singer, songId, weekId, modId) }

} // namespace rvx
