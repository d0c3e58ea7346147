/// Scales something of the world, around x = 0, until its left end lies at the left edge of the screen. Once, when it
/// starts.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class FitLeftPointToScreen : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> leftPoint; ///< stands at the left end
    float padding = 0;                     ///< world units that belong to it beyond that

    void OnStarted() override;
};

} // namespace rvx
