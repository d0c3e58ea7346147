/// The root of interface elements: gives them units that fit every screen, and draws them in tree order.
#pragma once

#include "engine/view/Camera.h"
#include "engine/view/Renderable.h"

#include <vector>

namespace engine {

class Graphic;
class RectMask;

enum class CanvasKind : uint8_t {
    Overlay, ///< in front of everything that cameras show; world units are screen pixels
    Camera,  ///< fills the view of a camera, and is sorted together with its sprites
    World,   ///< lies in the scene at its own transform, and is sorted together with the sprites
};

/// Sets the size of a canvas's units. Without a scaler, units are pixels.
class CanvasScaler : public Component {
public:
    void Describe(Describer&);

    Vec2 referenceResolution{1080, 1920}; ///< the screen size for which the elements were placed
    float match = 0;                      ///< 0: units follow the width of the screen, 1: its height

    float Factor(Vec2 screen) const;
};

class Canvas : public Renderable {
public:
    void Describe(Describer&);

    CanvasKind kind = CanvasKind::Overlay;
    Ref<Camera> camera;           ///< if null, the main camera or another one that shows the layer
    float distance = 10;          ///< of a camera canvas: its distance from the camera
    bool overrideSorting = false; ///< of a canvas inside another one: sorts it separately, by its own sorting order

    /// Returns the number of pixels per unit.
    float ScaleFactor() const { return scaleFactor; }
    /// Returns the area of the canvas on the screen, in pixels.
    Rect PixelRect() const;
    Ref<Camera> UsedCamera() const; ///< null for overlays
    /// Convert between screen pixels and the coordinates of the space in which the canvas lies.
    Vec2 FromScreen(Vec2 point) const;
    Vec2 ToScreen(Vec2 point) const;

    /// Returns where a point of an element lies on the screen. Works for every kind of canvas.
    static Vec2 ScreenPoint(const Object& element, Vec2 local = {});
    /// Converts a point of the screen to the element's own coordinates.
    static Vec2 ToLocal(const Object& element, Vec2 screenPoint);
    /// Returns the canvas that draws an element, or null if it isn't on a canvas.
    static Ref<Canvas> Of(const Object& element);
    /// Applies changes of scalers, cameras and the screen now instead of before the next drawing, and arranges the
    /// elements.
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

    /// Returns true if the canvas draws its elements itself. A canvas inside another one is drawn by that one, unless
    /// it has `overrideSorting`.
    bool IsRoot() const;
    void Place();
    /// Called when something was added or removed below an object, so that its canvases collect their elements again.
    static void ForgetElements(const Object& object);
    void Collect();
    void CollectBelow(Object& object, RectMask* mask);
    void MarkShown();
    bool LiesBefore(const Canvas& other) const;
    void FindHits(Vec2 screenPoint, std::vector<Graphic*>& hits);
    /// Returns the area that the canvas fills, in the coordinates of FromScreen. Empty if the canvas lies in the scene.
    Rect WholeScreen() const;

    float scaleFactor = 1;
    float unitSize = 1;            ///< of the outermost canvas, in units of the space in which it lies
    std::vector<Element> elements; ///< rearmost first
    std::vector<RectMask*> masks;  ///< outer ones first
    bool isCollected = false;
};

} // namespace engine
