/// The running program: folders, window, sound, input, and the loop that drives the frames.
#pragma once

#include "engine/base/Result.h"
#include "engine/view/Display.h"

#include <memory>
#include <string>

namespace engine {

struct ApplicationOptions {
    std::string title = "RVX";
    int width = 1707, height = 960; ///< as far as the screen has room
    bool display = true;            ///< off: no picture at all
    bool offscreen = false;         ///< a picture, but no window
    bool sound = true;              ///< off: silent, but in time
    std::string link;               ///< that it was opened with. One that runs already gets it
    std::string dataFolder;         ///< where the player's files lie; empty: the user's own folder
};

class SoleInstance;

class Application {
public:
    /// Null when another one runs with the same files: that one has got the link and comes to the front.
    static Result<std::unique_ptr<Application>> Start(const ApplicationOptions& options);
    ~Application();
    static Application* Current();

    /// Frames in real time until somebody quits or closes the window.
    void Run();
    /// One frame of so many seconds; everything that was started in the background ends before the next one.
    void Step(double seconds);

    /// Leaves the loop at the end of this frame.
    void Quit() { isQuitting = true; }
    bool IsQuitting() const { return isQuitting; }

    /// About so many frames a second, as the screen can share them out; -1: as many as it shows.
    int TargetFrameRate() const { return targetFrameRate; }
    void SetTargetFrameRate(int rate) { targetFrameRate = rate; }
    /// Whether the loop goes on while the window is hidden.
    bool runsInBackground = false;

    Display* GetDisplay() { return display.get(); }

private:
    Application() = default;
    void HangIntoFrame();
    void FollowWindow();
    void FollowFullscreenKey();
    void SetHeld(bool held);
    int SetPace();
    void WaitForTurn(double seconds);

    std::unique_ptr<SoleInstance> sole;
    std::unique_ptr<Display> display;
    int targetFrameRate = 60;
    bool isQuitting = false, isHeld = false, hadFocus = true;
};

} // namespace engine
