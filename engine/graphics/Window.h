/// The program's window with its drawing context. Without a display it opens off-screen, drawn by the software
/// rasteriser.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Result.h"
#include "engine/graphics/Bitmap.h"

#include <memory>
#include <string>

struct SDL_Window;

namespace engine {

/// How the player leaves a window, in points. Without a size nobody has chosen one.
struct WindowShape {
    int width = 0, height = 0; ///< when it is not maximised
    bool isMaximised = false;
};

struct WindowOptions {
    std::string title = "RVX";
    int width = 540, height = 960; ///< pixels of an off-screen one. Others follow the screen: FirstSize
    bool offscreen = false;
    WindowShape chosen = {}; ///< before, by the player: in place of that size, but for an off-screen one
};

class Window {
public:
    static Result<std::unique_ptr<Window>> Open(const WindowOptions& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /// A small window of its own, for a program that can't open its real one. Waits until it is closed.
    static void ShowMessage(const std::string& title, const std::string& text);

    /// The area that is drawn on, in pixels.
    int Width() const { return width; }
    int Height() const { return height; }
    /// Window coordinates, as the pointer reports them, times this are pixels.
    float PixelsPerPoint() const { return pixelsPerPoint; }

    void SetIcon(const Bitmap& picture);
    void ComeToFront();
    /// Of an off-screen one. Others belong to the player.
    void Resize(int newWidth, int newHeight);
    WindowShape ChosenShape() const;
    void SetFullscreen(bool on); ///< an off-screen window only remembers it
    bool Fullscreen() const { return fullscreen; }
    /// Each picture stays for so many refreshes of the screen, if the driver can; 0: no matter where the screen is.
    void HoldPictures(int refreshes);
    /// Size of the whole screen in pixels and its refresh rate, which is 0 when it doesn't tell.
    struct Screen {
        int width, height, refreshRate;
    };
    Screen ScreenMode() const;
    /// Of all modes of all screens. 0 when none of them tells.
    static int HighestRefreshRate();

    /// Takes what happened to the window since the last call; pointer and key events stay for the input.
    void Update();
    bool CloseRequested() const { return closeRequested; }
    bool Minimised() const { return minimised; } ///< or hidden
    bool Focused() const { return focused; }

    void Present();
    /// What was presented last still stands there; else it has to be drawn again.
    bool KeepsPicture() const { return framesToRenew == 0; }

private:
    Window() = default;
    void MeasureSize();
    void RenewPicture();
    void RememberShape();

    SDL_Window* window = nullptr;
    void* context = nullptr;
    int width = 0, height = 0;
    int ownWidth = 0, ownHeight = 0; ///< what the program gave it, in points like all that follow
    WindowShape shape, shapeBefore;  ///< when it was last seen neither hidden nor full screen, and before that
    float pixelsPerPoint = 1;
    int framesToRenew = 0, heldRefreshes = -1;
    bool offscreen = false, closeRequested = false, minimised = false, focused = true, fullscreen = false;
};

} // namespace engine
