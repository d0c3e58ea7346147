/// A box in the scene that can be touched and that others can run into. Nothing bounces off it.
#pragma once

#include "engine/object/Component.h"

namespace engine {

class Camera;

class BoxCollider2D : public Component {
public:
    void Describe(Describer&);

    Vec2 offset, size{1, 1}; ///< in local units; changes count at once
    float thickness = 0;     ///< 0: meets others at any depth; else only those that are as deep in the scene

    /// The upright rectangle around it.
    Rect WorldBounds() const;
    /// Strictly inside, also of a turned box.
    bool Contains(Vec2 worldPoint) const;
    bool Overlaps(const BoxCollider2D& other) const; ///< touching edges do not count

    void OnCreated() override;

private:
    void Corners(Vec2 (&corners)[4]) const;
};

/// Objects on this layer are not found by a point.
inline constexpr std::string_view UntouchableLayer = "Untouchable";

struct ColliderHit {
    Ref<BoxCollider2D> collider;
    Vec2 point; ///< in the world
};
/// All boxes under a point of the screen as a camera sees it, the foremost first.
std::vector<ColliderHit> CollidersAt(Vec2 screenPoint, const Camera& camera);
ColliderHit FirstColliderAt(Vec2 screenPoint, const Camera& camera); ///< no collider when there is none

} // namespace engine
