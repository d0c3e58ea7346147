/*
 * Locks all controls below its object on each activation, and unlocks them once the reading time
 * is over.
 */
#include "game/ui/dialogs/ReadingTime.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/Control.h"

namespace rvx {

using namespace engine;

DESCRIBE(ReadingTime) { FIELDS(seconds) }

void ReadingTime::OnEnabled()
{
    openedAt = Time::RealNow();
    SetUsable(false);
}

void ReadingTime::OnFrame()
{
    // If opened at 10.0 with 0.8 seconds, the first frame from 10.8 on unlocks.
    if (!isOver && Time::RealNow() >= openedAt + seconds)
        SetUsable(true);
}

void ReadingTime::SetUsable(bool value)
{
    isOver = value;
    for (const Ref<Control>& control : GetObject().AllInChildren<Control>(true))
        control->SetInteractable(value);
}

} // namespace rvx
