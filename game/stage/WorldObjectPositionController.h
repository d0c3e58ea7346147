/// Keeps a thing on the stage at an edge or a corner of the screen, whatever the screen's shape.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class WorldObjectPositionController : public engine::Component {
public:
    void Describe(engine::Describer&);

    enum class ScreenAnchor {
        TOP_LEFT,
        TOP_CENTER,
        TOP_RIGHT,
        MIDDLE_LEFT,
        MIDDLE_CENTER, ///< stays where it is
        MIDDLE_RIGHT,
        BOTTOM_LEFT,
        BOTTOM_CENTER,
        BOTTOM_RIGHT,
    };
    ScreenAnchor anchor = ScreenAnchor::MIDDLE_CENTER;
    engine::Vec3
        offsetPosition; ///< taken off, on every edge: a thing inside the left or the lower edge has negative ones
    engine::Vec3 startPosition; ///< gives what the anchor leaves open

    void SetOffsetPosition(engine::Vec3 offset) { offsetPosition = offset; }
    /// The play calls it when its cameras fit the screen.
    void OnUpdatePosition();

    void OnCreated() override;
};

} // namespace rvx
