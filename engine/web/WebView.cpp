/*
 * Shows a web page that a browser in another program paints, and passes touches, keys and the
 * wheel on to it. Requests leave through Send as JSON objects. Once per frame, FollowAll lets each
 * view read the replies, raise its events and copy the newest picture into its texture. Loads and
 * questions carry rising numbers, by which late replies are told from current ones. Listeners and
 * answers may destroy the view or start another browser, so the code checks both again after
 * calling them.
 */
#include "engine/web/WebView.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Interface.h"
#include "engine/view/Screen.h"
#include "engine/web/WebProgram.h"

#include <algorithm>
#include <chrono>
#include <cmath>

namespace engine {

DESCRIBE(WebView)
{
    BASES(RawImage)
    FIELDS(showsWhenLoaded, runsScripts)
    RUNTIME(isShown, isLoading, url, progress)
    CALLABLE(Show, Hide, LoadUrl)
}

namespace {

std::vector<Ref<WebView>> views;

// Builds a request: Wish("key", {{"key", 5}, {"isDown", false}}) becomes {"do": "key", "key": 5,
// "isDown": false}.
Json Wish(const char* what, std::initializer_list<std::pair<const char*, Json>> about = {})
{
    Json wish = Json::Object();
    wish.Set("do", what);
    for (const auto& [name, value] : about)
        wish.Set(name, value);
    return wish;
}

constexpr float UnitsPerWheelStep = 100;
constexpr std::chrono::milliseconds LongestListening{4}; ///< for the messages of one frame

/// Returns the number of screen pixels for one pixel of the page. Pages are made for phones, so they are enlarged in
/// large windows, as the rest of the game is.
float PixelsPerUnit()
{
    constexpr float ShorterSide = 540, Steps = 4;
    const float wanted = std::min(Screen::Size().x, Screen::Size().y) / ShorterSide;
    // Rounds to quarters, so that a small change of the window doesn't call for another browser. A
    // shorter side of 700 gives 1.296, which becomes 1.25.
    return std::clamp(std::round(wanted * Steps) / Steps, 1.0f, 3.0f);
}

} // namespace

WebView::WebView() = default;
WebView::~WebView() = default;

std::string WebView::MissingPackages() { return WebProgram::MissingPackages(); }

// Creation and end

void WebView::OnCreated()
{
    // Static, so that only the first view registers FollowAll, which then serves all views.
    static const InFrame inFrame(Phase::Arrivals, FollowAll);
    views.push_back(this);
    StartProgram(); // early, because the browser needs a second or two
}

void WebView::OnDestroyed()
{
    std::erase(views, Ref<WebView>(this));
    program.reset();
}

// Starts a browser in place of the current one, if there is one, and tells it what it can't know
// yet. If that fails, the reason is kept in `failure`, and Follow reports it in a later frame.
void WebView::StartProgram()
{
    const std::string folder = GetFolders().settings + "/web-pages";
    if (Outcome made = CreateFolder(folder); !made)
        LogWarning("web pages can't store data: {}", made.Message());
    auto started = WebProgram::Start(folder, pixelsPerUnit = PixelsPerUnit());
    if (!started) {
        failure = started.Message();
        return;
    }
    program = std::move(*started);
    // The old browser won't answer these any more. Follow fails them later, so that no answer is
    // called in the middle of a request such as Load.
    lastQuestionToOldBrowser = lastQuestion;
    // Makes FitSize send the size again, even if it is the same as before.
    width = height = 0;
    SendPause();
    for (const std::string& script : pageScripts)
        Send(Wish("runInEach", {{"script", script}}));
}

/// Handles the end of the browser: pending questions and the current load fail. The next load starts another browser.
void WebView::HandleBrowserEnd(const std::string& reason)
{
    // Comes first, so that a load requested by one of the answers below starts another browser.
    program.reset();
    hasCrashed = true;
    FailQuestions(reason, lastQuestion);
    Finish(reason);
}

void WebView::FailQuestions(const std::string& reason, int last)
{
    // The questions are taken out before any answer is called, because an answer may ask new ones.
    // The map is sorted by number: if 3, 5 and 8 are pending and `last` is 5, then 3 and 5 fail.
    std::map<int, Question> failed;
    while (!questions.empty() && questions.begin()->first <= last)
        failed.insert(questions.extract(questions.begin()));
    for (auto& [number, question] : failed)
        if (question.answer && (!question.isOwned || question.owner))
            question.answer(Error{reason});
}

// Without a browser, the message is dropped. That does no lasting harm to pause and page scripts,
// because StartProgram sends them again, and Follow fails the questions.
void WebView::Send(const Json& message)
{
    if (program)
        program->messages.Send(message.Write());
}

// Requests to the browser

void WebView::LoadUrl(const std::string& address) { Load(address, ""); }
void WebView::LoadHtml(const std::string& html, const std::string& address) { Load(address, html); }

void WebView::Load(const std::string& address, const std::string& html)
{
    if (!program || pixelsPerUnit != PixelsPerUnit()) // a running browser can't change its pixelsPerUnit
        StartProgram();
    // Size and script setting are sent ahead of the load, so that they apply to the page from its
    // start.
    FitSize();
    url = address;
    progress = 0;
    isLoading = true;
    hasCrashed = isMissing = false;
    Send(Wish("scripts", {{"on", runsScripts}}));
    // StopLoading raises only `lastLoad`. If page 3 is stopped, `lastLoad` is 4 and later progress
    // of page 3 is ignored, but `lastOpened` stays 3, so the page can still send messages to the
    // game.
    lastOpened = ++lastLoad;
    Send(Wish("load", {{"number", lastLoad}, {"url", address}, {"html", html}}));
}

void WebView::StopLoading()
{
    if (std::exchange(isLoading, false))
        ++lastLoad; // later messages about this load are ignored
    Send(Wish("stop"));
}

void WebView::Run(const std::string& script, Ref<Managed> owner, Answer answer)
{
    // Remembers whether there was an owner at all. Otherwise an owner that is gone later would
    // look like a question without one, which is answered in any case.
    questions[++lastQuestion] = {owner, bool(owner), std::move(answer)};
    Send(Wish("run", {{"number", lastQuestion}, {"script", script}}));
}

void WebView::RunInEachPage(const std::string& script)
{
    // Kept for browsers that are started later.
    pageScripts.push_back(script);
    Send(Wish("runInEach", {{"script", script}}));
}

void WebView::RegisterScheme(const std::string& scheme)
{
    if (std::ranges::count(schemes, scheme) == 0)
        schemes.push_back(scheme);
}

void WebView::PauseMedia() { SetPaused(true); }
void WebView::ResumeMedia() { SetPaused(false); }

void WebView::SetPaused(bool value)
{
    isPaused = value;
    SendPause();
}

void WebView::SetVolume(float volume)
{
    // Sent in two ways: for pages that are still to come, and for the frames that exist now.
    const std::string script = "__setVolume(" + Exact(volume) + ")";
    RunInEachPage(script);
    Send(Wish("runInFrames", {{"script", script}}));
}

void WebView::OnPaused(bool paused)
{
    isInBackground = paused;
    SendPause();
}

void WebView::SetCovered(bool covered)
{
    if (std::exchange(isCovered, covered) != covered)
        SendPause();
}

// There are three independent reasons to pause, and one is enough. ResumeMedia therefore has no
// effect on a covered view until it is uncovered.
void WebView::SendPause() { Send(Wish("pause", {{"on", isPaused || isInBackground || isCovered}})); }

void WebView::ClearCache() { Send(Wish("clearCache")); }

void WebView::Show()
{
    Input::Get().StartTyping({}); // always, because the game can't see whether a text field of the page is in use
    if (!std::exchange(isShown, true))
        shown.Raise(this);
}

void WebView::Hide()
{
    // A view that is already hidden must not stop the typing, because something else may have
    // started it.
    if (!std::exchange(isShown, false))
        return;
    Input::Get().StopTyping();
    hidden.Raise(this);
}

bool WebView::IsAnyShown()
{
    return std::ranges::any_of(views, [](const Ref<WebView>& view) { return view && view->isShown; });
}

// Messages from the browser

void WebView::FollowAll()
{
    for (const Ref<WebView>& view : std::vector(views)) // a copy, because listeners may open and close views
        if (view)
            Guard(*view, "web page", [&] { view->Follow(); });
}

// Does the work of one frame: sends what is left over, fails outdated questions, handles messages,
// and takes the picture last.
void WebView::Follow()
{
    // A browser that couldn't be started is reported here, as a failed load if one is waiting.
    // Questions asked without a browser fail here too.
    if (!program)
        return isLoading ? HandleBrowserEnd(failure) : FailQuestions(failure, lastQuestion);
    program->messages.Flush();
    // Becomes null if a listener destroys this view. The conditions below test it before they
    // touch any member.
    const Ref<WebView> self = this;
    FailQuestions("the page has been left", lastQuestionToOldBrowser);
    // A page may send more messages than one frame has time for. The rest waits for the next frame.
    const auto until = std::chrono::steady_clock::now() + LongestListening;
    // The time is checked after a message, so at least one is handled in each frame, however slow
    // its listeners are.
    for (bool hasTime = true; self && program && hasTime; hasTime = std::chrono::steady_clock::now() < until) {
        const std::optional<std::string> text = program->messages.Take();
        if (!text)
            break;
        if (const Result<Json> message = Json::Parse(*text))
            Take(*message);
    }
    // Checked after the loop, so that a "failed" message that arrived before the end can still
    // give its own reason.
    if (self && program && program->messages.IsClosed())
        HandleBrowserEnd(failure = "the browser has ended");
    if (self && program)
        TakePicture();
}

// The meaning of "number" depends on the kind of message: a question for "answer", the last opened
// page for "message", and a load for the kinds after them.
void WebView::Take(const Json& message)
{
    const std::string& what = message["is"].AsText();
    if (what == "failed")
        return HandleBrowserEnd(failure = message["reason"].AsText());
    if (what == "answer")
        return TakeAnswer(message);
    if (what == "message")
        return TakeMessage(message);
    if (message["number"].AsInt() != lastLoad)
        return; // about a page that was left since
    if (message["url"])
        url = message["url"].AsText();
    if (message["isMissing"])
        isMissing = message["isMissing"].AsBool();
    if (what == "progress")
        progress = message["value"].AsFloat();
    else if (what == "started") {
        isLoading = true;
        loadStarted.Raise(this);
    } else if (what == "finished") {
        hasCrashed = message["hasCrashed"].AsBool();
        Finish(message["error"].AsText());
    }
}

// Ends a load, with an empty `error` if it succeeded. The state is set before the event, so that
// listeners see a finished load.
void WebView::Finish(const std::string& error)
{
    isLoading = false;
    progress = 1;
    const Ref<WebView> self = this;
    loadFinished.Raise(self, error);
    // A listener may have destroyed the view or begun another load, which will show the view
    // itself when it ends. An error doesn't prevent showing.
    if (self && showsWhenLoaded && !isLoading)
        Show();
}

void WebView::TakeAnswer(const Json& message)
{
    // Taken out before the call, so a question is answered once at most. Nothing is found if it
    // has already failed.
    const auto asked = questions.extract(message["number"].AsInt());
    if (asked.empty() || !asked.mapped().answer || (asked.mapped().isOwned && !asked.mapped().owner))
        return;
    const Json& error = message["error"];
    asked.mapped().answer(error ? Result<std::string>(Error{error.AsText()}) : message["value"].AsText());
}

void WebView::TakeMessage(const Json& message)
{
    if (message["number"].AsInt() != lastOpened)
        return; // another page was requested since, and this one must not get what is granted to that one
    const std::string& address = message["address"].AsText();
    const std::string scheme = address.substr(0, address.find(':'));
    if (std::ranges::any_of(schemes, [&](const std::string& known) { return EqualsIgnoreCase(known, scheme); }))
        messageArrived.Raise(
            this, {address, message["origin"].AsText(), message["page"].AsText(), message["isMainFrame"].AsBool()});
}

void WebView::TakePicture()
{
    const SharedPictures::Picture picture = program->pictures.TakeNewest();
    // Nothing new was painted, so the texture keeps the last picture.
    if (picture.texels.empty())
        return;
    if (!texture || texture->Width() != picture.width || texture->Height() != picture.height)
        texture = Texture::Moving(picture.width, picture.height, "web page");
    frame.assign(picture.texels.begin(), picture.texels.end());
    if (!Texture::HasBlueFirst())
        for (uint32_t& texel : frame)
            texel = (texel & 0xff00ff00) | (texel >> 16 & 255) | (texel & 255) << 16;
    texture->ShowNext(frame);
}

// Position, touches and keys

void WebView::SetFrame(const Rect& pixels)
{
    Ref<Object> parent = GetObject().Parent();
    if (!parent)
        return;
    // The rectangle of the parent is read below, so the layout must be up to date first.
    Canvas::LayoutNow();
    GetTransform().MakeRect();
    // `pixels` counts from the top of the screen, but the canvas from the bottom. On a screen 1000
    // high, y=100 and height=300 reach from 600 to 900.
    const float top = float(Screen::Height()) - pixels.y;
    const Rect outer = parent->transform.LocalRect();
    const Vec2 origin{outer.x, outer.y};
    const Vec2 low = Canvas::ToLocal(*parent, {pixels.x, top - pixels.height});
    const Vec2 high = Canvas::ToLocal(*parent, {pixels.x + pixels.width, top});
    RectShape shape;
    // Both anchors lie in the parent's lower left corner, so the offsets are measured from there.
    // That is why `origin` is subtracted.
    shape.anchorMin = shape.anchorMax = {};
    shape.SetOffsets(low - origin, high - origin);
    GetTransform().SetShape(shape);
    FitSize();
}

/// Tells the browser the size of the picture, if it has changed. The picture has as many pixels as its part of the
/// screen, unless that is larger than the browser's own screen.
void WebView::FitSize()
{
    // Only before the first load, because another browser would lose the open page. After that,
    // Load makes the change.
    if (program && lastLoad == 0 && pixelsPerUnit != PixelsPerUnit())
        StartProgram(); // the scene has turned the screen since
    const Rect rect = GetTransform().LocalRect();
    const Vec2 corner{rect.x, rect.y};
    const Vec2 size = Canvas::ScreenPoint(GetObject(), corner + rect.Size()) - Canvas::ScreenPoint(GetObject(), corner);
    // A view of 4096 by 1024 pixels gets a fit of 0.5 and a picture of 2048 by 512. The 1.0f
    // prevents a division by zero.
    const float fit = std::min(1.0f, float(SharedPictures::LargestSide) / std::max({size.x, size.y, 1.0f}));
    const int newWidth = int(std::lround(size.x * fit)), newHeight = int(std::lround(size.y * fit));
    if (newWidth < 1 || newHeight < 1 || (newWidth == width && newHeight == height))
        return;
    width = newWidth;
    height = newHeight;
    Send(Wish("size", {{"width", width}, {"height", height}}));
}

// Turns a point of the screen into page pixels, counted from the upper left corner. With a picture
// 1080 wide and 2 pixels per unit, a quarter of the way across is 135. Using the size of the
// picture keeps this right when FitSize has shrunk it.
Vec2 WebView::OnPage(Vec2 screenPoint) const
{
    const Rect rect = GetTransform().LocalRect();
    const Vec2 local = Canvas::ToLocal(GetObject(), screenPoint);
    return {std::round((local.x - rect.x) / rect.width * float(width) / pixelsPerUnit),
            std::round((rect.y + rect.height - local.y) / rect.height * float(height) / pixelsPerUnit)};
}

void WebView::PassTouches()
{
    // Touches that end are sent before those that begin. The page gets the same message for
    // cancelled touches as for ended ones.
    static constexpr std::pair<TouchPhase, const char*> Phases[] = {{TouchPhase::Moved, "touchMove"},
                                                                    {TouchPhase::Ended, "touchEnd"},
                                                                    {TouchPhase::Cancelled, "touchEnd"},
                                                                    {TouchPhase::Began, "touchStart"}};
    for (const auto& [phase, name] : Phases) {
        Json points = Json::List();
        for (const Touch& touch : Input::Get().Touches()) {
            if (touch.phase != phase)
                continue;
            // A finger belongs to the object it pressed, so touches that belong to other parts of
            // the interface aren't passed on.
            if (Interface::Get().PressedBy(touch.finger) != Ref<Object>(&GetObject()))
                continue;
            const Vec2 place = OnPage(touch.position);
            Json& point = points.Add(Json::Object());
            point.Set("id", touch.finger);
            point.Set("x", place.x);
            point.Set("y", place.y);
        }
        touchCount += phase == TouchPhase::Began ? int(points.Size()) : 0;
        if (points.Size() > 0)
            Send(Wish("touch", {{"type", name}, {"points", points}}));
    }
}

void WebView::PassKeys()
{
    const Input& input = Input::Get();
    // Sent even if something else has the keys now. Otherwise a key pressed before a dialog opened
    // would stay down for the page.
    for (const int key : input.KeysUp())
        Send(Wish("key", {{"key", key}, {"isDown", false}}));
    if (InputField::TakesKeys() || Interface::Get().IsCovered(*this)) // a text field or a dialog gets the keys
        return;
    for (const int key : input.KeysDown()) {
        // Escape is passed on like other keys, but not counted.
        keyCount += key != Key::Escape;
        Send(Wish("key", {{"key", key}, {"isDown", true}}));
    }
    for (const int key : input.KeysRepeated())
        Send(Wish("key", {{"key", key}, {"isDown", true}, {"repeats", true}}));
    if (!input.Typed().empty())
        Send(Wish("type", {{"text", input.Typed()}}));
}

void WebView::OnScrolled(const PointerEvent& event)
{
    const Vec2 place = OnPage(event.position);
    // The sign is reversed: 1.5 steps of the wheel become -150 pixels.
    Send(Wish("wheel", {{"x", place.x}, {"y", place.y}, {"pixels", -event.wheel * UnitsPerWheelStep}}));
}

void WebView::OnFrame()
{
    if (!isShown || !program)
        return;
    PassTouches();
    PassKeys();
}

// Follows changes of the layout in the same frame. FitSize sends nothing while the size stays the
// same.
void WebView::OnLateFrame() { FitSize(); }

// A hidden view lets pointers through to what lies behind it.
bool WebView::Contains(Vec2 point) const { return isShown && RawImage::Contains(point); }

void WebView::Draw(Painter& painter)
{
    // The texture still holds the last picture after a crash or for a missing page, so it must not
    // be drawn then.
    if (isShown && texture && !hasCrashed && !isMissing)
        RawImage::Draw(painter);
}

} // namespace engine
