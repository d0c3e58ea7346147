/*
 * Makes the animated picture lists known to the engine, so that templates can fill them.
 */
#include "game/play/notes/NoteSpriteList.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(NoteSpriteList)
{
    FIELDS(iconSpriteList, iconSpriteListOpponent, lineSpriteList, lineSpriteListOpponent)
    FIELDS(lineEndSpriteList, lineEndSpriteListOpponent)
}

} // namespace rvx
