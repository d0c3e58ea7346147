#include "engine/ui/Graphic.h"

#include "engine/graphics/Material.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"

namespace engine {

DESCRIBE(Graphic)
{
    NEEDS_RECT()
    FIELDS(color, material, touchable)
    CALLABLE(SetAlpha)
}

bool Graphic::WasShown() const { return shownFrame >= Time::FrameCount() - 1; }

bool Graphic::Contains(Vec2 point) const
{
    Rect rect = GetTransform().LocalRect();
    return point.x >= rect.x && point.x <= rect.Right() && point.y >= rect.y && point.y <= rect.Top();
}

} // namespace engine
