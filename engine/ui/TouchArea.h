/// An invisible element that takes touches.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

class TouchArea : public Graphic {
public:
    void Describe(Describer&);
    void Draw(Painter&) override {}
    bool IsPlain() const override { return true; }
};

} // namespace engine
