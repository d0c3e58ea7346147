/// An element of a canvas that shows a web page, and passes touches, keys and typed text to it. The browser is a
/// separate program, so a page that hangs or crashes never blocks the game.
///
///     Ref<WebView> page = CreateObject("Page", canvas)->Add<WebView>();
///     WebView::loadFinished.Add(this, [this](Ref<WebView> view, const std::string& error) { ... });
///     page->RegisterScheme("zovra");
///     page->LoadUrl("http://127.0.0.1:8080/index.html");
///     page->Run("document.title", this, [](const Result<std::string>& title) { ... });
#pragma once

#include "engine/base/Result.h"
#include "engine/object/Event.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RawImage.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Json;
class WebProgram;

/// A message from a page. To send it, the page opens an address with a registered scheme; the current page stays open.
struct WebMessage {
    std::string address; ///< "zovra://bridge?data=..."
    std::string origin;  ///< of the sending script: "https://games.example", or "null" for pages without one
    std::string page;    ///< the address of the main page at that moment
    bool isMainFrame = true;
};

/// Calls take effect in their order, and return without waiting for the browser. Answers and events come at the start
/// of a later frame, except for `shown` and `hidden`, which are raised inside the call.
class WebView : public RawImage, public IPointerScroll {
public:
    WebView();
    ~WebView() override;
    void Describe(Describer&);

    // These events are raised for every view. Listeners have to ignore the views that aren't theirs.
    static inline Event<Ref<WebView>> shown, hidden, loadStarted;
    static inline Event<Ref<WebView>, std::string> loadFinished;  ///< "" or the error message
    static inline Event<Ref<WebView>, WebMessage> messageArrived; ///< only from the page that was loaded last

    // Each load ends with one `loadFinished`, unless another load or StopLoading comes first.
    void LoadUrl(const std::string& address);
    /// Shows this text as the page of `address`. Its scripts run under the origin of that address, and store their data
    /// there. No server can have the default address, so no other site can read this data.
    void LoadHtml(const std::string& html, const std::string& address = std::string(LocalPage));
    static constexpr std::string_view LocalPage = "https://page.invalid/";
    void StopLoading();
    bool IsLoading() const { return isLoading; }
    float Progress() const { return progress; } ///< 0 to 1
    /// Returns the address of the current page, or of the one that is being loaded.
    const std::string& Url() const { return url; }
    /// Returns true if the page has crashed, or if the browser has ended or couldn't be started. Nothing is shown until
    /// the next load.
    bool HasCrashed() const { return hasCrashed; }
    /// Returns true if the address can't be reached or its server answers with an error. The error page isn't shown.
    bool IsMissing() const { return isMissing; }

    using Answer = std::function<void(const Result<std::string>&)>;
    /// Runs a script in the main page and passes its value to `answer`: a text as it is, other values as JSON, "" if
    /// there is none. If the page doesn't answer within ten seconds, `answer` gets an error. If `owner` is destroyed
    /// before, `answer` isn't called.
    void Run(const std::string& script, Ref<Managed> owner = {}, Answer answer = {});
    /// Runs the script in each page that is opened later, before the page's own scripts.
    void RunInEachPage(const std::string& script);
    /// Makes `messageArrived` report the addresses that begin with `scheme`:. Links with unknown schemes do nothing.
    void RegisterScheme(const std::string& scheme);

    /// Moves the element to this part of the screen, in pixels from the top left corner. Without a call, the element
    /// stays where its scene or canvas puts it.
    void SetFrame(const Rect& pixels);
    void Show();
    void Hide();
    bool IsShown() const { return isShown; }
    /// Returns true if any page is shown. The program's loop then runs at least PicturesPerSecond times a second, even
    /// if the game has set a lower target.
    static bool IsAnyShown();
    static constexpr int PicturesPerSecond = 60;

    bool showsWhenLoaded = false; ///< calls Show after each load, even if it failed
    bool runsScripts = true;      ///< takes effect with the next load
    /// Pauses the films and sounds of this page and of later ones. The pages count as hidden meanwhile, so that games
    /// pause.
    void PauseMedia();
    void ResumeMedia();
    void SetCovered(bool covered); ///< pauses the page while something else fills the screen
    void SetVolume(float volume);  ///< of this page and later ones, from 0 to 1
    void ClearCache();

    /// Returns how many touches have begun on this view. Callers compare the number, to allow some actions only once
    /// for each touch.
    int TouchCount() const { return touchCount; }
    /// Returns the number of touches and of pressed keys. If it hasn't changed, the player hasn't played since. Escape
    /// isn't counted, because it is used to leave.
    int ActCount() const { return touchCount + keyCount; }

    /// Returns the missing Debian packages without which every load fails, like "chromium-shell xvfb", or "" if none is
    /// missing.
    static std::string MissingPackages();

    void Draw(Painter& painter) override;
    bool Contains(Vec2 point) const override;
    void OnScrolled(const PointerEvent& event) override;
    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnPaused(bool paused) override;
    void OnDestroyed() override;

private:
    struct Question {
        Ref<Managed> owner;
        bool isOwned;
        Answer answer;
    };

    static void FollowAll();
    void Follow(); ///< handles the messages and the picture from the browser
    void Take(const Json& message);
    void TakeAnswer(const Json& message);
    void TakeMessage(const Json& message);
    void TakePicture();

    void StartProgram();
    void Send(const Json& message);
    void Load(const std::string& address, const std::string& html);
    void Finish(const std::string& error);
    void HandleBrowserEnd(const std::string& reason);
    void FailQuestions(const std::string& reason, int last); ///< up to the question with the number `last`
    void SetPaused(bool value);
    void SendPause();

    Vec2 OnPage(Vec2 screenPoint) const;
    void FitSize();
    void PassTouches();
    void PassKeys();

    std::unique_ptr<WebProgram> program; ///< null if it couldn't be started or has ended
    std::string failure;                 ///< why `program` is null
    std::vector<std::string> schemes, pageScripts;
    std::map<int, Question> questions;
    int lastQuestion = 0, lastQuestionToOldBrowser = 0; ///< the last question to a browser that has been replaced since
    int lastLoad = 0, touchCount = 0, keyCount = 0;
    int lastOpened = 0; ///< the last load; `lastLoad` also counts calls of StopLoading
    std::string url;
    float progress = 0;
    int width = 0, height = 0; ///< of the picture, in pixels of the screen
    float pixelsPerUnit = 1;   ///< pixels of the screen for one pixel of the page
    bool hasCrashed = false, isMissing = false;
    bool isLoading = false, isShown = false, isPaused = false;
    bool isInBackground = false; ///< the player is in another program
    bool isCovered = false;
    std::vector<uint32_t> frame;
};

} // namespace engine
