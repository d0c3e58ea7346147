/// Sets the sorting order of the renderer on the same object. Also works if code has added the renderer.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class AutoSetSortingOrderLayer : public engine::Component {
public:
    void Describe(engine::Describer&);
    int sortingOrder = 0;
    void OnStarted() override;
};

} // namespace rvx
