/// A box in the scene that can be touched and can overlap other boxes. It doesn't stop or push other objects.
#pragma once

#include "engine/object/Component.h"

namespace engine {

class Camera;

class BoxCollider2D : public Component {
public:
    void Describe(Describer&);

    Vec2 offset, size{1, 1}; ///< in local units; may be changed at any time
    float thickness = 0;     ///< in depth. If it is 0, the box overlaps others at any depth

    /// Returns the upright rectangle around the box, in world units.
    Rect WorldBounds() const;
    /// Returns true if the point is inside the box, which may be rotated. A point on an edge is outside.
    bool Contains(Vec2 worldPoint) const;
    bool Overlaps(const BoxCollider2D& other) const; ///< touching edges don't count

    void OnCreated() override;

private:
    void Corners(Vec2 (&corners)[4]) const;
};

/// CollidersAt ignores objects on this layer.
inline constexpr std::string_view UntouchableLayer = "Untouchable";

struct ColliderHit {
    Ref<BoxCollider2D> collider;
    Vec2 point; ///< in world units
};
/// Returns all boxes under a point of the screen, as the camera sees it, the foremost first.
std::vector<ColliderHit> CollidersAt(Vec2 screenPoint, const Camera& camera);
ColliderHit FirstColliderAt(Vec2 screenPoint, const Camera& camera); ///< without a collider if there is none

} // namespace engine
