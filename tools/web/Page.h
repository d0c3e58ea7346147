/// The only page of the browser. Does what the game asks, and tells the game what happens. docs/webview.md lists the
/// messages.
#pragma once

#include "tools/web/DevTools.h"
#include "tools/web/Screen.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace web {

class Page {
public:
    /// `game` gets the messages about the page.
    Page(DevTools& browser, Screen& screen, engine::MessagePipe& game, const std::string& folder, float pixelsPerUnit);

    bool IsReady() const { return isReady; }
    void HandleRequest(const engine::Json& wish);
    void Hear(const std::string& event, const engine::Json& about, const std::string& session);
    /// Ends loads and scripts that take too long. Must be called often.
    void WatchTime();
    /// Stores the cookies in a file, because the browser itself forgets them when it ends.
    void StoreCookies();

private:
    struct Context { ///< the environment of a frame's scripts
        std::string origin, frame;
    };
    /// Session and number, because frames from other sites have their own sessions.
    using ContextId = std::pair<std::string, int>;
    struct Run {
        int number;
        double until;
    };
    using Json = engine::Json;

    void Attach(const Json& target);
    void SetUp();
    void SetUpFrame(const std::string& session);
    void AttachFramesOf(const std::string& session);
    void BoundStorage(const std::string& origin);
    void HearContexts(const std::string& event, const Json& about, const std::string& session);
    void RestoreCookies();
    void RememberCookies(const Json& present);
    void ChangeGame(int port);

    void Load(const Json& wish);
    void Navigate();
    void OpenAddress();
    void Finish(const std::string& error);
    void Serve(const Json& request);
    bool IsForOtherProgram(const std::string& url) const;
    void KillPage();
    void HearCrash();
    void HearNavigated(const Json& frame);

    void RunScript(const Json& wish);
    void RunInEach(const Json& wish);
    void RunInFrames(const std::string& script); ///< in the current page and its frames
    void RunIn(const ContextId& context, const std::string& script);
    void AnswerRun(int run, const Json& result);
    void SetSize(const Json& wish);
    void SetPaused(bool value);
    void PointAt(const Json& place);
    void Touch(const Json& wish);
    void TurnWheel(const Json& wish);
    void PressKey(const Json& wish);
    void HandOver(const Json& call);
    void SendToGame(const char* what, std::initializer_list<std::pair<const char*, Json>> about);
    bool IsMain(const Json& about) const { return about["frameId"].AsText() == mainFrame; }

    DevTools& browser;
    Screen& screen;
    engine::MessagePipe& game;
    const std::string cookieFile;
    Json cookies = Json::List(); ///< what the file will contain, as of the last load
    int gamePort = -1;           ///< port of the present web game if it is served on this machine, else -1
    const float pixelsPerUnit;
    int64_t storageLeft; ///< bytes that aren't reserved for an origin yet
    std::set<std::string> boundOrigins;
    std::string mainFrame, url;
    std::map<ContextId, Context> contexts;
    std::vector<std::string> frameScripts; ///< scripts that run in each new frame, as in each new page
    std::map<int, Run> runs;
    int lastRun = 0;
    std::optional<int> mouseFinger; ///< the finger that acts as the mouse while the page shows a chooser
    bool isReady = false, isPaused = false;
    bool hasCrashed = false; ///< true until another page is loaded
    bool isKilled = false;   ///< we have ended its process, but the browser hasn't reported this yet

    // The current load
    int load = 0;  ///< its number in the game's messages
    int shown = 0; ///< the number of the load that opened the visible page
    std::string address, html, error;
    int answeredStatus = 0; ///< HTTP status of the page that is being loaded
    bool isLoading = false;
    bool isPreparing = false; ///< waiting for an answer of the old page, whose events are ignored meanwhile
    double prepareUntil = 0, loadUntil = 0;
};

/// Runs in each page before its own scripts. Passes addresses with schemes that aren't the web's to the game, and can
/// pause and silence the page.
extern const char* const PageScript;
/// The function that the page calls with such an address.
constexpr const char* HandOverName = "__handOverToGame";

} // namespace web
