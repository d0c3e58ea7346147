/// While a song is played the mouse pointer goes when it rests, and comes back when it moves: it lies over the notes of
/// whoever plays with keys.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace rvx {

class RestingPointer : public engine::Component {
public:
    void Describe(engine::Describer&);

    float seconds = 1.5f; ///< of rest

    void OnFrame() override;
    void OnDisabled() override;

private:
    engine::Vec2 place;
    double movedAt = 0;
};

} // namespace rvx
