/*
 * Describes canIgnore as a field, but isPlayed as runtime state.
 */
#include "game/play/flow/InGameAnimationControl.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(InGameAnimationControl)
{
    FIELDS(canIgnore)
    RUNTIME(isPlayed)
    OPEN_CLASS()
}

} // namespace rvx
