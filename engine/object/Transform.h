/// Place, rotation and size of a scene object, and the rectangle of an interface element. Matrices are 2D: z is depth
/// only, a scale of 0 or below is fine, rotations about x and y project flat.
#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <memory>

namespace engine {

class Object;

/// The rectangle of an interface element, laid out inside its parent's rectangle.
struct RectShape {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vec2 anchoredPosition;    ///< of the pivot, from the anchors' reference point
    Vec2 sizeDelta{100, 100}; ///< the size itself only when the anchors coincide

    // The lower left corner from the lower anchor, the upper right one from the upper anchor.
    Vec2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
    Vec2 OffsetMax() const { return OffsetMin() + sizeDelta; }
    void SetOffsets(Vec2 low, Vec2 high)
    {
        sizeDelta = high - low;
        anchoredPosition = low + sizeDelta * pivot;
    }
};

class Transform {
public:
    explicit Transform(Object& object) : object(object) {}

    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 value);
    Vec3 LocalRotation() const { return rotation; } ///< degrees about x, y, z, kept as set
    void SetLocalRotation(Vec3 value);
    Vec3 LocalScale() const { return scale; }
    void SetLocalScale(Vec3 value);

    Vec3 Position() const;
    void SetPosition(Vec3 value);
    Vec3 Rotation() const;
    void SetRotation(Vec3 value);
    Vec3 WorldScale() const;

    const Affine& ToWorld() const;
    float Depth() const; ///< world z: an order only
    Vec3 PointToWorld(Vec3 local) const;
    Vec3 PointToLocal(Vec3 world) const;

    /// Interface elements only: null for others until MakeRect.
    const RectShape* Shape() const { return shape.get(); }
    void MakeRect();
    void SetShape(const RectShape& value);
    /// The element's own rectangle around its pivot, in local units. Lays out first what is dirty.
    Rect LocalRect() const;
    Vec2 Size() const { return LocalRect().Size(); }
    /// Sets the size delta so that the element gets this size inside its present parent.
    void SetSize(Vec2 size);

    /// Changes whenever the world matrix or the rectangle may have changed.
    unsigned Version() const { return version; }

    /// Tells the interface layer that what is in this object has changed: layouts follow.
    enum class Change : uint8_t { Size, Tree };
    void ContentChanged(Change change) const;

    /// Called before any rectangle is read; the interface layer resolves its layout groups there.
    static inline void (*resolveLayout)() = nullptr;
    static inline unsigned shapeChanges = 0; ///< grows when any element may have moved or got another size
    static inline void (*contentChanged)(Object& object, Change change) = nullptr;

private:
    friend class Object;
    friend class Copier;
    friend class World;

    void Touch(); ///< everything below must be computed anew
    void TellParent(Change change) const;
    void Update() const;
    void UpdateRect() const;
    const Transform* Parent() const;

    Object& object;
    Vec3 position, rotation, scale{1, 1, 1};
    std::unique_ptr<RectShape> shape;
    mutable Affine world;
    mutable float depth = 0;
    mutable Rect rect;
    mutable bool dirty = true;
    unsigned version = 0;
};

} // namespace engine
