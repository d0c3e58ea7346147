/// Functions with which groups measure and place their elements, along one axis at a time.
#pragma once

#include "engine/ui/Layout.h"

namespace engine::layout {

inline float& Part(Vec2& v, int axis) { return axis == 0 ? v.x : v.y; }
inline float Part(const Vec2& v, int axis) { return axis == 0 ? v.x : v.y; }

/// Calls `use` for each child that a group arranges: those that are active and have a rectangle.
template<class F> void ForEachElement(const Object& object, F use)
{
    for (size_t i = 0; i < object.ChildCount(); ++i)
        if (Object* child = object.Child(i).Get(); child && child->IsActive() && child->transform.Shape())
            use(*child);
}

inline bool IsStretched(const Object& child, int axis)
{
    const RectShape& shape = *child.transform.Shape();
    return Part(shape.anchorMin, axis) != Part(shape.anchorMax, axis);
}

/// Returns the length that a child needs. If it is stretched and has no SizeFitter for this axis, it needs 0.
inline float WantedSize(const Object& child, int axis)
{
    if (Ref<SizeFitter> fitter = child.Get<SizeFitter>(); fitter && fitter->Fits(axis))
        return fitter->WantedSize(axis);
    return IsStretched(child, axis) ? 0 : Part(child.transform.Size(), axis);
}

inline void SetSize(Object& child, int axis, float size)
{
    Vec2 now = child.transform.Size();
    if (Part(now, axis) == size)
        return;
    Part(now, axis) = size;
    child.transform.SetSize(now);
}

/// Places the left or bottom edge of a child at a distance from that edge of its parent.
inline void SetPlace(Object& child, int axis, float parentEdge, float distance)
{
    Vec2 size = child.transform.Size(), pivot = child.transform.Shape()->pivot;
    Vec3 place = child.transform.LocalPosition();
    float wanted = parentEdge + distance + Part(pivot, axis) * Part(size, axis);
    float& now = axis == 0 ? place.x : place.y;
    if (now == wanted)
        return;
    now = wanted;
    child.transform.SetLocalPosition(place);
}

} // namespace engine::layout
