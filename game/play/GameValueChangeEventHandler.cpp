#include "game/play/GameValueChangeEventHandler.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(GameValueChangeEventData) { FIELDS(min, max, trigger) }

DESCRIBE(GameValueChangeEventHandler)
{
    FIELDS(listEvents)
    RUNTIME(currentValue)
    OPEN_CLASS()
}

DESCRIBE(GameAccuracyHandler)
{
    BASES(GameValueChangeEventHandler)
    OPEN_CLASS()
}

DESCRIBE(GameHealthChangeEventHandler)
{
    BASES(GameValueChangeEventHandler)
    OPEN_CLASS()
}

} // namespace rvx
