/// A second position for a part of a screen, and the way back to its usual one.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Object.h"

namespace rvx {

struct OtherPlace {
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> part;
    // Either a size and a position, without changing anchors and pivot, or a margin between new anchors
    engine::Vec2 size, at;
    engine::Rect anchors{0, 0, 1, 1}; ///< fractions of the parent: left, bottom, right, top
    engine::Rect margin;              ///< units from the anchors inwards, in the same order

    void Take();
    void Leave() { part->transform.SetShape(usual); }

    engine::RectShape usual; ///< the position before Take was called
};

} // namespace rvx
