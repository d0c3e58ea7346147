#include "game/core/DoTrigger.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(DoTrigger)
{
    OPEN_CLASS()
    OPEN(Trigger)
}

void TriggerAll(const TriggerList& list)
{
    // A trigger may change the list.
    for (size_t i = 0; i < list.size(); ++i)
        if (engine::Ref<DoTrigger> trigger = list[i])
            trigger->Trigger();
}

} // namespace rvx
