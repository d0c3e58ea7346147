#include "engine/app/Application.h"

#include "engine/app/Analytics.h"
#include "engine/app/FramePacer.h"
#include "engine/app/SoleInstance.h"
#include "engine/audio/SceneSound.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/base/SteadyClock.h"
#include "engine/base/Workers.h"
#include "engine/input/EventTimes.h"
#include "engine/input/Input.h"
#include "engine/input/Links.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/text/GlyphPages.h"
#include "engine/view/Screen.h"
#include "engine/web/WebView.h"

#include <algorithm>
#include <chrono>
#include <malloc.h>
#include <sys/stat.h>
#include <thread>
#include <utility>

namespace engine {

namespace {

Application* current = nullptr;

constexpr const char* FullscreenKey = "fullscreen";
constexpr const char* MaximisedKey = "window_maximised";
constexpr const char* WidthKey = "window_width";
constexpr const char* HeightKey = "window_height";

WindowShape StoredShape()
{
    const Settings& stored = StoredSettings();
    return {stored.GetInt(WidthKey), stored.GetInt(HeightKey), stored.GetInt(MaximisedKey) != 0};
}

void StoreShape(const Window& window)
{
    const WindowShape shape = window.ChosenShape();
    StoredSettings().SetInt(WidthKey, shape.width);
    StoredSettings().SetInt(HeightKey, shape.height);
    StoredSettings().SetInt(MaximisedKey, shape.isMaximised);
}

/// Releases unused resources and returns free memory to the system after many objects were freed at once. This happens
/// some seconds after a scene has ended, perhaps in the middle of a song.
void GiveMemoryBack()
{
    constexpr size_t Many = 100; // objects and components; during a play, fewer are freed per frame
    static size_t held = 0;
    const size_t before = std::exchange(held, World::Get().HeldAfterDestruction());
    if (before < held + Many)
        return;
    Resources::ReleaseUnused();
    // Runs on a worker, because it may take as long as several frames.
    RunInBackground([]() -> Result<bool> { return malloc_trim(0) != 0; });
}

} // namespace

Application* Application::Current() { return current; }

Result<std::unique_ptr<Application>> Application::Start(const ApplicationOptions& options)
{
    // Large blocks, such as pages of pictures, return to the system as soon as they are freed. Smaller blocks stay with
    // the program, because the next frames need them again.
    mallopt(M_MMAP_THRESHOLD, 4 << 20);
    mallopt(M_TRIM_THRESHOLD, 16 << 20);
    Folders folders = options.dataFolder.empty() ? Folders::OfUser() : Folders::Below(options.dataFolder);
    if (Outcome made = CreateFolder(folders.persistent); !made)
        return Error{"the player's files have no place: " + made.Message()};
    if (Outcome made = CreateFolder(folders.settings); !made)
        return Error{"the player's settings have no place: " + made.Message()};
    ::chmod(folders.settings.c_str(), 0700); // only for this user, since some settings give access to backups
    Result<std::unique_ptr<SoleInstance>> sole = SoleInstance::Claim(folders.settings, options.link);
    if (!sole)
        return Error{sole.Message()};
    if (!*sole)
        return std::unique_ptr<Application>();
    std::unique_ptr<Application> app(new Application);
    app->sole = std::move(*sole);
    for (const std::string& folder : {folders.persistent, folders.settings})
        RemoveLeftovers(folder);
    if (Outcome emptied = DeleteFolder(folders.cache); !emptied) // a crash may have left files there
        LogWarning("{}", emptied.Message());
    SetFolders(folders);
    LinksToUs::launch = options.link;
    ReopenStoredSettings();

    if (options.display) {
        auto display = Display::Open({.title = options.title,
                                      .width = options.width,
                                      .height = options.height,
                                      .offscreen = options.offscreen,
                                      .chosen = StoredShape()});
        if (!display)
            return Error{display.Message()};
        app->display = std::move(*display);
        KeepEventTimes();
        if (StoredSettings().GetInt(FullscreenKey))
            app->display->GetWindow().SetFullscreen(true);
    }
    if (options.sound)
        if (Outcome opened = SceneSound::Get().mixer.OpenDevice(); !opened)
            LogWarning("no sound: {}", opened.Message());
    current = app.get();
    app->AddFrameCallbacks();
    return app;
}

Application::~Application()
{
    sole->StopAnswering();
    World::Get().Quit();
    if (display)
        StoreShape(display->GetWindow());
    StoredSettings().Save();
    Analytics::Flush();
    SceneSound::Get().mixer.CloseDevice();
    if (current == this)
        current = nullptr;
}

/// Callbacks can't be removed from the world, but tests create several applications. So the callbacks are added only
/// once, and use the current application.
void Application::AddFrameCallbacks()
{
    static const InFrame readInput(Phase::Input, [] {
        if (!current)
            return; // then the code that runs the frames updates the input
        Window* window = current->display ? &current->display->GetWindow() : nullptr;
        Input::Get().Update(window ? window->Height() : Screen::Height(), window ? window->PixelsPerPoint() : 1);
        current->FollowFullscreenKey();
    });
    static const auto beginGlyphs = [] { GlyphPages::Shared().BeginFrame(); };
    static const InFrame glyphs(Phase::Layout, beginGlyphs, -100);
    static const InFrame settings(Phase::Present, [] { StoredSettings().Tick(Time::UnscaledDelta()); });
    static const InFrame memory(Phase::Present, GiveMemoryBack);
    // Returns free memory to the system, such as buffers that loading has used. During a scene switch nothing moves on
    // the screen, so the delay isn't seen.
    static const auto trim = [] { malloc_trim(0); };
    static const InFrame trimAtEnd(Phase::SceneEnd, trim, 1000);
}

void Application::FollowFullscreenKey()
{
    if (!display || !Input::Get().WentDown(Key::F11))
        return;
    Window& window = display->GetWindow();
    window.SetFullscreen(!window.Fullscreen());
    StoredSettings().SetInt(FullscreenKey, window.Fullscreen());
}

void Application::SetHeld(bool held)
{
    if (held == isHeld)
        return;
    isHeld = held;
    SceneSound::Get().mixer.Hold(held);
    if (held)
        StoredSettings().Save();
    else
        World::Get().ForgetElapsedTime();
}

/// Reacts to changes of the window. While it is hidden, the program pauses, unless `runsInBackground` is set. If the
/// window has only lost the focus, the program continues, and the game may pause itself.
void Application::FollowWindow()
{
    if (!display)
        return;
    Window& window = display->GetWindow();
    while (const std::optional<std::string> link = sole->TakeTextOfSecondStart()) {
        window.ComeToFront();
        if (!link->empty())
            LinksToUs::activated.Raise(*link);
    }
    bool hasFocus = window.Focused() && !window.Minimised();
    if (hasFocus != hadFocus) {
        hadFocus = hasFocus;
        if (!hasFocus)
            Input::Get().ReleaseAll(Time::RealNow());
        World::Get().NotifyPaused(!hasFocus);
    }
    SetHeld(window.Minimised() && !runsInBackground);
    isQuitting |= window.CloseRequested();
}

/// Returns the frames per second for the loop, and sets for how many refreshes of the screen each picture is shown. If
/// the screen's refresh rate is known, the result is this rate or a whole fraction of it. While a web page is shown, a
/// lower limit of the game is raised to the page's rate, so that the page moves smoothly.
int Application::SetPace()
{
    const bool isLimited = targetFrameRate > 0;
    const int wanted =
        isLimited && WebView::IsAnyShown() ? std::max(targetFrameRate, WebView::PicturesPerSecond) : targetFrameRate;
    if (!display)
        return wanted;
    constexpr int Usual = 60;
    const int screenRate = display->GetWindow().ScreenMode().refreshRate;
    if (screenRate <= 0)
        return isLimited || display->HasDrawn() ? wanted : Usual; // only new pictures wait for the screen
    const int refreshes = isLimited ? FramePacer::RefreshesFor(wanted, screenRate) : 1;
    display->GetWindow().SetRefreshesPerFrame(refreshes);
    return screenRate / refreshes;
}

/// Sleeps for so many seconds. Fetches input events every millisecond meanwhile, so that they get exact times.
void Application::WaitForTurn(double seconds)
{
    constexpr double Slice = 0.001;
    const double end = SteadyNow() + seconds;
    for (double left = seconds; left > 0; left = end - SteadyNow()) {
        Input::Get().Fetch();
        std::this_thread::sleep_for(std::chrono::duration<double>(std::min(left, Slice)));
    }
    Input::Get().Fetch();
}

/// Runs a frame. If it comes so late that the program must have hung, or the machine slept, the game is told that the
/// player was in another program meanwhile. So a song stops where it was in the last frame. What the player pressed
/// since then is ignored, because it wasn't meant for the menu of the pause. The game is told this also if the window
/// has no focus, because the player may have continued the song there.
void Application::RunFrame(double seconds)
{
    World& world = World::Get();
    const bool wasAway = world.IsPlayerAway();
    isPausedByHang = seconds > LongestFrame && !world.ForgetsElapsedTime();
    if (isPausedByHang) {
        world.NotifyPaused(true);
        world.ForgetElapsedTime();
        Input::Get().ForgetWaiting(Time::RealNow());
    }
    world.RunFrame(seconds);
    if (isPausedByHang && !wasAway)
        world.NotifyPaused(false);
    isPausedByHang = false;
}

void Application::Run()
{
    World::Get().SetStepped(false);
    World::Get().ForgetElapsedTime();
    if (display)
        display->GetRenderer().LoadInBackground();
    double last = SteadyNowWithSleep();
    FramePacer pacer;
    while (!isQuitting) {
        double now = SteadyNowWithSleep();
        if (isHeld) {
            display->GetWindow().Update();
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        } else {
            RunFrame(now - last); // after a pause, Time::RealNow also advances by its length
            last = now;
        }
        FollowWindow();
        WaitForTurn(pacer.Rest(SteadyNow(), SetPace()));
    }
}

void Application::Step(double seconds)
{
    World::Get().SetStepped(true);
    RunFrame(seconds);
    if (display && display->GetWindow().CloseRequested())
        isQuitting = true;
}

} // namespace engine
