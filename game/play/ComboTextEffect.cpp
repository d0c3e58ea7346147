/*
 * Lists the digit container and sprites for the engine's description.
 */
#include "game/play/ComboTextEffect.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(ComboTextEffect)
{
    FIELDS(container, numSprites, numSpritesSource)
    OPEN_CLASS()
}

} // namespace rvx
