/// Shows layers of the scene on a part of the screen or on a texture. Cameras draw one after the other, in the order of
/// their depth.
#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/object/Component.h"

namespace engine {

enum class ClearMode { Color, Nothing };

class Camera : public Component {
public:
    void Describe(Describer&);

    float size = 5;  ///< world units from the middle to the upper edge
    float depth = 0; ///< cameras with a larger depth draw later
    float nearDistance = 0;
    std::vector<std::string> layers{"Default"};
    ClearMode clearMode = ClearMode::Color;
    Color clearColor{0, 0, 0, 1};
    Rect viewport{0, 0, 1, 1}; ///< as fractions of the screen
    bool fillsWindow = false;  ///< also shows what lies beside the screen, up to the window's edges
    std::shared_ptr<Texture> target;
    /// A material through which everything that this camera has drawn is drawn again, before the next camera draws.
    std::shared_ptr<Material> effect;

    /// Returns the camera whose object has the tag "MainCamera", or else the first one.
    static Ref<Camera> Main();
    /// Returns a camera that shows the layer, if possible the main one. If no camera shows it, returns the main one.
    static Ref<Camera> Showing(const std::string& layer);
    /// Returns how many pixels the cameras show beyond the screen: x on its left and on its right, y below and above
    /// it.
    static Vec2 ShownBeside();

    float Aspect() const; ///< width divided by height
    bool Shows(const std::string& layer) const;
    bool ShowsBeside() const; ///< false at the lowest quality, because it takes too long there
    View GetView() const;

    // Points of the screen are in pixels from the bottom left; z is the distance in front of the camera.
    Vec3 ScreenToWorld(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const;

    /// Draws into the target now. Does nothing if there is no display.
    void Render() const;

private:
    Rect PixelArea() const; ///< on the screen or the target
};

} // namespace engine
