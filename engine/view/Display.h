/// The window and the renderer, hung into the frame: draws what the cameras see, then the overlays. The game also runs
/// without one.
#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Window.h"

namespace engine {

class Camera;

class Display {
public:
    static Result<std::unique_ptr<Display>> Open(const WindowOptions& options);
    ~Display();
    /// Null while there is none.
    static Display* Current();

    Window& GetWindow() const { return *window; }
    Renderer& GetRenderer() { return *renderer; }
    static inline constinit Color bars{0, 0, 0, 1}; ///< of the window, where the screen leaves some free
    bool draws = true;                              ///< off: frames pass without a picture

    /// What stands on the screen after the last drawing; whole in the waits for the end of the frame.
    Bitmap ReadScreen();
    Bitmap ReadWindow(); ///< with what lies beside the screen

    /// Nothing is drawn while the window shows the same already.
    void DrawFrame();
    bool HasDrawn() const { return hasDrawn; } ///< in the last frame
    void Draw(const Camera& camera);

private:
    Display() = default;
    Bitmap Read(const Rect& area);

    std::unique_ptr<Window> window;
    std::unique_ptr<Renderer> renderer;
    std::vector<const Camera*> cameras; ///< of this frame
    std::vector<Layer> layers;          ///< what they see, then the overlays
    DrawList list;                      ///< of a camera that draws by itself
    bool hasDrawn = false;
};

} // namespace engine
