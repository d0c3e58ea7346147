/// The one page of the browser: does what the game asks, and tells it what happens. docs/webview.md lists both.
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
    /// `game` is where everything is told.
    Page(DevTools& browser, Screen& screen, engine::MessagePipe& game, const std::string& folder, float pixelsPerUnit);

    bool IsReady() const { return isReady; }
    void Obey(const engine::Json& wish);
    void Hear(const std::string& event, const engine::Json& about, const std::string& session);
    /// Often: ends what takes too long.
    void WatchTime();
    /// The browser itself forgets cookies when it ends.
    void StoreCookies();

private:
    struct Context { ///< in which scripts of a frame run
        std::string origin, frame;
    };
    using ContextId = std::pair<std::string, int>; ///< frames from other sites have sessions of their own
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

    void Load(const Json& wish);
    void Navigate();
    void Finish(const std::string& error);
    void Serve(const Json& request);
    void KillPage();
    void HearCrash();
    void HearNavigated(const Json& frame);

    void RunScript(const Json& wish);
    void RunInEach(const Json& wish);
    void RunInFrames(const std::string& script); ///< of the page that is there, and in itself
    void RunIn(const ContextId& context, const std::string& script);
    void AnswerRun(int run, const Json& result);
    void SetSize(const Json& wish);
    void SetPaused(bool value);
    void PointAt(const Json& place);
    void Touch(const Json& wish);
    void TurnWheel(const Json& wish);
    void PressKey(const Json& wish);
    void HandOver(const Json& call);
    void Tell(const char* what, std::initializer_list<std::pair<const char*, Json>> about);
    bool IsMain(const Json& about) const { return about["frameId"].AsText() == mainFrame; }

    DevTools& browser;
    Screen& screen;
    engine::MessagePipe& game;
    const std::string cookieFile;
    const float pixelsPerUnit;
    int64_t storageLeft; ///< bytes that no origin has been promised yet
    std::set<std::string> boundOrigins;
    std::string mainFrame, url;
    std::map<ContextId, Context> contexts;
    std::vector<std::string> frameScripts; ///< for each new one, as for the page
    std::map<int, Run> runs;
    int lastRun = 0;
    std::optional<int> mouseFinger; ///< it touches what the page has opened above itself
    bool isReady = false, isPaused = false;
    bool hasCrashed = false; ///< and nothing has been loaded since
    bool isKilled = false;   ///< by us; the news of its end is still to come

    // The load under way
    int load = 0;  ///< the game's number
    int shown = 0; ///< the number of the load that has brought the page which is there
    std::string address, html, error;
    int answeredStatus = 0; ///< by the server of the page that is to come
    bool isLoading = false;
    bool isPreparing = false; ///< the old page still has to answer; what it tells meanwhile counts no more
    double prepareUntil = 0, loadUntil = 0;
};

/// Runs in each page before its own scripts: hands over addresses with schemes of ours, and can silence the page.
extern const char* const PageScript;
/// The page calls it with such an address.
constexpr const char* HandOverName = "__handOverToGame";

} // namespace web
