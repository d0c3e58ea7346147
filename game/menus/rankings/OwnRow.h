/// The player's own row in a list. While it isn't visible, a copy of it outside the list is shown.
#pragma once

#include "engine/ui/List.h"

namespace rvx {

class OwnRow {
public:
    static constexpr int None = -1;

    int index = None;

    void Forget(const engine::Ref<engine::CellView>& copy);
    /// Shows the copy if the row isn't visible. Call it after each load, and whenever the list starts or stops
    /// scrolling.
    void Follow(const engine::List& list, const engine::Ref<engine::CellView>& copy) const;
    /// Scrolls the row to the third place from the top, as far as the ends of the list allow.
    void JumpTo(engine::List& list, const engine::Ref<engine::CellView>& copy) const;
};

} // namespace rvx
