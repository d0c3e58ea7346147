/*
 * Registers listeners for the beat; passing null or adding the same object twice leaves the list
 * as it was.
 */
#include "game/play/BPMTick.h"

#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

DESCRIBE(BPMTick)
{
    FIELDS(bpm)
    RUNTIME(listTick)
}

void BPMTick::Add(engine::Ref<engine::Object> listener)
{
    if (listener && listener->Get<ITickable>() && std::ranges::find(listTick, listener) == listTick.end())
        listTick.push_back(listener);
}

} // namespace rvx
