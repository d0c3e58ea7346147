/// Connects the window and the renderer to the frame: draws what the cameras see, then the overlays. The game also runs
/// without a display.
#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Window.h"

namespace engine {

class Camera;

class Display {
public:
    static Result<std::unique_ptr<Display>> Open(const WindowOptions& options);
    ~Display();
    /// Returns null if there is no display.
    static Display* Current();

    Window& GetWindow() const { return *window; }
    Renderer& GetRenderer() { return *renderer; }
    static inline constinit Color bars{0, 0, 0, 1}; ///< colour of the window beside the screen
    bool draws = true;                              ///< if false, frames aren't drawn

    /// Returns what the last drawing has put on the screen. The picture of a frame is complete for routines that wait
    /// for the end of the frame.
    Bitmap ReadScreen();
    Bitmap ReadWindow(); ///< includes the parts of the window beside the screen

    /// Draws what the cameras and the overlays show now, unless the window already shows the same picture.
    void DrawFrame();
    bool HasDrawn() const { return hasDrawn; } ///< true if the last frame was drawn
    void Draw(const Camera& camera);

private:
    Display() = default;
    Bitmap Read(const Rect& area);

    std::unique_ptr<Window> window;
    std::unique_ptr<Renderer> renderer;
    std::vector<const Camera*> cameras; ///< of this frame
    std::vector<Layer> layers;          ///< what the cameras see, then the overlays
    DrawList list;                      ///< for a single camera, see Draw(camera)
    bool hasDrawn = false;
};

} // namespace engine
