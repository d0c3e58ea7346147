/// The root of interface elements: gives them units that fit every screen, and draws them in tree order.
#pragma once

#include "engine/view/Camera.h"
#include "engine/view/Renderable.h"

#include <vector>

namespace engine {

class Graphic;
class RectMask;

enum class CanvasKind : uint8_t {
    Overlay, ///< over everything that cameras see; world units are screen pixels
    Camera,  ///< fills the view of a camera, in one order with its sprites
    World,   ///< stands in the scene where its transform says, in one order with its sprites
};

/// How large the units of a canvas are. Without one they are pixels.
class CanvasScaler : public Component {
public:
    void Describe(Describer&);

    Vec2 referenceResolution{1080, 1920}; ///< the screen for which the elements were placed
    float match = 0;                      ///< 0: units follow the screen's width, 1: its height

    float Factor(Vec2 screen) const;
};

class Canvas : public Renderable {
public:
    void Describe(Describer&);

    CanvasKind kind = CanvasKind::Overlay;
    Ref<Camera> camera;           ///< none: the main camera, or one that shows the layer
    float distance = 10;          ///< of a camera canvas: how far in front of the camera it stands
    bool overrideSorting = false; ///< of a canvas inside another one: takes its own sorting order

    /// Pixels for each unit.
    float ScaleFactor() const { return scaleFactor; }
    /// Where it lies on the screen.
    Rect PixelRect() const;
    Ref<Camera> UsedCamera() const; ///< none for overlays
    /// From screen pixels to the units in which the canvas lies, and back.
    Vec2 FromScreen(Vec2 point) const;
    Vec2 ToScreen(Vec2 point) const;

    /// Where a point of an element lies on the screen, whatever the kind of its canvas.
    static Vec2 ScreenPoint(const Object& element, Vec2 local = {});
    /// The way back: a point of the screen in an element's own units.
    static Vec2 ToLocal(const Object& element, Vec2 screenPoint);
    /// The canvas that draws an element; none when there is none above it.
    static Ref<Canvas> Of(const Object& element);
    /// Takes over changes of scalers, cameras and screen at once, not just before the next drawing.
    static void LayoutNow();

    bool IsOverlay() const override { return kind == CanvasKind::Overlay; }
    void Draw(DrawList& list, const Camera* seenBy) override;
    void OnCreated() override;

private:
    friend class Interface;

    struct Element {
        Graphic* graphic;
        RectMask* mask;
    };

    /// Draws its elements itself; one inside another canvas is part of that.
    bool IsRoot() const;
    void Place();
    /// Something came or went below an object: its canvas has to look for its elements again.
    static void ForgetElements(const Object& object);
    void Collect();
    void CollectBelow(Object& object, RectMask* mask);
    void MarkShown();
    bool LiesBefore(const Canvas& other) const;
    void FindHits(Vec2 screenPoint, std::vector<Graphic*>& hits);
    Rect WholeScreen() const; ///< that it fills, in its units. Empty: it stands in the scene

    float scaleFactor = 1;
    std::vector<Element> elements; ///< rearmost first
    std::vector<RectMask*> masks;  ///< outer ones first
    bool isCollected = false;
};

} // namespace engine
