/// Position, rotation and scale of a scene object, and the rectangle of an interface element. Matrices are 2D: z is
/// only a depth, scales may be 0 or negative, and rotations about x and y make the object look lower or narrower.
#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <memory>

namespace engine {

class Object;

/// The rectangle of an interface element, laid out inside its parent's rectangle.
struct RectShape {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vec2 anchoredPosition;    ///< offset of the pivot from Lerp(anchorMin, anchorMax, pivot)
    Vec2 sizeDelta{100, 100}; ///< added to the distance of the anchors; the whole size if they coincide

    // Offsets of the lower left corner from anchorMin, and of the upper right corner from anchorMax.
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
    Vec3 LocalRotation() const { return rotation; } ///< degrees about x, y and z, exactly as they were set
    void SetLocalRotation(Vec3 value);
    Vec3 LocalScale() const { return scale; }
    void SetLocalScale(Vec3 value);

    Vec3 Position() const;
    void SetPosition(Vec3 value);
    Vec3 Rotation() const;
    void SetRotation(Vec3 value);
    Vec3 WorldScale() const;

    const Affine& ToWorld() const;
    float Depth() const; ///< world z; doesn't change how large the object looks
    Vec3 PointToWorld(Vec3 local) const;
    Vec3 PointToLocal(Vec3 world) const;

    /// Returns null if the object is no interface element. MakeRect makes it one.
    const RectShape* Shape() const { return shape.get(); }
    void MakeRect();
    void SetShape(const RectShape& value);
    /// Returns the element's rectangle relative to its pivot, in local units. Updates outdated layouts first.
    Rect LocalRect() const;
    Vec2 Size() const { return LocalRect().Size(); }
    /// Changes sizeDelta so that the element gets this size in its current parent.
    void SetSize(Vec2 size);

    /// Changes whenever the world matrix or the rectangle may have changed.
    unsigned Version() const { return version; }

    enum class Change : uint8_t { Size, Tree };
    /// Tells the interface layer that the content of this object has changed, so that layouts are updated.
    void ContentChanged(Change change) const;

    /// Called before a rectangle is read, so that the interface layer can update outdated layouts.
    static inline void (*resolveLayout)() = nullptr;
    static inline unsigned shapeChanges = 0; ///< grows when any element may have moved or got another size
    static inline void (*contentChanged)(Object& object, Change change) = nullptr;

private:
    friend class Object;
    friend class Copier;
    friend class World;

    void Touch(); ///< marks this transform and all below it for a new computation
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
