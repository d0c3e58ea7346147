/// The player's own row of a list: while it is out of sight a copy of it, outside the list, stands in for it.
#pragma once

#include "engine/ui/List.h"

namespace rvx {

class OwnRow {
public:
    static constexpr int None = -1;

    int index = None;

    void Forget(const engine::Ref<engine::CellView>& copy);
    /// After each load, and whenever the list starts or stops.
    void Follow(const engine::List& list, const engine::Ref<engine::CellView>& copy) const;
    /// Brings the row to the third place from the top, as far as the ends of the list allow.
    void JumpTo(engine::List& list, const engine::Ref<engine::CellView>& copy) const;
};

} // namespace rvx
