/// Base class of everything that is visible on a canvas. Its object has a rectangle.
#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/object/Component.h"

#include <memory>

namespace engine {

class Material;

/// The values with which an element draws itself.
struct Painter {
    DrawList& list;
    DrawStyle style;         ///< sorting key and clipping area of the canvas, colour and material of the element
    float pixelsPerUnit = 1; ///< of the canvas
    float unitSize = 1;      ///< the size of a unit of the canvas, in units of the list
    bool onPixels = false;   ///< true if one unit of the list is one pixel
    /// The area that the canvas fills, in units of the list. Empty if the canvas lies in the scene.
    Rect screen;
};

class Graphic : public Component {
public:
    void Describe(Describer&);

    Color color;
    std::shared_ptr<Material> material; ///< null for the normal look
    bool touchable = true;              ///< takes presses, so that elements behind it get none

    float Alpha() const { return color.a; }
    void SetAlpha(float alpha) { color.a = alpha; }
    void SetColor(const Color& value) { color = value; }

    virtual void Draw(Painter& painter) = 0;
    /// Returns true if the element takes presses at this point. The point is in local units.
    virtual bool Contains(Vec2 point) const;
    /// Returns true if the element has no picture. If such an element is as wide as the screen, it also covers the
    /// parts of the window beside the screen. If it is as high as the screen, it covers the parts above and below.
    virtual bool IsPlain() const { return false; }

    /// Returns true if the element was already visible in the last frame.
    bool WasShown() const;

protected:
    /// Extends a local rectangle to the edges of the window if it is as wide or as high as `screen`, the area that its
    /// canvas fills.
    Rect ToWindowEdges(const Rect& place, const Rect& screen) const;

private:
    friend class Canvas;
    friend class Control;

    Color tint;               ///< set by the control to which the graphic belongs
    bool isRecolored = false; ///< the tint replaces the colour instead of being multiplied with it
    long shownFrame = -2;     ///< the last frame in which the graphic was on the screen
};

} // namespace engine
