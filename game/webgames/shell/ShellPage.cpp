/*
 * Reacts to what the page reports and runs scripts in it. After a successful load the frame is
 * applied, the bridge announces itself, and OnBridgeReady then sends the portal its list and
 * queues the start script. While the shell closes the page, a finished load only serves as the
 * signal for which TeardownRoutine waits, through `loadError`. Messages go to the bridge first,
 * and only those it doesn't handle are checked for a tap.
 */
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "game/data/DebugLog.h"
#include "game/webgames/DeadLinks.h"
#include "game/webgames/TapAds.h"
#include "game/webgames/shell/ShellScripts.h"
#include "game/webgames/shell/WebShellGame.h"

namespace rvx {

using namespace engine;

namespace {

constexpr float StartScriptDelay = 1;
constexpr size_t LongestLoggedAddress = 160;

std::string Shortened(const std::string& address)
{
    if (address.size() <= LongestLoggedAddress)
        return address;
    // An address of 200 characters becomes its first 160, followed by "...(200 chars)".
    return fmt::format("{}...({} chars)", address.substr(0, LongestLoggedAddress), address.size());
}

} // namespace

// The script is taken by value, because the caller's text may be gone when the wait ends.
Routine WebShellGame::RunJavaScriptDelayed(Text script, float delay)
{
    co_await Seconds(delay);
    // The page can be destroyed during the wait, so this is tested after it.
    if (!webView) {
        DebugLog::LogWarning("WebShellGame skipped RunJavaScript because webview is null.");
        co_return;
    }
    webView->Run(script, this, [](const Result<Text>& result) {
        if (result)
            DebugLog::Log("Javascript was executed successfully. Result: {}", *result);
        else
            DebugLog::Log("Could not run javascript. Error: {}", result.Message());
    });
}

void WebShellGame::SendBridgeCommand(const Text& commandJson)
{
    if (!commandJson.empty() && webView)
        Start(this, RunJavaScriptDelayed(CommandScript(commandJson), 0));
}

void WebShellGame::OnWebViewLoadFinish(const Text& error)
{
    if (state == ShellState::Closing) {
        // A late report about the previous page must not end the wait in TeardownRoutine, so only
        // the blank page sets `loadError`.
        if (EqualsIgnoreCase(webView->Url(), "about:blank")) {
            loadError = "";
            DebugLog::Log("WebShellGame loaded about:blank during teardown.");
        }
        if (!error.empty())
            DebugLog::LogWarning("WebShellGame load finish during teardown: {}", error);
        return;
    }
    // An empty text means success, while no value at all means that no report has come yet.
    loadError = error;
    if (!error.empty()) {
        DebugLog::Log("Webview failed to load requested content. Error: {}", error);
        // While another page opens, its own routine tells the player what is wrong.
        const bool isPlayed = state == ShellState::Playing || state == ShellState::Switching;
        if (const Text reason = isPlayed ? WhyToLeave(*webView, deadLinkActs) : ""; !reason.empty())
            LeaveWithNotice(reason);
        return;
    }
    DebugLog::Log("Webview finished loading requested content successfully.");
    ApplyWebViewFrame(true);
    // With a bridge, the list and the start script wait for its callback. Without one there is
    // nothing to wait for.
    if (bridge)
        bridge->AnnounceNativeReady([this] { OnBridgeReady(); });
    else
        OnBridgeReady();
}

void WebShellGame::OnBridgeReady()
{
    // The list goes out after 0.05 seconds and the start script after 1, so a portal is sent its
    // list first.
    InjectPortalCatalog();
    RunStartScript();
}

void WebShellGame::RunStartScript()
{
    if (jsStartGame && !jsStartGame->text.empty())
        Start(this, RunJavaScriptDelayed(jsStartGame->text, StartScriptDelay));
}

void WebShellGame::OnMessage(const WebMessage& message)
{
    DebugLog::Log("Found a url scheme match : {}", Shortened(message.address));
    if (bridge && bridge->TryHandleUrl(message))
        return;
    const std::optional<Uri> address = Uri::Parse(message.address);
    if (!address)
        return;
    DebugLog::Log("Query: {}", address->query.value_or(""));
    DebugLog::Log("Action: {}", address->host);
    if (IsTap(*address, *webView, tapActs))
        OnTapScreen();
}

void WebShellGame::OnTapScreen() { CountTap(tapCount); }

void WebShellGame::OnBridgePageEvent(const Text& eventJson)
{
    if (IWebGameCoordinator* coordinator = Coordinator(); coordinator && !eventJson.empty())
        coordinator->HandleBridgeEventJson(eventJson);
}

} // namespace rvx
