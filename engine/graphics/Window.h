/// The program's window with its drawing context. An off-screen window needs no display.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Result.h"
#include "engine/graphics/Bitmap.h"

#include <memory>
#include <string>

struct SDL_Window;

namespace engine {

/// The size that the player has given the window, in points. 0 x 0 if the player hasn't changed it.
struct WindowShape {
    int width = 0, height = 0; ///< while it isn't maximised
    bool isMaximised = false;
};

struct WindowOptions {
    std::string title = "RVX";
    int width = 540, height = 960; ///< pixels of an off-screen window; others use FirstSize
    bool offscreen = false;
    WindowShape chosen = {}; ///< the player's last choice, which replaces that size; ignored if off-screen
};

class Window {
public:
    static Result<std::unique_ptr<Window>> Open(const WindowOptions& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /// Shows a message in a small window of its own, and waits until it is closed. For a program that can't open its
    /// real window.
    static void ShowMessage(const std::string& title, const std::string& text);

    /// The area that is drawn on, in pixels.
    int Width() const { return width; }
    int Height() const { return height; }
    /// Returns the factor that converts window coordinates, as the pointer reports them, to pixels.
    float PixelsPerPoint() const { return pixelsPerPoint; }

    void SetIcon(const Bitmap& picture);
    void ComeToFront();
    /// Resizes an off-screen window. The size of other windows is up to the player.
    void Resize(int newWidth, int newHeight);
    WindowShape ChosenShape() const;
    void SetFullscreen(bool on); ///< an off-screen window only remembers it
    bool Fullscreen() const { return fullscreen; }
    /// Shows each picture for this number of screen refreshes, if the driver can do that. If 0, pictures don't wait for
    /// the screen.
    void SetRefreshesPerFrame(int refreshes);
    /// The size of the whole screen in pixels, and its refresh rate, which is 0 if unknown.
    struct Screen {
        int width, height, refreshRate;
    };
    Screen ScreenMode() const;
    /// Returns the highest rate among all modes of all screens, or 0 if none is known.
    static int HighestRefreshRate();

    /// Handles the window's events since the last call. Pointer and key events are left for the input.
    void Update();
    bool CloseRequested() const { return closeRequested; }
    bool Minimised() const { return minimised; } ///< or hidden
    bool Focused() const { return focused; }

    void Present();
    /// Returns true if the window still shows the last presented picture. If not, it must be drawn again.
    bool KeepsPicture() const { return framesToRenew == 0; }

private:
    Window() = default;
    void MeasureSize();
    void RenewPicture();
    void RememberShape();

    SDL_Window* window = nullptr;
    void* context = nullptr;
    int width = 0, height = 0;
    int ownWidth = 0, ownHeight = 0; ///< chosen by the program, in points
    WindowShape shape, shapeBefore;  ///< the last two while neither hidden nor full screen
    float pixelsPerPoint = 1;
    int framesToRenew = 0, heldRefreshes = -1;
    bool offscreen = false, closeRequested = false, minimised = false, focused = true, fullscreen = false;
};

} // namespace engine
