/*
 * Changes single measures of an element by copying its shape, replacing one coordinate and setting
 * the whole shape again. The static helpers get the axis as a pointer to a member of Vec2, so one
 * function serves both x and y. The positions take another way, through SetLocalPosition. Elements
 * need a rectangle for all setters that use the shape, since it is read without a check.
 */
#include "game/ui/layout/LayoutRectExtensions.h"

namespace rvx {

using namespace engine;

static void SetSizeDelta(Object& element, float Vec2::* side, float value)
{
    RectShape shape = *element.transform.Shape();
    shape.sizeDelta.*side = value;
    element.transform.SetShape(shape);
}

void LayoutRectExtensions::SetWidth(Object& element, float value) { SetSizeDelta(element, &Vec2::x, value); }
void LayoutRectExtensions::SetHeight(Object& element, float value) { SetSizeDelta(element, &Vec2::y, value); }

void LayoutRectExtensions::SetPositionX(Object& element, float value)
{
    // Depth is set to 0, whatever it was before.
    element.transform.SetLocalPosition({value, element.transform.LocalPosition().y, 0});
}
void LayoutRectExtensions::SetPositionY(Object& element, float value)
{
    element.transform.SetLocalPosition({element.transform.LocalPosition().x, value, 0});
}

static void SetLow(Object& element, float Vec2::* side, float value)
{
    RectShape shape = *element.transform.Shape();
    Vec2 low = shape.OffsetMin();
    low.*side = value;
    // Passes the opposite corner back unchanged, so the element is resized and its other edges
    // stay in place.
    shape.SetOffsets(low, shape.OffsetMax());
    element.transform.SetShape(shape);
}
static void SetHigh(Object& element, float Vec2::* side, float value)
{
    RectShape shape = *element.transform.Shape();
    Vec2 high = shape.OffsetMax();
    high.*side = value;
    shape.SetOffsets(shape.OffsetMin(), high);
    element.transform.SetShape(shape);
}

void LayoutRectExtensions::SetLeft(Object& element, float value) { SetLow(element, &Vec2::x, value); }
void LayoutRectExtensions::SetBottom(Object& element, float value) { SetLow(element, &Vec2::y, value); }
// Offsets grow to the right and upwards, so an inward distance is negative here: 20 becomes -20.
void LayoutRectExtensions::SetRight(Object& element, float value) { SetHigh(element, &Vec2::x, -value); }
void LayoutRectExtensions::SetTop(Object& element, float value) { SetHigh(element, &Vec2::y, -value); }

} // namespace rvx
