/*
 * Tests web pages against a real browser, a local server and the engine's own frames. The fixture
 * opens a view over the whole window and collects what its two events report; tests load a page,
 * take the result with WaitForLoad and then question the page with scripts. Since the browser
 * answers at its own pace, most expectations are polled with Wait instead of being checked once.
 * Some tests also destroy the view, or stop and kill processes of the browser, and then go on with
 * a new view or a new page.
 */
#include "engine/web/WebView.h"

#include "engine/input/Input.h"
#include "engine/net/FolderServer.h"
#include "engine/object/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/web/WebProgram.h"
#include "tests/engine/web/BrowserTest.h"
#include "tests/server/TestServer.h"

#include <csignal>
#include <fmt/format.h>
#include <numeric>
#include <optional>
#include <unistd.h>

using namespace engine;

namespace {

/// An option that only the browser's main process has, not those that it starts.
constexpr const char* BrowserItself = "--remote-debugging-pipe";

class WebViewTest : public test::BrowserTest {
protected:
    WebViewTest() { Open(); }
    ~WebViewTest() override
    {
        // Both handlers write to members of this class, which are gone when the base destructor
        // runs its frames. They must be removed first.
        WebView::loadFinished.Remove(view); // some pages load or send messages until they are closed
        WebView::messageArrived.Remove(view);
    }

    // Makes a new page that fills the window. The constructor calls it, and so do tests that have
    // destroyed the view to see what a new one still knows. Results collected before are kept.
    void Open()
    {
        Ref<Object> canvas = CreateObject("Canvas");
        canvas->Add<Canvas>();
        view = CreateObject("Page", canvas)->Add<WebView>();
        view->SetFrame({0, 0, 540, 960});
        view->Show();
        WebView::loadFinished.Add(view, [this](Ref<WebView>, const std::string& error) { finished.push_back(error); });
        WebView::messageArrived.Add(view,
                                    [this](Ref<WebView>, const WebMessage& message) { messages.push_back(message); });
    }

    /// Returns the error of the load ("" if it succeeded), or nothing after a timeout.
    std::optional<std::string> WaitForLoad()
    {
        // Looks at the list before running a frame, so a load that ended during an earlier Run is
        // noticed too.
        if (!Wait([this] { return !finished.empty(); }))
            return {};
        // Returns the newest result and drops the older ones, so the next call waits for a new
        // load.
        return std::exchange(finished, {}).back();
    }
    std::string Run(const std::string& script) { return BrowserTest::Run(view, script); }
    // Offers the ports 22100 to 22199 to a server, without checking which of them are in use.
    static std::vector<int> FreePorts()
    {
        std::vector<int> ports(100);
        std::iota(ports.begin(), ports.end(), 22100);
        return ports;
    }
    Pixel ColorAt(int x, int y) const { return display->ReadScreen().At(x, y); }

    Ref<WebView> view;
    // Errors of the loads that WaitForLoad hasn't taken yet, with "" for a success.
    std::vector<std::string> finished;
    std::vector<WebMessage> messages;
};

} // namespace

TEST_F(WebViewTest, ShowsAPageAndAnswersScripts)
{
    view->LoadHtml("<title>Lamp</title><body style='margin:0;background:#20c040'>");
    ASSERT_EQ(WaitForLoad(), "");
    EXPECT_EQ(Run("document.title"), "Lamp");
    // Objects come back as JSON, and undefined as an empty string.
    EXPECT_EQ(Run("({a: [1, 2]})"), R"({"a":[1,2]})");
    EXPECT_EQ(Run("undefined"), "");
    // Compares the 21 characters of "error: ReferenceError" and leaves out the browser's wording
    // after it.
    EXPECT_EQ(Run("missing.thing").substr(0, 21), "error: ReferenceError");
    EXPECT_EQ(Run("innerWidth + 'x' + innerHeight"), "540x960");
    EXPECT_EQ(Run("location.href"), "https://page.invalid/");
    // The page came from a string and not from a server, so a reload must bring back the same
    // text.
    Run("location.reload()");
    EXPECT_EQ(WaitForLoad(), "");
    EXPECT_EQ(Run("document.title"), "Lamp");
    // Scripts can answer before anything is drawn, so the color is polled.
    EXPECT_TRUE(Wait([&] { return ColorAt(270, 480) == Pixel(0x20, 0xc0, 0x40); }));
}

TEST_F(WebViewTest, EachPageIsMeasuredForItsScreen)
{
    // Declared outside the loop because the callback below keeps a reference to it.
    std::string question;
    // At scale 2 the window has 1080 x 1920 pixels, but the page must still measure 540 x 960,
    // with a pixel ratio of 2. Going back to 1 shows that the ratio isn't kept from the page
    // before.
    for (const int scale : {2, 1}) {
        display->GetWindow().Resize(540 * scale, 960 * scale); // as if a scene rotated the screen
        World::Get().RunFrame(0.01);
        view->SetFrame({0, 0, 540.0f * float(scale), 960.0f * float(scale)});
        // Asked right before the load, so that the question is still open when the page is
        // replaced. It must then get an error instead of an answer from the new page.
        if (scale == 1)
            view->Run("1", {}, [&](const Result<std::string>& answer) { question = answer ? "heard" : "unheard"; });
        view->LoadHtml("<body>");
        ASSERT_EQ(WaitForLoad(), "");
        EXPECT_EQ(Run("innerWidth + 'x' + innerHeight + 'x' + devicePixelRatio"), "540x960x" + std::to_string(scale));
    }
    EXPECT_EQ(question, "unheard") << "a script for the page before must not run in the new page";
}

TEST_F(WebViewTest, TouchesKeysAndTextReachThePage)
{
    view->LoadHtml(
        R"(<body style="margin:0"><input id=name style="position:absolute;top:100px;left:100px;width:200px;height:50px">
        <script>const log = [];
        for (const type of ['touchstart', 'touchmove', 'touchend', 'click'])
            addEventListener(type, e => log.push(type + ':' + [...(e.touches || [])].map(t => t.clientX + ',' + t.clientY)));
        addEventListener('keydown', e => log.push(e.code));</script>)");
    ASSERT_EQ(WaitForLoad(), "");
    Input& input = Input::Get();
    // Polls until the log matches, then empties it, so that each expectation covers just the
    // events since the one before.
    auto expectLog = [&](const std::string& expected) {
        EXPECT_TRUE(Wait([&] { return Run("log.join(' ')") == expected; })) << Run("log.join(' ')");
        Run("log.length = 0");
    };
    // The point lies inside the input field, so the tap also gives it the focus that the text
    // below needs. The touches of an event are the fingers still down, hence none at touchend.
    Tap(150, 120);
    expectLog("touchstart:150,120 touchend: click:");
    // Text must reach the field without a keydown event, so the log stays empty. The value checked
    // below shows that it arrived.
    input.InjectText("Pip");
    expectLog("");
    input.InjectKey(Key::Backspace, true);
    expectLog("Backspace");
    EXPECT_EQ(Run("document.getElementById('name').value"), "Pi");

    Touch(1, TouchPhase::Began, 300, 500);
    Touch(2, TouchPhase::Began, 400, 500);
    Touch(1, TouchPhase::Moved, 300, 600);
    // Finger 1 is still down at 300,600 when finger 2 is lifted, so this touchend lists one finger
    // and the next one none.
    Touch(2, TouchPhase::Ended, 400, 500);
    Touch(1, TouchPhase::Ended, 300, 600);
    expectLog("touchstart:300,500 touchstart:300,500,400,500 touchmove:300,600,400,500 touchend:300,600 touchend:");
    input.InjectKey('d', true);
    input.InjectKey(Key::Left, true);
    expectLog("KeyD ArrowLeft");
}

/// Lists and file dialogs are windows of their own, and the browser believes that there is more room below the page.
TEST_F(WebViewTest, WhatAPageOpensAboveItselfCanBeTouched)
{
    view->LoadHtml(
        R"(<body style="margin:0;background:#20c040"><style>* { position: absolute; height: 50px; width: 300px }</style>
        <select id=list style="top:900px;font-size:30px"><option>Easy<option>Normal<option>Hard</select>
        <input id=file type=file style="top:100px"><script>file.oncancel = () => file.isRefused = true</script>)");
    ASSERT_EQ(WaitForLoad(), "");
    const Pixel green(0x20, 0xc0, 0x40);
    // The list opens upwards and covers green background. The point is 870 below the top of the
    // page, which is 90 from the bottom of the picture.
    auto isOpen = [&] { return ColorAt(150, 960 - 870) != green; };
    // Before the page is drawn its color isn't green either, which would look like an open list.
    ASSERT_TRUE(Wait([&] { return !isOpen(); }));
    // A slow browser may miss a tap on a page or a list that has just opened.
    ASSERT_TRUE(Wait([&] {
        Tap(150, 925);
        return Wait(isOpen, 3);
    })) << "the list doesn't show its choices";
    EXPECT_TRUE(Wait([&] {
        // While the list is open, 895 is the place of its choice "Normal". If it has closed
        // without taking the choice, a tap at 925 opens it again for the next attempt.
        Tap(150, isOpen() ? 895 : 925);
        return Wait([&] { return Run("list.value") == "Normal"; }, 2);
    }));
    // This opens a file dialog, which must end as cancelled, so that the page hears of it and can
    // go on.
    Tap(50, 125);
    EXPECT_TRUE(Wait([&] { return Run("file.isRefused") == "true"; }));
}

TEST_F(WebViewTest, APageThatTalksWithoutEndLeavesTimeForFrames)
{
    view->RegisterScheme("zovra");
    // A second listener makes each message cost 2 ms. The 50 addresses that the page sends every
    // 10 ms would take 100 ms to hear, so handling them all before the next frame would stop the
    // game.
    WebView::messageArrived.Add(view, [](Ref<WebView>, const WebMessage&) { ::usleep(2000); });
    view->LoadHtml(
        "<script>setInterval(() => { for (let i = 0; i < 50; ++i) location.href = 'zovra://x' }, 10)</script>");
    ASSERT_TRUE(Wait([&] { return messages.size() > 20; }));
    int frames = 0;
    // Wait runs one frame between two checks, so counting the checks counts the frames.
    EXPECT_TRUE(Wait([&] { return ++frames > 20; }));
}

TEST_F(WebViewTest, HandsOverAddressesWithItsSchemes)
{
    view->RegisterScheme("zovra");
    view->LoadHtml("<p id=here>here");
    ASSERT_EQ(WaitForLoad(), "");
    // The first address has 20 characters before its 8 million letters, which gives the size
    // below. The second shows that case doesn't matter in a scheme, and the third has a scheme
    // that wasn't registered, so two messages are expected from three addresses.
    Run("location.href = 'zovra://bridge?data=' + 'a'.repeat(8e6); location.href = 'ZOVRA://tap'; location.href = "
        "'other://x'");
    EXPECT_TRUE(Wait([&] { return messages.size() == 2; }));
    EXPECT_EQ(messages[0].address.size(), 8'000'020);
    EXPECT_EQ(messages[0].origin, "https://page.invalid");
    EXPECT_EQ(messages[0].page, "https://page.invalid/");
    EXPECT_TRUE(messages[0].isMainFrame);
    EXPECT_EQ(messages[1].address, "zovra://tap");
    // Handing over an address must not take the page away.
    EXPECT_EQ(Run("document.getElementById('here').innerText"), "here");

    messages.clear();
    Run("document.body.innerHTML = `<iframe srcdoc=\"<script>location.href = 'zovra://part'</script>\">`");
    ASSERT_TRUE(Wait([&] { return !messages.empty(); }));
    EXPECT_EQ(messages[0].address, "zovra://part");
    EXPECT_FALSE(messages[0].isMainFrame);
}

TEST_F(WebViewTest, PagesFallSilent)
{
    view->LoadHtml("<script>const sound = new AudioContext()</script>");
    ASSERT_EQ(WaitForLoad(), "");
    EXPECT_TRUE(Wait([&] { return Run("sound.state") == "running"; }));
    view->SetVolume(0.25f);
    // The browser's own audio destination has no gain, so this reads one that was put in its place
    // to set the volume.
    EXPECT_TRUE(Wait([&] { return Run("sound.destination.gain.value") == "0.25"; }));
    view->PauseMedia();
    EXPECT_TRUE(Wait([&] { return Run("sound.state") == "suspended"; }));
    // Volume and pause belong to the view and not to the page: a new page that starts its own
    // sound must stay silent and get the volume set before.
    view->LoadHtml("<script>const sound = new AudioContext(); sound.resume()</script>");
    ASSERT_EQ(WaitForLoad(), "");
    EXPECT_FALSE(Wait([&] { return Run("sound.state") == "running"; }, 0.5));
    EXPECT_EQ(Run("sound.destination.gain.value"), "0.25");
    // Media resumed while the game is paused must play once the game goes on.
    World::Get().NotifyPaused(true);
    view->ResumeMedia();
    World::Get().NotifyPaused(false);
    EXPECT_TRUE(Wait([&] { return Run("sound.state") == "running"; }));
}

TEST_F(WebViewTest, GamesRestWhileThePlayerIsAway)
{
    view->LoadHtml(R"js(<script>
        let drawn = 0, heard = '';
        const draw = () => { ++drawn; requestAnimationFrame(draw); };
        draw();
        document.addEventListener('visibilitychange', () => heard += document.visibilityState + ' ');
    </script>)js");
    ASSERT_EQ(WaitForLoad(), "");
    EXPECT_TRUE(Wait([&] { return std::stoi(Run("drawn")) > 2; }));
    World::Get().NotifyPaused(true);
    EXPECT_TRUE(Wait([&] { return Run("heard") == "hidden "; }));
    // Wait with a condition that is never true just lets frames pass, here for 0.2 seconds, so
    // that the count read next is final.
    Wait([] { return false; }, 0.2); // a frame was already requested
    const std::string drawn = Run("drawn");
    Wait([] { return false; }, 0.2);
    EXPECT_EQ(Run("drawn"), drawn);
    Run("dispatchEvent(new Event('resize'))");
    // The count must grow by exactly one: the page draws for its new size, but its loop doesn't
    // start again.
    EXPECT_TRUE(Wait([&] { return std::stoi(Run("drawn")) == std::stoi(drawn) + 1; }))
        << "a page that was resized while it rests must draw once";
    // Of two frames requested during the rest, the cancelled one must not run later, so "?" may
    // not show up in the text. The other one must wait for the page to be visible again.
    Run("requestAnimationFrame(() => heard += 'drawn '); cancelAnimationFrame(requestAnimationFrame(() => heard += "
        "'?'))");
    World::Get().NotifyPaused(false);
    EXPECT_TRUE(Wait([&] { return Run("heard") == "hidden visible drawn "; }));
    EXPECT_TRUE(Wait([&] { return std::stoi(Run("drawn")) > std::stoi(drawn) + 2; }));
    // A covered page must count as hidden although the game itself runs.
    view->SetCovered(true);
    EXPECT_TRUE(Wait([&] { return Run("document.hidden") == "true"; }));
}

TEST_F(WebViewTest, APageThatIsLeftHasNothingToSay)
{
    view->RegisterScheme("zovra");
    view->LoadHtml("<script>setInterval(() => location.href = 'zovra://old', 1)</script>");
    ASSERT_TRUE(Wait([&] { return !messages.empty(); }));
    // The old page sends a message every millisecond. The list is cleared after the new load has
    // begun, so a late message of the old page would come first and fail the test.
    view->LoadHtml("<script>location.href = 'zovra://new'</script>", "https://other.invalid/");
    messages.clear();
    ASSERT_TRUE(Wait([&] { return !messages.empty(); }));
    EXPECT_EQ(messages[0].address, "zovra://new");
}

TEST_F(WebViewTest, PagesKeepWhatTheyStore)
{
    view->LoadHtml("<p>");
    ASSERT_EQ(WaitForLoad(), "");
    Run("localStorage.score = 1200; document.cookie = 'player=Pip; max-age=9999'");
    // Stops the browser for a while, because it may end slowly on a busy machine
    const int browser = Helpers(BrowserItself).front();
    ::kill(browser, SIGSTOP);
    // The new view opens while the old browser is stopped and can't finish. What the old page
    // stored must still reach the new one.
    DestroyNow(Ref<Object>(&view->GetObject()));
    Open();
    Wait([] { return false; }, 1);
    ::kill(browser, SIGCONT);
    view->LoadHtml("<p>");
    ASSERT_EQ(WaitForLoad(), "");
    EXPECT_EQ(Run("localStorage.score"), "1200");
    EXPECT_EQ(Run("document.cookie"), "player=Pip");
}

/// Web games are served on this machine, each on a port of its own.
TEST_F(WebViewTest, GamesKeepTheirCookiesToThemselves)
{
    // Both servers offer the same folder and differ just in their port. Browsers don't separate
    // cookies by port, so without further care the second game would see those of the first.
    FolderServer servers[2];
    std::string games[2];
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(WriteFile(folder / "index.html", "<p>"));
        ASSERT_TRUE(servers[i].Start(folder.path, FreePorts()));
        games[i] = fmt::format("http://127.0.0.1:{}/", servers[i].Port());
    }
    auto cookiesOf = [this](const std::string& game) {
        view->LoadUrl(game);
        EXPECT_EQ(WaitForLoad(), "");
        // Shortens each run of x to one letter, so that a failure doesn't print thousands of them.
        return Run("document.cookie.replace(/x+/g, 'x')");
    };
    EXPECT_EQ(cookiesOf(games[0]), "");
    Run("document.cookie = 'level=3; max-age=9999'");
    EXPECT_EQ(cookiesOf(games[1]), "");
    // Reading the cookies waits until all of them are written.
    Run("for (let i = 0; i < 300; ++i) document.cookie = i + '=' + 'x'.repeat(4000) + '; max-age=9999'; "
        "document.cookie.length");
    // The first pass reads the cookies in the running view, the second in a new one. Both must
    // find the small cookie of the first game, which the 300 cookies of 4000 letters in the second
    // must not push out.
    for (const bool isRestarted : {false, true}) {
        if (isRestarted) {
            DestroyNow(Ref<Object>(&view->GetObject()));
            Open();
        }
        EXPECT_EQ(cookiesOf(games[0]), "level=3");
        EXPECT_TRUE(cookiesOf(games[1]).ends_with("; 299=x")) << "a game with many cookies must keep the newest";
    }
}

TEST_F(WebViewTest, PagesDontReachOtherProgramsOfThisMachine)
{
    ASSERT_TRUE(WriteFile(folder / "index.html", "<form method=post></form>"));
    FolderServer package;
    ASSERT_TRUE(package.Start(folder.path, FreePorts()));
    // The first server offers a page, the second plays the other program. It must not be asked for
    // anything, which its count of requests shows at the end.
    test::TestServer page({.folder = folder.path}), program;
    for (const std::string& address :
         {fmt::format("http://127.0.0.1:{}/", package.Port()), page.Address() + "/files/index.html"}) {
        view->LoadUrl(address);
        ASSERT_EQ(WaitForLoad(), "");
        // A page must still reach its own server; otherwise a count of 0 would prove nothing. The
        // 0 at the end gives the script a plain value instead of a promise.
        Run("own = ''; fetch('index.html').then(answer => own = answer.status); 0");
        EXPECT_TRUE(Wait([&] { return Run("own") == "200"; })) << address;
        // Requests in this mode are sent without asking the server first, so one that got through
        // would be counted even though the page can't read the answer.
        Run("there = '" + program.Address() +
            "/'; for (const url of [there, there.replace('127.0.0.1', 'localhost')]) "
            "fetch(url, {method: 'POST', mode: 'no-cors'}).catch(() => {}); 0");
        // A worker has a fetch of its own, so limits set in the page's script alone wouldn't hold
        // it.
        Run("new Worker(URL.createObjectURL(new Blob([`fetch('${there}', {mode: 'no-cors'})`]))); 0");
        if (address.starts_with(fmt::format("http://127.0.0.1:{}/", package.Port())))
            Run("new WebSocket(there.replace('http', 'ws')); 0");
        Run("form = document.forms[0]; form.action = there; form.target = '_blank'; form.submit()");
        // Gives the attempts so far time to arrive, because the next form leaves the page and
        // could cut them off.
        Wait([] { return false; }, 0.5);
        Run("form.target = ''; form.submit()");
        // A form that replaces the page itself is a load, and must end with an error instead of
        // the other program's answer.
        EXPECT_NE(WaitForLoad(), "");
        EXPECT_TRUE(view->IsMissing());
    }
    EXPECT_EQ(program.Requests(), 0);
}

TEST_F(WebViewTest, APageThatHangsOrCrashesCanBeLeft)
{
    view->LoadHtml("<p>");
    ASSERT_EQ(WaitForLoad(), "");
    // This script never ends, so the page can't help to leave itself.
    view->Run("while (true);");
    view->LoadHtml("<title>next</title>");
    ASSERT_EQ(WaitForLoad(), "");
    EXPECT_EQ(Run("document.title"), "next");
    // Kills the processes that run pages but not the browser, which must report the crash and be
    // able to show another page.
    for (const int renderer : Helpers("--type=renderer"))
        ::kill(renderer, SIGKILL);
    EXPECT_EQ(WaitForLoad(), "the page has crashed");
    view->LoadHtml("<title>last</title>");
    ASSERT_EQ(WaitForLoad(), "");
    EXPECT_EQ(Run("document.title"), "last");
}

TEST_F(WebViewTest, EachLoadEndsOnce)
{
    view->LoadUrl("http://127.0.0.1:50999/");
    EXPECT_EQ(WaitForLoad(), "net::ERR_CONNECTION_REFUSED");
    EXPECT_EQ(view->Url(), "http://127.0.0.1:50999/");
    view->LoadUrl("about:blank");
    EXPECT_EQ(WaitForLoad(), "");
    EXPECT_EQ(view->Url(), "about:blank");
    view->LoadUrl("about:blank");
    EXPECT_EQ(WaitForLoad(), "");
    view->LoadHtml("<p>");
    // The stopped load must not report anything. One result is expected for the second page, and
    // the half second below shows that no other follows.
    view->StopLoading();
    view->LoadHtml("<title>Second</title>");
    EXPECT_EQ(WaitForLoad(), "");
    EXPECT_FALSE(Wait([&] { return !finished.empty(); }, 0.5));
    EXPECT_EQ(Run("document.title"), "Second");
    view->StopLoading(); // a page that has loaded must go on, and may reload itself
    Run("location.reload()");
    EXPECT_EQ(WaitForLoad(), "");
}

TEST_F(WebViewTest, NothingIsLeftWhenAPartDies)
{
    // Kills a different part in each round. The others must end by themselves, and the next
    // round's load must start everything anew.
    for (const char* part : {"rvx-web", "Xvfb", BrowserItself}) {
        SCOPED_TRACE(part);
        view->LoadHtml("<p>");
        ASSERT_EQ(WaitForLoad(), "");
        ASSERT_FALSE(Helpers(part).empty());
        ::kill(Helpers(part).front(), SIGKILL);
        EXPECT_EQ(WaitForLoad(), "the browser has ended");
        // Waits for the last process to go, so that the next round can't pick one that is just
        // ending.
        EXPECT_TRUE(Wait([this] { return Helpers().empty(); }));
    }
}

TEST_F(WebViewTest, Moves)
{
    // The red value grows by one with each drawn frame and starts again after 255, so two pictures
    // in a row differ in color.
    view->LoadHtml(R"(<body style="margin:0"><canvas width=540 height=960></canvas><script>
        const pen = document.querySelector('canvas').getContext('2d'); let frame = 0;
        (function draw() { pen.fillStyle = `rgb(${++frame % 256}, 0, 0)`; pen.fillRect(0, 0, 540, 960); requestAnimationFrame(draw); })();
        </script>)");
    ASSERT_EQ(WaitForLoad(), "");
    int pictures = 0; // about 60 a second if the machine is idle
    Pixel last;
    EXPECT_TRUE(Wait([&] {
        pictures += std::exchange(last, ColorAt(5, 5)) != last;
        return pictures > 15;
    }));
}

TEST_F(WebViewTest, WithoutTheBrowserEachLoadFails)
{
    Destroy(Ref<Object>(&view->GetObject()));
    // The path is shared by all views of the program, so it is put back at the end. The checks in
    // between use EXPECT, because a failed ASSERT would leave the test before that.
    const std::string browser = std::exchange(WebProgram::browser, "/nowhere");
    view = CreateObject("Page")->Add<WebView>();
    WebView::loadFinished.Add(view, [this](Ref<WebView>, const std::string& error) { finished.push_back(error); });
    EXPECT_EQ(WebView::MissingPackages(), "chromium-shell");
    view->LoadUrl("about:blank");
    // Callers may still be setting up when they start a load, so even a failure known at once is
    // reported in a later frame.
    EXPECT_TRUE(finished.empty()) << "the event must not be raised inside the call";
    EXPECT_EQ(WaitForLoad(), "web pages need the packages chromium-shell");
    EXPECT_EQ(Run("1"), "error: web pages need the packages chromium-shell");
    WebProgram::browser = browser;
}
