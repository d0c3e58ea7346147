/// Gives whatever is drawn by its object a place in the order of drawing, also what code has put there.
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
