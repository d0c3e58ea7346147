/*
 * Hooks the window and its renderer into the phases of a frame. Opening a display makes it the
 * current one, which the frame callbacks look up anew each time, so they do nothing once it is
 * gone. A frame updates the window and fits the screen to it, then collects one draw list for each
 * camera and a last one for the overlays, and presents the window only if something was drawn.
 */
#include "engine/view/Display.h"

#include "engine/object/Running.h"
#include "engine/object/World.h"
#include "engine/view/Camera.h"
#include "engine/view/Renderable.h"
#include "engine/view/Screen.h"

namespace engine {

namespace {

Display* current = nullptr;

// A null camera selects the overlays; otherwise the list gets the components that aren't overlays
// and whose layer the camera shows.
void AddRenderables(DrawList& list, const Camera* camera)
{
    list.Clear();
    ForEachRunning<Renderable>([&](Renderable& shown) {
        if (shown.IsOverlay() == !camera && (!camera || camera->Shows(shown.GetObject().layer)))
            Guard(shown, "Draw", [&] { shown.Draw(list, camera); });
    });
}

void UpdateWindow()
{
    if (!current)
        return;
    Window& window = current->GetWindow();
    window.Update();
    Screen::Fit(window.Width(), window.Height());
}

/// Adds the drawing to the frame. This is done only once, because World keeps the callbacks for ever, while displays
/// may be opened and closed.
void AddFrameCallbacks()
{
    // Runs after the callback with -110 in which Screen adopts a new orientation, so Fit already
    // uses it.
    static const InFrame update(Phase::Arrivals, UpdateWindow, -100);
    static const InFrame draw(Phase::Render, [] {
        if (current && current->draws)
            current->DrawFrame();
    });
    static const InFrame present(Phase::Present, [] {
        if (current && current->draws && current->HasDrawn())
            current->GetWindow().Present();
    });
}

} // namespace

Display* Display::Current() { return current; }

Result<std::unique_ptr<Display>> Display::Open(const WindowOptions& options)
{
    Result<std::unique_ptr<Window>> window = Window::Open(options);
    if (!window)
        return Error{window.Message()};
    std::unique_ptr<Display> display(new Display);
    display->window = std::move(*window);
    display->renderer = std::make_unique<Renderer>(*display->window);
    current = display.get();
    AddFrameCallbacks();
    // Fits the screen at once, so that its size is right before the first frame.
    UpdateWindow();
    return display;
}

Display::~Display()
{
    // A display opened later may already be the current one and must stay so.
    if (current == this)
        current = nullptr;
}

Bitmap Display::ReadScreen() { return Read(Screen::Area()); }

Bitmap Display::ReadWindow() { return Read({}); }

Bitmap Display::Read(const Rect& area)
{
    if (!hasDrawn) { // what was already presented can't be read any more, so it is drawn again
        // Otherwise an unchanged picture wouldn't be drawn again, and there would be nothing to
        // read.
        renderer->ForgetFrame();
        DrawFrame();
    }
    return renderer->Read(area);
}

void Display::DrawFrame()
{
    cameras.clear();
    ForEachRunning<Camera>([&](const Camera& camera) { cameras.push_back(&camera); });
    // Equal depths fall back to the tree order, because std::sort keeps no order among equals.
    std::sort(cameras.begin(), cameras.end(), [](const Camera* a, const Camera* b) {
        return a->depth != b->depth ? a->depth < b->depth : a->TreeOrder() < b->TreeOrder();
    });
    // With two cameras, layers 0 and 1 are theirs and layer 2 holds the overlays.
    layers.resize(cameras.size() + 1);
    for (size_t i = 0; i < cameras.size(); ++i) {
        AddRenderables(layers[i].list, cameras[i]);
        layers[i].view = cameras[i]->GetView();
        if (cameras[i]->ShowsBeside())
            layers[i].view = Screen::ToWindowEdges(layers[i].view);
    }
    AddRenderables(layers.back().list, nullptr);
    layers.back().view = View::Pixels(Screen::Size().x, Screen::Size().y);
    layers.back().view.viewport = Screen::Area();
    if (Camera::ShownBeside() != Vec2())
        layers.back().view = Screen::ToWindowEdges(layers.back().view);
    hasDrawn = renderer->DrawFrame(layers, bars);
}

void Display::Draw(const Camera& camera)
{
    // Uses a list of its own, so that the layers of the frame stay as they are.
    AddRenderables(list, &camera);
    renderer->Draw(camera.GetView(), list);
}

} // namespace engine
