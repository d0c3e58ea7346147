/// A layer that fills its parent whatever its own scale: what lies at an edge isn't pushed out when the layer is
/// zoomed.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class FillAtAnyScale : public engine::Component {
public:
    void Describe(engine::Describer&);

    void OnLateFrame() override;
};

} // namespace rvx
