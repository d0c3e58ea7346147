/// The running program: its folders, window, sound and input, and the loop that runs the frames.
#pragma once

#include "engine/base/Result.h"
#include "engine/view/Display.h"

#include <memory>
#include <string>

namespace engine {

struct ApplicationOptions {
    std::string title = "RVX";
    int width = 1707, height = 960; ///< until the player resizes the window; fitted to the screen
    bool display = true;            ///< false: nothing is drawn
    bool offscreen = false;         ///< draws without a window
    bool sound = true;              ///< false: silent, but sounds keep their time
    std::string link;               ///< the link that opened the program; a running one receives it
    std::string dataFolder;         ///< for the player's files; empty: the user's own folders
};

class SoleInstance;

class Application {
public:
    /// Returns null if the program already runs with the same files. The running one then gets the link and comes to
    /// the front.
    static Result<std::unique_ptr<Application>> Start(const ApplicationOptions& options);
    ~Application();
    static Application* Current();

    /// Runs frames in real time until Quit is called or the window is closed.
    void Run();
    /// Runs one frame of so many seconds. The frame first waits until all background work is done.
    void Step(double seconds);
    static constexpr double LongestFrame = 3; ///< seconds; after a longer frame, the game is told to pause
    /// Returns true while the game is told to pause because of such a frame, although the player hasn't left it.
    static bool IsPausedByHang() { return isPausedByHang; }

    /// Ends the program's loop after this frame.
    void Quit() { isQuitting = true; }
    bool IsQuitting() const { return isQuitting; }

    /// The wanted number of frames per second. If the screen's refresh rate is known, the real number is the refresh
    /// rate divided by a whole number, so that it is about the wanted one. -1 stands for the refresh rate itself.
    int TargetFrameRate() const { return targetFrameRate; }
    void SetTargetFrameRate(int rate) { targetFrameRate = rate; }
    /// True if the loop continues while the window is hidden.
    bool runsInBackground = false;

    Display* GetDisplay() { return display.get(); }

private:
    Application() = default;
    void AddFrameCallbacks();
    void FollowWindow();
    void FollowFullscreenKey();
    void SetHeld(bool held);
    static void RunFrame(double seconds);
    static inline bool isPausedByHang = false;
    int SetPace();
    void WaitForTurn(double seconds);

    std::unique_ptr<SoleInstance> sole;
    std::unique_ptr<Display> display;
    int targetFrameRate = 60;
    bool isQuitting = false, isHeld = false, hadFocus = true;
};

} // namespace engine
