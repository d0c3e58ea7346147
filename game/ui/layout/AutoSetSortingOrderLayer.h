/// Sets the sorting order of its object's renderer, even if code has added that.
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
