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

/// What a scene held goes some time after it, when its objects are really gone: perhaps in the middle of a song.
void GiveMemoryBack()
{
    constexpr size_t Many = 100; // objects and components: a play frees fewer at a time
    static size_t held = 0;
    const size_t before = std::exchange(held, World::Get().HeldAfterDestruction());
    if (before < held + Many)
        return;
    Resources::ReleaseUnused();
    RunInBackground([]() -> Result<bool> { return malloc_trim(0) != 0; }); // it may take several frames
}

} // namespace

Application* Application::Current() { return current; }

Result<std::unique_ptr<Application>> Application::Start(const ApplicationOptions& options)
{
    // Pages of pictures leave nothing behind on their way to the device; what every frame needs again stays at hand.
    mallopt(M_MMAP_THRESHOLD, 4 << 20);
    mallopt(M_TRIM_THRESHOLD, 16 << 20);
    Folders folders = options.dataFolder.empty() ? Folders::OfUser() : Folders::Below(options.dataFolder);
    if (Outcome made = CreateFolder(folders.persistent); !made)
        return Error{"the player's files have no place: " + made.Message()};
    if (Outcome made = CreateFolder(folders.settings); !made)
        return Error{"the player's settings have no place: " + made.Message()};
    ::chmod(folders.settings.c_str(), 0700); // some settings open what the player keeps elsewhere
    Result<std::unique_ptr<SoleInstance>> sole = SoleInstance::Claim(folders.settings, options.link);
    if (!sole)
        return Error{sole.Message()};
    if (!*sole)
        return std::unique_ptr<Application>();
    std::unique_ptr<Application> app(new Application);
    app->sole = std::move(*sole);
    for (const std::string& folder : {folders.persistent, folders.settings})
        RemoveLeftovers(folder);
    if (Outcome emptied = DeleteFolder(folders.cache); !emptied) // what a crash has left there, nobody else removes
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
    app->HangIntoFrame();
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

/// The world keeps what is hung into it for good, applications come and go in tests.
void Application::HangIntoFrame()
{
    static const InFrame readInput(Phase::Input, [] {
        if (!current)
            return; // who runs frames without an application takes the snapshots too
        Window* window = current->display ? &current->display->GetWindow() : nullptr;
        Input::Get().Update(window ? window->Height() : Screen::Height(), window ? window->PixelsPerPoint() : 1);
        current->FollowFullscreenKey();
    });
    static const auto beginGlyphs = [] { GlyphPages::Shared().BeginFrame(); };
    static const InFrame glyphs(Phase::Layout, beginGlyphs, -100);
    static const InFrame settings(Phase::Present, [] { StoredSettings().Tick(Time::UnscaledDelta()); });
    static const InFrame memory(Phase::Present, GiveMemoryBack);
    // What loading has left free goes back to the system while nothing moves anyway.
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

/// A hidden window holds everything; one that merely lost the focus goes on, and the game may pause itself.
void Application::FollowWindow()
{
    if (!display)
        return;
    Window& window = display->GetWindow();
    while (const std::optional<std::string> link = sole->TakeCall()) {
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

/// Returns the frames for a second. A web page moves and answers as fast as it can, also behind a game that is content
/// with less. A screen that tells its rate sets the pace, or a whole fraction of it does.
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
        return isLimited || display->HasDrawn() ? wanted : Usual; // only a new picture waits for the screen
    const int refreshes = isLimited ? FramePacer::RefreshesFor(wanted, screenRate) : 1;
    display->GetWindow().HoldPictures(refreshes);
    return screenRate / refreshes;
}

/// Meanwhile the player goes on.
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

void Application::Run()
{
    World::Get().SetStepped(false);
    World::Get().ForgetElapsedTime();
    if (display)
        display->GetRenderer().LoadInBackground();
    double last = SteadyNow();
    FramePacer pacer;
    while (!isQuitting) {
        double now = SteadyNow();
        if (isHeld) {
            display->GetWindow().Update();
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        } else {
            World::Get().RunFrame(now - last); // the first one after a hold brings the real time along
            last = now;
        }
        FollowWindow();
        WaitForTurn(pacer.Rest(SteadyNow(), SetPace()));
    }
}

void Application::Step(double seconds)
{
    World::Get().SetStepped(true);
    World::Get().RunFrame(seconds);
    if (display && display->GetWindow().CloseRequested())
        isQuitting = true;
}

} // namespace engine
