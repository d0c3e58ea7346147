/*
 * Places the web view in the safe area above the banner, tells the page the resulting size, turns
 * the screen for a game and lowers the frame rate while a page is shown. ApplyWebViewFrame is the
 * centre: it remembers the last screen size, safe area and banner height, so an unforced call does
 * nothing while they are unchanged. Showing a page and turning the screen both end in a forced
 * call. SetWebViewFrameRate and RestoreFrameRate form a pair that shares `frameRateBefore`, which
 * holds a value only while the rate is lowered.
 */
#include "engine/app/Application.h"
#include "engine/base/Numbers.h"
#include "engine/object/Time.h"
#include "engine/view/Screen.h"
#include "game/ads/AdsManager.h"
#include "game/core/IFpsCounter.h"
#include "game/data/DebugLog.h"
#include "game/ui/layout/BannerArea.h"
#include "game/webgames/shell/ShellScripts.h"
#include "game/webgames/shell/WebShellGame.h"

#include <algorithm>

namespace rvx {

using namespace engine;

namespace {

/// The target frame rate while a page is shown. It is meant for phones, which draw pages themselves. Here it doesn't
/// slow down the page, because the program's loop runs faster while one is shown.
constexpr int FrameRateBehindPages = 30;
constexpr float LongestTurn = 1; ///< seconds

bool NearlyEqual(const Rect& a, const Rect& b)
{
    // Tiny rounding differences don't count as a change, which saves a new frame and another
    // script in the page.
    return engine::NearlyEqual(a.x, b.x) && engine::NearlyEqual(a.y, b.y) && engine::NearlyEqual(a.width, b.width) &&
           engine::NearlyEqual(a.height, b.height);
}

} // namespace

float WebShellGame::GetBannerHeight()
{
    float height = AdsManager::ins ? AdsManager::ins->GetBannerHeight() : 0;
    // Until a real banner height is known, space is reserved in proportion to the screen width: a
    // ratio of 0.15 on a width of 1080 gives 162. A negative ratio counts as 0.
    if (height <= 0)
        height = std::max(0.0f, BannerArea::heightDevideWidth) * float(Screen::Width());
    return std::min(height, Screen::SafeArea().height);
}

void WebShellGame::ApplyWebViewFrame(bool force)
{
    if (!webView)
        return;
    const Vec2 screen = Screen::Size();
    const Rect safe = Screen::SafeArea();
    const float banner = GetBannerHeight();
    // Callers force the update when the page may not know its size although the numbers are the
    // same, for example after a new page has loaded.
    if (!force && screen == lastScreen && NearlyEqual(safe, lastSafeArea) &&
        engine::NearlyEqual(banner, lastBannerHeight))
        return;
    lastScreen = screen;
    lastSafeArea = safe;
    lastBannerHeight = banner;
    // The safe area is measured from the bottom of the screen, the frame from the top. If the
    // screen is 2400 high and the safe area has its top edge at 2300 and a height of 2200, then y
    // is 100. A banner of 150 leaves a height of 2050.
    const Rect frame{safe.x, screen.y - safe.Top(), safe.width, std::max(0.0f, safe.height - banner)};
    webView->SetFrame(frame);
    SendViewportToPage(frame.width, frame.height, banner);
    DebugLog::Log("WebShellGame apply webview frame x={:.1f} y={:.1f} w={:.1f} h={:.1f} "
                  "safeArea=(x:{:.2f}, y:{:.2f}, width:{:.2f}, height:{:.2f}) bannerHeight={:.1f}",
                  frame.x, frame.y, frame.width, frame.height, safe.x, safe.y, safe.width, safe.height, banner);
}

void WebShellGame::SendViewportToPage(float width, float height, float bannerHeight)
{
    auto whole = [](float value) { return int(RoundHalfToEven(value)); };
    Start(this, RunJavaScriptDelayed(ViewportScript(whole(width), whole(height), whole(bannerHeight)), 0.01f));
}

void WebShellGame::OnWebViewShow()
{
    DebugLog::Log("WebView Show used mem: {}", IFpsCounter::UseMem);
    SetWebViewFrameRate();
    ApplyWebViewFrame(true);
    webView->RegisterScheme("zovra");
}

Routine WebShellGame::PrepareOrientationRoutine()
{
    // A page that isn't in the list of games uses the whole window.
    const ScreenOrientation wanted = activeEntry ? activeEntry->Orientation() : ScreenOrientation::AutoRotation;
    const Text game = activeEntry ? activeEntry->gameId : "default";
    DebugLog::Log("[WebShellGame] Preparing orientation before opening webview. gameId={} preferredOrientation={} "
                  "screen={}x{}",
                  game, activeEntry ? activeEntry->preferredOrientation : "any", Screen::Width(), Screen::Height());
    Screen::SetOrientation(wanted);
    // Automatic rotation has no single orientation to wait for, so it counts as reached at once.
    auto isTurned = [wanted] { return wanted == ScreenOrientation::AutoRotation || Screen::Orientation() == wanted; };
    for (float waited = 0; !isTurned() && waited < LongestTurn; waited += Time::Delta())
        co_await NextFrame();
    co_await NextFixedStep();
    // This runs after a timeout, too. The page then opens in the orientation that the screen has.
    ApplyWebViewFrame(true);
    if (isTurned())
        DebugLog::Log("[WebShellGame] Orientation applied before opening webview. gameId={} screen={}x{}", game,
                      Screen::Width(), Screen::Height());
    else
        DebugLog::LogWarning("[WebShellGame] Orientation change timeout before opening webview. gameId={} screen={}x{}",
                             game, Screen::Width(), Screen::Height());
}

void WebShellGame::SetWebViewFrameRate()
{
    Application* application = Application::Current();
    // A page can be shown several times before the rate is restored. Without this test the second
    // call would save the lowered rate of 30, and the original one would be lost.
    if (!application || frameRateBefore)
        return;
    frameRateBefore = application->TargetFrameRate();
    application->SetTargetFrameRate(FrameRateBehindPages);
    DebugLog::Log("WebShellGame set Zovra targetFrameRate={} while WebView is visible.", FrameRateBehindPages);
}

void WebShellGame::RestoreFrameRate()
{
    Application* application = Application::Current();
    if (!application || !frameRateBefore)
        return;
    application->SetTargetFrameRate(*frameRateBefore);
    DebugLog::Log("WebShellGame restored Zovra targetFrameRate={}", *frameRateBefore);
    // Emptying this lets the next shown page save the rate anew.
    frameRateBefore.reset();
}

} // namespace rvx
