/// An asset with a tint and the duration of its transition.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Asset.h"

namespace rvx {

class RVXColor : public engine::Asset {
public:
    void Describe(engine::Describer&);

    float r = 1, g = 1, b = 1, a = 1;
    float time = 0; ///< seconds

    engine::Color ToColor() const { return {r, g, b, a}; }
};

} // namespace rvx
