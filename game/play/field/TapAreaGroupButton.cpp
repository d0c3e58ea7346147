/*
 * Lists the two group fields and both visibility setters in the component's description.
 */
#include "game/play/field/TapAreaGroupButton.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(TapAreaGroupButton)
{
    FIELDS(groupButtonLeft, groupButtonRight)
    OPEN(SetGroupLeftActive, SetGroupRightActive)
    OPEN_CLASS()
}

} // namespace rvx
