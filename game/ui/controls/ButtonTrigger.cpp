/*
 * Checks one key in each frame and runs the trigger list when that key goes down.
 */
#include "game/ui/controls/ButtonTrigger.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(ButtonTrigger) { FIELDS(listTrigger, key) }

void ButtonTrigger::OnFrame()
{
    if (engine::Input::Get().WentDown(engine::Input::KeyFromName(key)))
        TriggerAll(listTrigger);
}

} // namespace rvx
