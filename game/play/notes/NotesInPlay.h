/// The notes that are on their way.
#pragma once

#include "game/play/GameController.h"
#include "game/play/notes/BoxBase.h"

namespace rvx {

/// Visits short notes, tagged ones in the order of their tags, and long ones, until the answer is true. Tells whether
/// it was. `test(BoxBase& note)`
template<class F> bool AnyNote(GameController& play, F test)
{
    bool isFound = false;
    play.ForEachPool([&](GameObjectPool& pool, bool) {
        for (const engine::Ref<engine::Object>& object : pool.InUseList())
            if (!isFound && object)
                if (engine::Ref<BoxBase> note = object->Get<BoxBase>())
                    isFound = test(*note);
    });
    return isFound;
}

} // namespace rvx
