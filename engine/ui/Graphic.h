/// Base of what can be seen on a canvas. Its object has a rectangle.
#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/object/Component.h"

#include <memory>

namespace engine {

class Material;

/// What an element needs to draw itself.
struct Painter {
    DrawList& list;
    DrawStyle style;         ///< key and clip of the canvas, colour and material of the element
    float pixelsPerUnit = 1; ///< of the canvas at rest
    bool onPixels = false;   ///< one unit of the list is one pixel
    Rect screen;             ///< that the canvas fills, in the units of the list; empty: it stands in the scene
};

class Graphic : public Component {
public:
    void Describe(Describer&);

    Color color;
    std::shared_ptr<Material> material; ///< none: plain
    bool touchable = true;              ///< takes presses; what lies behind gets none

    float Alpha() const { return color.a; }
    void SetAlpha(float alpha) { color.a = alpha; }
    void SetColor(const Color& value) { color = value; }

    virtual void Draw(Painter& painter) = 0;
    /// In local units.
    virtual bool Contains(Vec2 point) const;
    /// It has no picture: as wide as the screen it also covers what the window shows beside it; as high, what lies
    /// above and below.
    virtual bool IsPlain() const { return false; }

    /// On the screen since the last frame at least.
    bool WasShown() const;

protected:
    /// How far a plain one reaches that has this local place. `screen` is what its canvas fills.
    Rect ToWindowEdges(const Rect& place, const Rect& screen) const;

private:
    friend class Canvas;
    friend class Control;

    Color tint;               ///< by the control that it belongs to
    bool isRecolored = false; ///< the tint replaces the colour
    long shownFrame = -2;     ///< the last one in which it was on the screen
};

} // namespace engine
