#include "engine/graphics/Window.h"

#include "engine/base/Log.h"
#include "engine/graphics/Gl.h"
#include "engine/graphics/WindowSize.h"
#include "engine/graphics/XErrors.h"

#include <SDL2/SDL.h>
#include <algorithm>
#include <cmath>
#include <csignal>
#include <utility>

namespace engine {

namespace {

/// The smallest width and height in points. A smaller window would be hard to find, and its size would be stored.
constexpr int Least = 240;

Error SdlError(const char* what) { return {std::string(what) + ": " + SDL_GetError()}; }

void AskForContext()
{
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
}

/// Returns a message for players. The driver's own message goes to the log.
Error NoOpenGl()
{
    LogError("OpenGL ES 3: {}", SDL_GetError());
    return {"The graphics driver doesn't offer OpenGL ES 3. Try to update it."};
}

/// Returns false if SDL found no screen and continues without one, because players could neither see nor close the
/// program. Returns true if the video driver was chosen on purpose.
bool HasScreen()
{
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return (driver != "offscreen" && driver != "dummy") || SDL_GetHint(SDL_HINT_VIDEODRIVER);
}

/// Closes the window when its terminal is closed, as SDL does on Ctrl+C. If the program was started to ignore that
/// (with nohup), it still does.
void CloseWithTerminal()
{
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
        std::signal(SIGHUP, SIG_IGN);
}

/// Returns the area of the screen that a window can cover below its title bar, in points.
SDL_Rect RoomOnScreen(int screen)
{
    constexpr int Title = 40; // height of the title bar, which the desktop draws
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(screen, &room) != 0)
        return {0, 0, 0, 0};
    return {room.x, room.y + Title, room.w, room.h - Title};
}

/// Limits the size to the screen, which may have become smaller since the player chose the size.
SDL_Point CutTo(const SDL_Rect& room, const WindowShape& chosen)
{
    if (room.w <= 0 || room.h <= 0)
        return {chosen.width, chosen.height};
    return {std::min(chosen.width, room.w), std::min(chosen.height, room.h)};
}

} // namespace

Result<std::unique_ptr<Window>> Window::Open(const WindowOptions& options)
{
    std::unique_ptr<Window> result(new Window);
    result->offscreen = options.offscreen;
    // With a window, Ctrl+C closes the window, so that progress is saved.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, options.offscreen ? "1" : "0");
    if (options.offscreen)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return SdlError("no video");
    if (!options.offscreen && !HasScreen())
        return Error{"there is no display. Start it in a desktop session, or with DISPLAY or WAYLAND_DISPLAY set"};
    if (!options.offscreen)
        CloseWithTerminal();

    AskForContext();
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE;
    const SDL_Point wanted{options.width, options.height};
    const SDL_Rect room = RoomOnScreen(0);
    const Vec2 first = FirstSize({float(room.w), float(room.h)}, {float(wanted.x), float(wanted.y)});
    const SDL_Point own = options.offscreen ? wanted : SDL_Point{int(first.x), int(first.y)};
    const bool isChosen = !options.offscreen && std::min(options.chosen.width, options.chosen.height) > 0;
    const SDL_Point size = isChosen ? CutTo(room, options.chosen) : own;
    if (!options.offscreen && options.chosen.isMaximised)
        flags |= SDL_WINDOW_MAXIMIZED;
    const IgnoreXErrors guard;
    result->window =
        SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y, flags);
    if (!result->window)
        return NoOpenGl();
    if (!options.offscreen)
        SDL_SetWindowMinimumSize(result->window, Least, Least);
    result->ownWidth = own.x;
    result->ownHeight = own.y;
    result->shape = options.chosen;
    result->context = SDL_GL_CreateContext(result->window);
    if (!result->context)
        return NoOpenGl();
    gl::ContextOpened();
    SDL_StopTextInput(); // SDL starts with text input, in which input methods would take the letters that play
    result->SetRefreshesPerFrame(options.offscreen ? 0 : 1);
    result->MeasureSize();
    return result;
}

void Window::ShowMessage(const std::string& title, const std::string& text)
{
    if (SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr) != 0)
        LogWarning("the window for a message can't be opened: {}", SDL_GetError());
}

Window::~Window()
{
    if (context) {
        gl::ContextClosing();
        SDL_GL_DeleteContext(context);
    }
    if (window)
        SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::MeasureSize()
{
    int points = 0;
    SDL_GetWindowSize(window, &points, nullptr);
    SDL_GL_GetDrawableSize(window, &width, &height);
    pixelsPerPoint = points > 0 ? float(width) / float(points) : 1;
    if (!offscreen)
        MeasureOnDesktop(window, width, height);
}

void Window::ComeToFront()
{
    if (minimised)
        SDL_RestoreWindow(window);
    SDL_RaiseWindow(window);
}

void Window::SetIcon(const Bitmap& picture)
{
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormat(0, picture.Width(), picture.Height(), 32, SDL_PIXELFORMAT_RGBA32);
    if (!surface)
        return LogWarning("the window's icon can't be set: {}", SDL_GetError());
    // A bitmap begins with the bottom row, a surface with the top row.
    for (int y = 0; y < picture.Height(); ++y)
        std::copy_n(&picture.At(0, picture.Height() - 1 - y), picture.Width(),
                    reinterpret_cast<Pixel*>(static_cast<std::byte*>(surface->pixels) + y * surface->pitch));
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

WindowShape Window::ChosenShape() const
{
    const bool isOwn = shape.width == ownWidth && shape.height == ownHeight;
    return isOwn ? WindowShape{0, 0, shape.isMaximised} : shape;
}

void Window::RememberShape()
{
    const Uint32 flags = SDL_GetWindowFlags(window);
    if (offscreen || flags & (SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN))
        return;
    const WindowShape now{int(std::lround(float(width) / pixelsPerPoint)),
                          int(std::lround(float(height) / pixelsPerPoint)), (flags & SDL_WINDOW_MAXIMIZED) != 0};
    const bool isSame = now.width == shape.width && now.height == shape.height;
    if (!now.isMaximised && !isSame)
        shapeBefore = std::exchange(shape, now);
    else if (now.isMaximised && isSame) // the window gets its full size before SDL reports that it is maximised
        shape = shapeBefore;
    shape.isMaximised = now.isMaximised;
}

/// The pixels of an off-screen window can't change their size, so the context moves to a new window.
void Window::Resize(int newWidth, int newHeight)
{
    SDL_Window* next = SDL_CreateWindow(SDL_GetWindowTitle(window), 0, 0, newWidth, newHeight, SDL_WINDOW_OPENGL);
    if (!next || SDL_GL_MakeCurrent(next, context) != 0) {
        LogError("the off-screen window cannot be resized: {}", SDL_GetError());
        if (next)
            SDL_DestroyWindow(next);
        return;
    }
    SDL_DestroyWindow(std::exchange(window, next));
    MeasureSize();
    RenewPicture();
}

void Window::SetFullscreen(bool on)
{
    if (!offscreen && SDL_SetWindowFullscreen(window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) != 0)
        return LogWarning("full screen cannot be changed: {}", SDL_GetError());
    if (!on && !offscreen && shape.isMaximised)
        SDL_MaximizeWindow(window); // SDL has restored the size from before it was maximised
    fullscreen = on;
    MeasureSize();
}

void Window::SetRefreshesPerFrame(int refreshes)
{
    if (std::exchange(heldRefreshes, refreshes) != refreshes)
        SDL_GL_SetSwapInterval(refreshes);
}

Window::Screen Window::ScreenMode() const
{
    SDL_DisplayMode mode{};
    if (SDL_GetDesktopDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(window)), &mode) != 0)
        return {width, height, 0};
    return {mode.w, mode.h, mode.refresh_rate};
}

int Window::HighestRefreshRate()
{
    int highest = 0;
    for (int screen = 0; screen < SDL_GetNumVideoDisplays(); ++screen)
        for (int i = 0; i < SDL_GetNumDisplayModes(screen); ++i)
            if (SDL_DisplayMode mode{}; SDL_GetDisplayMode(screen, i, &mode) == 0)
                highest = std::max(highest, mode.refresh_rate);
    return highest;
}

void Window::Update()
{
    gl::DeleteReleased(); // here, because not every frame is drawn
    SDL_PumpEvents();
    SDL_Event event;
    while (SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_QUIT, SDL_QUIT) > 0)
        closeRequested = true;
    while (SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_WINDOWEVENT, SDL_WINDOWEVENT) > 0) {
        RenewPicture(); // any such event, like a resize or a move to another screen, may have destroyed the picture
        switch (event.window.event) {
        case SDL_WINDOWEVENT_CLOSE:
            closeRequested = true;
            break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            focused = true;
            SDL_DisableScreenSaver();
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            focused = false;
            SDL_EnableScreenSaver(); // otherwise a forgotten game would keep the whole machine awake
            break;
        default:
            break;
        }
    }
    if (!offscreen) {
        const Uint32 flags = SDL_GetWindowFlags(window);
        minimised = flags & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN);
        fullscreen = flags & SDL_WINDOW_FULLSCREEN;
    }
    MeasureSize();
    RememberShape();
}

/// Makes sure that several frames are drawn, because some drivers only notice a new size after a frame was presented.
void Window::RenewPicture()
{
    constexpr int Frames = 3;
    framesToRenew = Frames;
}

void Window::Present()
{
    SDL_GL_SwapWindow(window);
    framesToRenew = std::max(0, framesToRenew - 1);
    if (offscreen)
        glFinish(); // without a screen, Present wouldn't wait, and each unfinished frame uses megabytes
}

} // namespace engine
