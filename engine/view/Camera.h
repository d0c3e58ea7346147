/// Shows the layers of the scene on a part of the screen or on a texture. Cameras draw one after the other by depth.
#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/object/Component.h"

namespace engine {

enum class ClearMode { Color, Nothing };

class Camera : public Component {
public:
    void Describe(Describer&);

    float size = 5;  ///< world units from the middle to the upper edge
    float depth = 0; ///< larger draws later
    float nearDistance = 0;
    std::vector<std::string> layers{"Default"};
    ClearMode clearMode = ClearMode::Color;
    Color clearColor{0, 0, 0, 1};
    Rect viewport{0, 0, 1, 1}; ///< share of the screen
    bool fillsWindow = false;  ///< also shows what lies beside the screen, up to the window's edges
    std::shared_ptr<Texture> target;
    std::shared_ptr<Material> effect; ///< what this camera drew is redrawn through it before the next camera draws

    /// The one whose object has the tag "MainCamera", else the first.
    static Ref<Camera> Main();
    /// The main one if it shows the layer, else another one that does. Without any it is the main one.
    static Ref<Camera> Showing(const std::string& layer);
    /// Pixels that they show to the left of the screen and below it, and as many to its right and above.
    static Vec2 ShownBeside();

    float Aspect() const; ///< width to height
    bool Shows(const std::string& layer) const;
    bool ShowsBeside() const; ///< costs too much at the lowest quality
    View GetView() const;

    // Screen points: pixels from the bottom left; z is the distance in front of the camera.
    Vec3 ScreenToWorld(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const;

    /// Draws now, into the target. Nothing happens without a display.
    void Render() const;

private:
    Rect PixelArea() const; ///< on the screen or the target
};

} // namespace engine
