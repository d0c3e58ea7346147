/*
 * Finds running cameras and converts between the pixels they draw to and the world. PixelArea
 * turns the viewport into pixels of the target or screen, and Aspect, GetView and both point
 * conversions build on it. Render hands the camera to the current display, and does nothing if
 * there is none.
 */
#include "engine/view/Camera.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"
#include "engine/object/Describe.h"
#include "engine/object/Running.h"
#include "engine/view/Display.h"
#include "engine/view/Quality.h"
#include "engine/view/Screen.h"

namespace engine {

DESCRIBE_ENUM(ClearMode, Color, Nothing)

DESCRIBE(Camera)
{
    FIELDS(size, depth, nearDistance, layers, clearMode, clearColor, viewport, fillsWindow, target, effect)
    CALLABLE(Render)
}

Ref<Camera> Camera::Main()
{
    Camera* main = nullptr;
    bool isTagged = false;
    ForEachRunning<Camera>([&](Camera& camera) {
        const bool tagged = camera.GetObject().tag == "MainCamera";
        // A tagged camera beats an untagged one. Among equals, the one that comes first in the
        // tree wins, so the result doesn't depend on the order of the visit.
        if (!main || tagged > isTagged || (tagged == isTagged && camera.TreeOrder() < main->TreeOrder())) {
            main = &camera;
            isTagged = tagged;
        }
    });
    return main;
}

Ref<Camera> Camera::Showing(const std::string& layer)
{
    Ref<Camera> found = Main();
    // The main camera is preferred if it shows the layer. Otherwise the last match of the visit is
    // returned, or still the main camera if there is no match.
    if (found && !found->Shows(layer))
        ForEachRunning<Camera>([&](Camera& camera) {
            if (camera.Shows(layer))
                found = &camera;
        });
    return found;
}

Vec2 Camera::ShownBeside()
{
    bool isShown = false;
    ForEachRunning<Camera>([&](const Camera& camera) { isShown |= camera.ShowsBeside(); });
    return isShown ? Vec2{Screen::Area().x, Screen::Area().y} : Vec2();
}

bool Camera::ShowsBeside() const { return fillsWindow && !target && Quality::level != QualityLevel::VeryLow; }

Rect Camera::PixelArea() const
{
    const Vec2 whole = target ? Vec2{float(target->Width()), float(target->Height())} : Screen::Size();
    // The viewport holds fractions: x 0.5 and width 0.5 of 1920 pixels give x 960 and width 960.
    return {viewport.x * whole.x, viewport.y * whole.y, viewport.width * whole.x, viewport.height * whole.y};
}

float Camera::Aspect() const
{
    const Rect area = PixelArea();
    // An area without height would divide by zero, so it counts as square.
    return area.height > 0 ? area.width / area.height : 1;
}

bool Camera::Shows(const std::string& layer) const
{
    return std::find(layers.begin(), layers.end(), layer) != layers.end();
}

View Camera::GetView() const
{
    const Vec3 place = GetTransform().Position();
    View view = View::Camera(place.XY(), size, Aspect(), GetTransform().Rotation().z);
    view.viewport = PixelArea();
    if (!target) {
        // Only the view gets the offset of the screen's area. PixelArea stays relative to it, and
        // so do the points that are converted.
        view.viewport.x += Screen::Area().x;
        view.viewport.y += Screen::Area().y;
    }
    if (clearMode == ClearMode::Color)
        view.clear = clearColor;
    view.target = target;
    view.effect = effect.get();
    return view;
}

Vec3 Camera::ScreenToWorld(Vec3 point) const
{
    const Rect area = PixelArea();
    // Maps the area to -1 to 1. With x 100 and width 800, point 500 becomes 0.
    const Vec2 clip{(point.x - area.x) / area.width * 2 - 1, (point.y - area.y) / area.height * 2 - 1};
    // The z of a screen point is its distance from the camera's depth, as WorldToScreen returns
    // it.
    return {GetView().toClip.Inverse().Apply(clip), GetTransform().Depth() + point.z};
}

Vec3 Camera::WorldToScreen(Vec3 point) const
{
    const Rect area = PixelArea();
    const Vec2 clip = GetView().toClip.Apply(point.XY());
    return {area.x + (clip.x + 1) / 2 * area.width, area.y + (clip.y + 1) / 2 * area.height,
            point.z - GetTransform().Depth()};
}

void Camera::Render() const
{
    if (Display* display = Display::Current())
        display->Draw(*this);
}

} // namespace engine
