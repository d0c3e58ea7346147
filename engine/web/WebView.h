/// A web page inside the game: an element of a canvas that shows it, and hands it touches, keys and typed text. The
/// browser is a program of its own, so a page that hangs or crashes never holds the game.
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

/// An address with a registered scheme that a page went to. It is handed over whole, and the page stays.
struct WebMessage {
    std::string address; ///< "zovra://bridge?data=..."
    std::string origin;  ///< of the script that sent it: "https://games.example", "null" for pages without one
    std::string page;    ///< the main page's address at that moment
    bool isMainFrame = true;
};

/// Calls take effect in their order and never wait. All answers and events come at the start of a later frame, except
/// for `shown` and `hidden`, which come inside the call.
class WebView : public RawImage, public IPointerScroll {
public:
    WebView();
    ~WebView() override;
    void Describe(Describer&);

    // Told for any view; listeners leave out those that aren't theirs.
    static inline Event<Ref<WebView>> shown, hidden, loadStarted;
    static inline Event<Ref<WebView>, std::string> loadFinished;  ///< "" or the sentence that says what went wrong
    static inline Event<Ref<WebView>, WebMessage> messageArrived; ///< only from the page of the last load

    // Each load ends in one `loadFinished`, unless another one or StopLoading comes before.
    void LoadUrl(const std::string& address);
    /// The page lives at `address`, where its scripts have their origin and keep their data. Nobody else can serve the
    /// usual one.
    void LoadHtml(const std::string& html, const std::string& address = std::string(LocalPage));
    static constexpr std::string_view LocalPage = "https://page.invalid/";
    void StopLoading();
    bool IsLoading() const { return isLoading; }
    float Progress() const { return progress; } ///< 0 to 1
    /// Of the page that is there, or on its way.
    const std::string& Url() const { return url; }
    /// The page or the browser has ended by itself. Nothing is shown until the next load.
    bool HasCrashed() const { return hasCrashed; }
    /// Nothing can be reached at the address, or its server answers with an error. What stands in its place isn't
    /// shown.
    bool IsMissing() const { return isMissing; }

    using Answer = std::function<void(const Result<std::string>&)>;
    /// Runs a script in the main page. Its value comes back: texts as they are, others as JSON, "" for none. A page
    /// that doesn't answer within ten seconds counts as an error.
    void Run(const std::string& script, Ref<Managed> owner = {}, Answer answer = {});
    /// Runs it in every page that opens from now on, before the page's own scripts.
    void RunInEachPage(const std::string& script);
    /// Addresses that begin with `scheme`: are told by `messageArrived`. Others that are no web addresses lead nowhere.
    void RegisterScheme(const std::string& scheme);

    /// Pixels of the screen, from its top left. Without a call it lies where its element lies.
    void SetFrame(const Rect& pixels);
    void Show();
    void Hide();
    bool IsShown() const { return isShown; }
    /// One is on the screen: the program's loop keeps its pace then, whatever the game is content with.
    static bool IsAnyShown();
    static constexpr int PicturesPerSecond = 60;

    bool showsWhenLoaded = false; ///< Show() at the end of each load, also of a failed one
    bool runsScripts = true;      ///< from the next load on
    /// Films and sounds, of this page and of those that follow. They count as hidden: games rest.
    void PauseMedia();
    void ResumeMedia();
    void SetCovered(bool covered); ///< as if paused, for as long as something else fills the screen
    void SetVolume(float volume);  ///< of this page and those that follow, from 0 to 1
    void ClearCache();

    /// How many touches have begun on pages: what needs the player's will is tied to one.
    int TouchCount() const { return touchCount; }
    /// Those, and keys that were pressed in pages: whoever hasn't done any since has not played. Escape is a way out.
    int ActCount() const { return touchCount + keyCount; }

    /// Debian packages without which every load fails: "chromium-shell xvfb", or "" when all are there.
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
    void Follow(); ///< takes what the browser has told since the last frame
    void Take(const Json& message);
    void TakeAnswer(const Json& message);
    void TakeMessage(const Json& message);
    void TakePicture();

    void StartProgram();
    void Send(const Json& message);
    void Load(const std::string& address, const std::string& html);
    void Finish(const std::string& error);
    void Lose(const std::string& reason);
    void FailQuestions(const std::string& reason, int last); ///< the last one that fails
    void SetPaused(bool value);
    void SendPause();

    Vec2 OnPage(Vec2 screenPoint) const;
    void FitSize();
    void PassTouches();
    void PassKeys();

    std::unique_ptr<WebProgram> program; ///< none when it could not start, or has ended
    std::string failure;                 ///< why there is none
    std::vector<std::string> schemes, pageScripts;
    std::map<int, Question> questions;
    int lastQuestion = 0, lastUnheard = 0; ///< the second was put to a browser that has been replaced
    int lastLoad = 0, touchCount = 0, keyCount = 0;
    int lastOpened = 0; ///< the last load that wasn't a stop
    std::string url;
    float progress = 0;
    int width = 0, height = 0; ///< of the page, in pixels
    float pixelsPerUnit = 1;   ///< what the page takes for one pixel
    bool hasCrashed = false, isMissing = false;
    bool isLoading = false, isShown = false, isPaused = false;
    bool isInBackground = false; ///< the program is
    bool isCovered = false;
    std::vector<uint32_t> frame;
};

} // namespace engine
