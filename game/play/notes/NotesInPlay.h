/// Visits the notes that are on their way to the tap area or beyond it.
#pragma once

#include "game/play/GameController.h"
#include "game/play/notes/BoxBase.h"

namespace rvx {

/// Calls `test(BoxBase& note)` for the notes until it returns true. Short notes come first, then tagged notes in the
/// order of their tags, then long notes. Returns true if a call did.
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
