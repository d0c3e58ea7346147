/// Makes a layer fill its parent at any scale, so that elements at its edges stay visible while the layer is zoomed.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class FillAtAnyScale : public engine::Component {
public:
    void Describe(engine::Describer&);

    void OnLateFrame() override;
};

} // namespace rvx
