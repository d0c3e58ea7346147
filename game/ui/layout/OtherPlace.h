/// Where a part lies while its screen has another look, and how it comes back.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Object.h"

namespace rvx {

struct OtherPlace {
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> part;
    // Either a size, with anchors and pivot as they are, or a margin between new anchors
    engine::Vec2 size, at;
    engine::Rect anchors{0, 0, 1, 1}; ///< parts of the parent: left, bottom, right, top
    engine::Rect margin;              ///< units inwards from them, in the same order

    void Take();
    void Leave() { part->transform.SetShape(usual); }

    engine::RectShape usual; ///< where it lay when it took this place
};

} // namespace rvx
