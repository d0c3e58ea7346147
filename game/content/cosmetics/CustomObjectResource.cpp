/*
 * Tells the engine's describer the base class of each kind of look, so that the chain from a kind
 * through CustomObjectResource to CharacterResource is known. No fields are described here.
 */
#include "game/content/cosmetics/CustomObjectResource.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(CustomObjectResource)
{
    BASES(CharacterResource)
    OPEN_CLASS()
}
DESCRIBE(TouchEffectResource)
{
    BASES(CustomObjectResource)
    OPEN_CLASS()
}
DESCRIBE(ComboTextResource)
{
    BASES(CustomObjectResource)
    OPEN_CLASS()
}
DESCRIBE(ComboTextEachTurnResource)
{
    BASES(CustomObjectResource)
    OPEN_CLASS()
}
DESCRIBE(CountDownStartGameResource)
{
    BASES(CustomObjectResource)
    OPEN_CLASS()
}
DESCRIBE(NoteThemeDataResource)
{
    BASES(CustomObjectResource)
    OPEN_CLASS()
}

} // namespace rvx
