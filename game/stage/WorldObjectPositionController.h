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
    /// Subtracted from the position of the edge. Use negative values to move an object inwards from the left or lower
    /// edge.
    engine::Vec3 offsetPosition;
    engine::Vec3 startPosition; ///< used for directions that the anchor leaves open

    void SetOffsetPosition(engine::Vec3 offset) { offsetPosition = offset; }
    /// Called by the play whenever its cameras were fitted to the screen.
    void OnUpdatePosition();

    void OnCreated() override;
};

} // namespace rvx
