/// Scales an object of the world around x = 0, so that its left end lies at the left edge of the screen. Only done
/// once, when it starts.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class FitLeftPointToScreen : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> leftPoint; ///< marks the left end
    float padding = 0;                     ///< world units of the object to the left of that mark

    void OnStarted() override;
};

} // namespace rvx
