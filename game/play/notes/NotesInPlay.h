/// The notes that are on their way.
#pragma once

#include "game/play/GameController.h"
#include "game/play/notes/BoxBase.h"

namespace rvx {

/// Visits short notes, tagged ones in the order of their tags, and long ones, until the answer is true. Tells whether
/// it was. `visit(BoxBase& note, bool isLong)`
template<class F> bool AnyNote(GameController& play, F visit)
{
    bool isFound = false;
    play.ForEachPool([&](GameObjectPool& pool, bool isLong) {
        for (const engine::Ref<engine::Object>& object : pool.InUseList())
            if (!isFound && object)
                if (engine::Ref<BoxBase> note = object->Get<BoxBase>())
                    isFound = visit(*note, isLong);
    });
    return isFound;
}

template<class F> void ForEachNote(GameController& play, F visit)
{
    AnyNote(play, [&](BoxBase& note, bool isLong) {
        visit(note, isLong);
        return false;
    });
}

} // namespace rvx
