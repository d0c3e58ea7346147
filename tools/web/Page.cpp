#include "tools/web/Page.h"

#include "engine/base/DiskUse.h"
#include "engine/base/Hash.h"
#include "engine/base/SteadyClock.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "tools/web/Keys.h"

#include <algorithm>
#include <cmath>
#include <csignal>
#include <cstdio>
#include <fstream>
#include <sstream>

namespace web {

using namespace engine;

namespace {

// Seconds
constexpr double LongestSilence = 1; ///< until the old page must have answered before a new one is loaded
constexpr double LongestLoad = 60;
constexpr double LongestScript = 10;

// Limits for the data that pages store in the browser
constexpr int64_t Megabyte = 1 << 20, MostOfOrigin = 256 * Megabyte, MostInAll = 4096 * Megabyte;
constexpr int64_t LeastOfOrigin = 4 * Megabyte; ///< also if other origins have used all of the rest

constexpr int FirstErrorStatus = 400;

const char* const PauseScript = "__pauseMedia(true)";

/// Returns a filter for the requests and responses that Serve handles. A request may be for a page that the game
/// supplies itself, and a response tells whether the page exists. Requests to this machine may be for other programs.
Json ServedRequests()
{
    Json list = Json::List();
    for (const char* way : {"Request", "Response"})
        list.Add(MakeObject({{"urlPattern", "*"}, {"resourceType", "Document"}, {"requestStage", way}}));
    for (const char* host : {"127.*", "0.0.0.0*", "localhost*", "*.localhost*", "[*"})
        list.Add(MakeObject({{"urlPattern", "*://" + std::string(host)}}));
    return list;
}

std::string WithoutFragment(const std::string& address) { return address.substr(0, address.find('#')); }

/// Returns the port of a web game that is served on this machine, or -1 for all other pages.
int GamePortOf(const std::string& address)
{
    const std::optional<Uri> uri = Uri::Parse(address);
    return uri && IsLoopback(uri->host) ? uri->port : -1;
}

bool IsOfGame(const Json& cookie) { return IsLoopback(cookie["domain"].AsText()); }

} // namespace

Page::Page(DevTools& browser, class Screen& screen, MessagePipe& game, const std::string& folder, float pixelsPerUnit)
    : browser(browser), screen(screen), game(game), cookieFile(folder + "/cookies.json"), pixelsPerUnit(pixelsPerUnit),
      storageLeft(MostInAll - DiskUseOf(folder))
{
    browser.Ask("Target.setDiscoverTargets", MakeObject({{"discover", true}}));
}

void Page::SendToGame(const char* what, std::initializer_list<std::pair<const char*, Json>> about)
{
    Json message = MakeObject(about);
    message.Set("is", what);
    game.Send(message.Write());
}

// Start

/// The first page is the one for the game. Later ones are closed, because they would cover it.
void Page::Attach(const Json& target)
{
    if (target["type"].AsText() != "page" || target["targetId"].AsText() == mainFrame)
        return;
    const Json id = MakeObject({{"targetId", target["targetId"]}, {"flatten", true}});
    if (!mainFrame.empty())
        return browser.Ask("Target.closeTarget", id);
    mainFrame = target["targetId"].AsText();
    browser.Ask("Target.attachToTarget", id, [this](const Json& result) {
        browser.session = result["sessionId"].AsText();
        SetUp();
    });
}

void Page::SetUp()
{
    for (const char* subject : {"Page.enable", "Runtime.enable", "Inspector.enable"})
        browser.Ask(subject);
    browser.Ask("Emulation.setTouchEmulationEnabled", MakeObject({{"enabled", true}, {"maxTouchPoints", 10}}));
    browser.Ask("Emulation.setScrollbarsHidden", MakeObject({{"hidden", true}}));
    browser.Ask("Browser.getVersion", Json::Object(), [this](const Json& version) {
        // The browser calls itself version 999, but the version of its scripts contains the true number: 15.6 belongs
        // to version 156.
        const std::vector<std::string> number = Split(version["jsVersion"].AsText() + ". ", ".");
        const std::string name = Replace(version["userAgent"].AsText(), "/999.", "/" + number[0] + number[1] + ".");
        browser.Ask("Emulation.setUserAgentOverride", MakeObject({{"userAgent", name}}));
    });
    RestoreCookies();
    browser.Ask("Browser.setDownloadBehavior", MakeObject({{"behavior", "deny"}}));
    // The player couldn't use the dialog that asks for a file. The page is told that no file was chosen.
    browser.Ask("Page.setInterceptFileChooserDialog", MakeObject({{"enabled", true}, {"cancel", true}}));
    browser.Ask("Runtime.addBinding", MakeObject({{"name", HandOverName}}));
    browser.Ask("Fetch.enable", MakeObject({{"patterns", ServedRequests()}}));
    AttachFramesOf(browser.session);
    frameScripts = {PageScript};
    browser.Ask("Page.addScriptToEvaluateOnNewDocument", MakeObject({{"source", PageScript}}),
                [this](const Json&) { isReady = true; });
}

/// Each new frame waits until it is set up. This doesn't apply to windows that a page opens, because the page would
/// have to wait, too.
void Page::AttachFramesOf(const std::string& session)
{
    Json frames = Json::List();
    frames.Add(MakeObject({{"type", "iframe"}}));
    browser.AskIn(
        session, "Target.setAutoAttach",
        MakeObject({{"autoAttach", true}, {"waitForDebuggerOnStart", true}, {"flatten", true}, {"filter", frames}}));
}

void Page::SetUpFrame(const std::string& session)
{
    for (const char* subject : {"Page.enable", "Runtime.enable"})
        browser.AskIn(session, subject);
    AttachFramesOf(session);
    for (const std::string& script : frameScripts)
        browser.AskIn(session, "Page.addScriptToEvaluateOnNewDocument", MakeObject({{"source", script}}));
    browser.AskIn(session, "Runtime.runIfWaitingForDebugger");
}

/// Remembers the cookies that outlive the browser's session. `present` are those that the browser has now. The browser
/// keeps only 180 cookies for all servers of this machine together, so a web game with many cookies removes those of
/// other games. Therefore, of all web games, only the current one's cookies are taken from `present`. Those of the
/// others stay as they were when the game was left.
void Page::RememberCookies(const Json& present)
{
    Json kept = Json::List();
    for (const Json& cookie : present)
        if (!cookie["session"].AsBool() && (!IsOfGame(cookie) || cookie["sourcePort"].AsInt() == gamePort))
            kept.Add(cookie);
    for (const Json& cookie : cookies)
        if (IsOfGame(cookie) && cookie["sourcePort"].AsInt() != gamePort)
            kept.Add(cookie);
    cookies = std::move(kept);
}

/// Gives the cookies of the next game back to the browser.
void Page::ChangeGame(int port)
{
    if (std::exchange(gamePort, port) == port)
        return;
    Json own = Json::List();
    for (const Json& cookie : cookies)
        if (IsOfGame(cookie) && cookie["sourcePort"].AsInt() == port)
            own.Add(cookie);
    if (own.Size() > 0)
        browser.Ask("Network.setCookies", MakeObject({{"cookies", own}}));
}

void Page::StoreCookies()
{
    browser.Ask("Storage.getCookies", Json::Object(), [this](const Json& result) {
        RememberCookies(result["cookies"]);
        const std::string fresh = cookieFile + ".new";
        if (std::ofstream(fresh) << cookies.Write() << std::flush)
            std::rename(fresh.c_str(), cookieFile.c_str());
    });
}

void Page::RestoreCookies()
{
    std::ostringstream text;
    text << std::ifstream(cookieFile).rdbuf();
    if (Result<Json> stored = Json::Parse(text.str()); stored && stored->Size() > 0) {
        cookies = std::move(*stored);
        browser.Ask("Network.setCookies", MakeObject({{"cookies", cookies}}));
    }
}

// Wishes of the game

void Page::HandleRequest(const Json& wish)
{
    static const std::map<std::string, void (Page::*)(const Json&)> wishes = {
        {"load", &Page::Load},   {"run", &Page::RunScript},   {"size", &Page::SetSize},
        {"touch", &Page::Touch}, {"wheel", &Page::TurnWheel}, {"key", &Page::PressKey},
    };
    const std::string& what = wish["do"].AsText();
    if (const auto found = wishes.find(what); found != wishes.end())
        (this->*found->second)(wish);
    else if (what == "stop") {
        isLoading = isPreparing = false;
        browser.Ask("Page.stopLoading");
    } else if (what == "type")
        browser.Ask("Input.insertText", MakeObject({{"text", wish["text"]}}));
    else if (what == "runInEach")
        RunInEach(wish);
    else if (what == "runInFrames")
        RunInFrames(wish["script"].AsText());
    else if (what == "scripts")
        browser.Ask("Emulation.setScriptExecutionDisabled", MakeObject({{"value", !wish["on"].AsBool()}}));
    else if (what == "pause")
        SetPaused(wish["on"].AsBool());
    else if (what == "clearCache")
        // The empty callback makes DevTools::Close wait until this is done.
        browser.Ask("Network.clearBrowserCache", Json::Object(), [](const Json&) {});
}

void Page::SetSize(const Json& wish)
{
    const int width = wish["width"].AsInt(), height = wish["height"].AsInt();
    screen.SetSize(width, height);
    auto units = [this](int pixels) { return int(std::ceil(float(pixels) / pixelsPerUnit)); };
    browser.Ask(
        "Emulation.setDeviceMetricsOverride",
        MakeObject({{"width", units(width)}, {"height", units(height)}, {"deviceScaleFactor", 0}, {"mobile", false}}));
}

void Page::SetPaused(bool value)
{
    isPaused = value;
    RunInFrames(value ? PauseScript : "__pauseMedia(false)");
}

void Page::PointAt(const Json& place)
{
    screen.MoveMouse(place["x"].AsFloat() * pixelsPerUnit, place["y"].AsFloat() * pixelsPerUnit);
}

/// Fingers that the message doesn't contain keep their state.
void Page::Touch(const Json& wish)
{
    const bool isStart = wish["type"].AsText() == "touchStart", isEnd = wish["type"].AsText() == "touchEnd";
    Json onPage = Json::List();
    for (const Json& point : wish["points"]) {
        const int finger = point["id"].AsInt();
        if (isStart && !mouseFinger && screen.HasPopup())
            mouseFinger = finger;
        if (mouseFinger != finger) {
            onPage.Add(point);
            continue;
        }
        PointAt(point);
        if (isStart || isEnd)
            screen.PressMouse(Screen::Left, isStart);
        if (isEnd)
            mouseFinger.reset();
    }
    if (onPage.Size() > 0)
        browser.Ask("Input.dispatchTouchEvent", MakeObject({{"type", wish["type"]}, {"touchPoints", onPage}}));
}

void Page::TurnWheel(const Json& wish)
{
    if (screen.HasPopup()) {
        PointAt(wish);
        for (const bool isDown : {true, false})
            screen.PressMouse(wish["pixels"].AsFloat() < 0 ? Screen::WheelUp : Screen::WheelDown, isDown);
        return;
    }
    browser.Ask(
        "Input.dispatchMouseEvent",
        MakeObject(
            {{"type", "mouseWheel"}, {"x", wish["x"]}, {"y", wish["y"]}, {"deltaX", 0}, {"deltaY", wish["pixels"]}}));
}

void Page::PressKey(const Json& wish)
{
    const KeyNames names = NamesOfKey(wish["key"].AsInt());
    if (names.key.empty())
        return;
    const bool isDown = wish["isDown"].AsBool();
    Json press = MakeObject({{"type", isDown ? "rawKeyDown" : "keyUp"},
                             {"key", names.key},
                             {"code", names.code},
                             {"windowsVirtualKeyCode", names.number},
                             {"autoRepeat", wish["repeats"].AsBool()}});
    if (isDown && names.key == "Enter") { // letters arrive as text, but Enter only works if the key event has its text
        press.Set("type", "keyDown");
        press.Set("text", "\r");
    }
    browser.Ask("Input.dispatchKeyEvent", std::move(press));
}

// Scripts

void Page::RunScript(const Json& wish)
{
    if (hasCrashed)
        return SendToGame("answer", {{"number", wish["number"]}, {"error", "the page has crashed"}});
    const int run = ++lastRun;
    runs[run] = {wish["number"].AsInt(), SteadyNow() + LongestScript};
    browser.Ask("Runtime.evaluate", MakeObject({{"expression", wish["script"]}, {"returnByValue", true}}),
                [this, run](const Json& result) { AnswerRun(run, result); });
}

void Page::AnswerRun(int run, const Json& result)
{
    const auto asked = runs.extract(run);
    if (asked.empty())
        return; // the game has already been told that the script took too long
    const Json& exception = result["exceptionDetails"];
    const Json& reason = exception ? exception["exception"]["description"] : result["error"]["message"];
    if (exception || result["error"])
        return SendToGame("answer",
                          {{"number", asked.mapped().number}, {"error", reason ? reason : exception["text"]}});
    const Json& value = result["result"]["value"];
    SendToGame("answer", {{"number", asked.mapped().number},
                          {"value", value.IsText() ? value.AsText()
                                    : value        ? value.Write()
                                                   : std::string()}});
}

void Page::RunInEach(const Json& wish)
{
    frameScripts.push_back(wish["script"].AsText());
    browser.Ask("Page.addScriptToEvaluateOnNewDocument", MakeObject({{"source", wish["script"]}}));
}

void Page::RunInFrames(const std::string& script)
{
    for (const auto& [id, context] : contexts)
        RunIn(id, script);
}

void Page::RunIn(const ContextId& context, const std::string& script)
{
    browser.AskIn(context.first, "Runtime.evaluate",
                  MakeObject({{"expression", script}, {"contextId", context.second}}));
}

void Page::HandOver(const Json& call)
{
    const auto context = contexts.find({browser.session, call["executionContextId"].AsInt()});
    if (context == contexts.end() || call["name"].AsText() != HandOverName)
        return;
    SendToGame("message", {{"number", shown},
                           {"address", call["payload"]},
                           {"origin", context->second.origin},
                           {"page", url},
                           {"isMainFrame", context->second.frame == mainFrame}});
}

// Loads

/// Before the new page is loaded, the old one must answer a request. Otherwise, its last events could be mistaken for
/// those of the new page. If it hangs, WatchTime ends it, because it would block the new page, too.
void Page::Load(const Json& wish)
{
    load = wish["number"].AsInt();
    address = wish["url"].AsText();
    html = wish["html"].AsText();
    error.clear();
    isLoading = isPreparing = true;
    prepareUntil = SteadyNow() + LongestSilence;
    loadUntil = SteadyNow() + LongestLoad;
    if (hasCrashed)
        return Navigate();
    browser.Ask("Page.stopLoading");
    browser.Ask("Runtime.evaluate", MakeObject({{"expression", "0"}}), [this, number = load](const Json&) {
        if (isPreparing && !isKilled && number == load)
            Navigate();
    });
}

void Page::Navigate()
{
    browser.Ask("Storage.getCookies", Json::Object(), [this, number = load](const Json& result) {
        if (number != load || !isPreparing)
            return;
        RememberCookies(result["cookies"]);
        ChangeGame(GamePortOf(address));
        OpenAddress();
    });
}

void Page::OpenAddress()
{
    isPreparing = hasCrashed = false;
    browser.Ask("Page.navigate", MakeObject({{"url", address}}), [this, number = load](const Json& result) {
        if (number != load || !isLoading)
            return;
        error = result["errorText"].AsText(); // the browser then shows an error page of its own
        if (result["error"])
            Finish(result["error"]["message"].AsText());
        else if (!result["loaderId"] || error == "net::ERR_ABORTED") { // another place in the same page, or no page
            shown = error.empty() ? load : shown;
            Finish(error);
        }
    });
}

/// Returns true if the request is for a program on this machine that isn't the server of the game's page. Such programs
/// often trust each request that comes from this machine.
bool Page::IsForOtherProgram(const std::string& url) const
{
    const std::optional<Uri> wanted = Uri::Parse(url), opened = Uri::Parse(address);
    if (!wanted || !IsLoopback(wanted->host))
        return false;
    return !opened || !IsLoopback(opened->host) || opened->scheme != wanted->scheme || opened->port != wanted->port;
}

/// If the game has supplied the page's text, answers with this text. This also applies when the page reloads itself,
/// because its address leads to nothing else. Other requests continue unchanged.
void Page::Serve(const Json& request)
{
    const Json id = request["requestId"];
    if (IsForOtherProgram(request["request"]["url"].AsText()))
        return browser.Ask("Fetch.failRequest", MakeObject({{"requestId", id}, {"errorReason", "AccessDenied"}}));
    const Json& status = request["responseStatusCode"];
    if (status && IsMain(request))
        answeredStatus = status.AsInt();
    const bool isOurs =
        !status && !html.empty() && WithoutFragment(request["request"]["url"].AsText()) == WithoutFragment(address);
    if (!isOurs)
        return browser.Ask("Fetch.continueRequest", MakeObject({{"requestId", id}}));
    Json type = Json::List();
    type.Add(MakeObject({{"name", "Content-Type"}, {"value", "text/html; charset=utf-8"}}));
    browser.Ask(
        "Fetch.fulfillRequest",
        MakeObject(
            {{"requestId", id}, {"responseCode", 200}, {"responseHeaders", type}, {"body", EncodeBase64(html)}}));
}

void Page::Finish(const std::string& problem)
{
    isLoading = false;
    SendToGame("finished", {{"number", load}, {"url", url}, {"error", problem}, {"hasCrashed", hasCrashed}});
}

void Page::HearNavigated(const Json& frame)
{
    if (frame["parentId"])
        return;
    shown = load;
    const Json& unreachable = frame["unreachableUrl"]; // the browser shows an error page instead
    url = unreachable ? unreachable.AsText() : frame["url"].AsText() + frame["urlFragment"].AsText();
    const int status = std::exchange(answeredStatus, 0);
    const bool isMissing = unreachable || status >= FirstErrorStatus;
    if (isMissing && error.empty())
        error = unreachable ? "the page can't be reached" : "the server answers " + std::to_string(status);
    SendToGame("progress", {{"number", load}, {"value", 0.3}, {"url", url}, {"isMissing", isMissing}});
}

/// Ends the process of the page, but not the browser. Does nothing if the page has answered in the meantime.
void Page::KillPage()
{
    browser.Ask("SystemInfo.getProcessInfo", Json::Object(), [this, number = load](const Json& result) {
        if (!isPreparing || number != load)
            return;
        for (const Json& process : result["processInfo"])
            if (process["type"].AsText() == "renderer")
                isKilled |= ::kill(process["id"].AsInt(), SIGKILL) == 0;
    });
}

void Page::HearCrash()
{
    hasCrashed = true;
    isKilled = false;
    while (!runs.empty())
        AnswerRun(runs.begin()->first, MakeObject({{"error", MakeObject({{"message", "the page has ended"}})}}));
    if (isPreparing)
        Navigate();
    else
        Finish("the page has crashed");
}

/// Scripts run in contexts: one for the page, and one for each of its frames.
void Page::HearContexts(const std::string& event, const Json& about, const std::string& session)
{
    if (event != "Runtime.executionContextCreated") {
        const Json& id = about["executionContextId"]; // without an id, all contexts of the session have ended
        std::erase_if(contexts, [&](const auto& known) {
            return known.first.first == session && (!id || known.first.second == id.AsInt());
        });
        return;
    }
    const Json& context = about["context"];
    const ContextId id{session, context["id"].AsInt()};
    const std::string& origin = context["origin"].AsText();
    contexts[id] = {origin, context["auxData"]["frameId"].AsText()};
    if (isPaused)
        RunIn(id, PauseScript);
    if (origin.starts_with("http") && boundOrigins.insert(origin).second)
        BoundStorage(origin);
}

/// A page may have frames from any number of origins. So each new origin gets a part of the storage that is left.
void Page::BoundStorage(const std::string& origin)
{
    const int64_t most = std::clamp(storageLeft, LeastOfOrigin, MostOfOrigin);
    storageLeft -= most;
    browser.Ask("Storage.overrideQuotaForOrigin", MakeObject({{"origin", origin}, {"quotaSize", most}}));
}

void Page::Hear(const std::string& event, const Json& about, const std::string& session)
{
    if (event == "Target.targetCreated")
        Attach(about["targetInfo"]);
    else if (event == "Target.attachedToTarget") {
        if (about["targetInfo"]["type"].AsText() == "iframe")
            SetUpFrame(about["sessionId"].AsText());
    } else if (event == "Target.detachedFromTarget")
        HearContexts(event, Json(), about["sessionId"].AsText());
    else if (event.starts_with("Runtime.executionContext"))
        HearContexts(event, about, session);
    else if (!session.empty() && session != browser.session)
        return; // other events of frames aren't needed
    else if (event == "Inspector.targetCrashed")
        HearCrash();
    else if (event == "Runtime.bindingCalled")
        HandOver(about);
    else if (event == "Fetch.requestPaused")
        Serve(about);
    else if (isPreparing || load == 0) // ignores the old page, and the empty page at the start
        return;
    else if (event == "Page.frameStartedLoading" && IsMain(about)) {
        if (!std::exchange(isLoading, true)) { // the page itself opens another one
            loadUntil = SteadyNow() + LongestLoad;
            error.clear();
        }
        SendToGame("started", {{"number", load}});
    } else if (event == "Page.frameNavigated")
        HearNavigated(about["frame"]);
    else if (event == "Page.navigatedWithinDocument" && IsMain(about))
        SendToGame("progress",
                   {{"number", load}, {"value", isLoading ? 0.3 : 1.0}, {"url", url = about["url"].AsText()}});
    else if (event == "Page.domContentEventFired")
        SendToGame("progress", {{"number", load}, {"value", 0.7}, {"url", url}});
    else if (event == "Page.frameStoppedLoading" && IsMain(about) && isLoading && shown == load)
        Finish(error); // if the numbers differ, the previous load has stopped
}

void Page::WatchTime()
{
    const double now = SteadyNow();
    if (isPreparing && now > prepareUntil) {
        prepareUntil = now + LongestSilence;
        KillPage();
    }
    if (isLoading && now > loadUntil) {
        browser.Ask("Page.stopLoading");
        Finish("the page takes too long");
    }
    while (!runs.empty() && now > runs.begin()->second.until)
        AnswerRun(runs.begin()->first, MakeObject({{"error", MakeObject({{"message", "the page doesn't answer"}})}}));
}

} // namespace web
