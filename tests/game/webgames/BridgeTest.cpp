/*
 * Drives the bridge from the page's side: scripts in a real web view call its actions, and the
 * tests compare the JSON that the page gets back. Messages from the page go to TryHandleUrl, and
 * each finished load makes the bridge announce itself to the page. `loads` counts the finished
 * loads, `ready` only the announcements that were completed, so a load that leaves `ready`
 * unchanged was of a page that got no bridge. An address must be admitted before its page is
 * loaded. Answers arrive later, so the helpers poll for them instead of reading at once.
 */
#include "engine/base/BuildFolders.h"
#include "engine/base/Hash.h"
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/input/FileDialog.h"
#include "engine/ui/Canvas.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/webgames/bridge/WebGameBridge.h"
#include "game/webgames/services/MicrophonePermission.h"
#include "tests/engine/web/BrowserTest.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <httplib.h>
#include <numbers>
#include <thread>

using namespace engine;
using namespace rvx;
using testing::HasSubstr;

namespace {

/// Opens a page in the real browser, with the bridge but without the web shell.
class BridgeTest : public test::BrowserTest {
protected:
    BridgeTest()
    {
        Ref<Object> canvas = CreateObject("Canvas");
        canvas->Add<Canvas>();
        view = CreateObject("Page", canvas)->Add<WebView>();
        // A page sends its messages by navigating to addresses of this scheme, so the view must
        // know it before a page is loaded.
        view->RegisterScheme("zovra");
        // All three callbacks write into one list, so a test can also check the order in which
        // they came. The bridge must exist before the handlers below are added, because they
        // dereference the optional.
        bridge.emplace(view, IWebGameBridge::Calls{[this] { notes.push_back("close"); },
                                                   [this](const std::string& name) { notes.push_back("go " + name); },
                                                   [this](const std::string& event) { notes.push_back(event); }});
        WebView::messageArrived.Add(view,
                                    [this](Ref<WebView>, const WebMessage& message) { bridge->TryHandleUrl(message); });
        // `loads` rises at once, but `ready` only when the announcement calls back, which may be
        // later or not at all. Tests therefore have to wait for the two separately.
        WebView::loadFinished.Add(view, [this](Ref<WebView>, const std::string&) {
            ++loads;
            bridge->AnnounceNativeReady([this] { ++ready; });
        });
    }

    void Open(const std::string& html, const std::string& address = std::string(WebView::LocalPage))
    {
        // The count is taken before the load starts, so a load that finishes quickly isn't missed.
        // A failed ASSERT leaves only this helper; the calling test goes on.
        const int before = loads;
        view->LoadHtml(html, address);
        ASSERT_TRUE(Wait([&] { return loads > before; }));
    }
    void OpenTrusted(const std::string& html)
    {
        // Admission comes before the load, because the bridge announces itself as soon as the load
        // has finished. Waiting for `loads` alone would be too early for scripts that use the
        // bridge.
        const int before = ready;
        bridge->Admit(std::string(WebView::LocalPage), nullptr);
        Open(html);
        ASSERT_TRUE(Wait([&] { return ready > before; }));
    }
    std::string Run(const std::string& script) { return BrowserTest::Run(view, script); }
    /// Waits until the script returns true.
    bool WaitFor(const std::string& script)
    {
        // Run returns the result as text, so a true condition arrives as the word "true".
        return Wait([&] { return Run(script) == "true"; });
    }
    /// Calls an action from the page. Returns the answer or the error that the page gets, as JSON.
    std::string Call(const std::string& action, const std::string& payload)
    {
        // The old answer is cleared first, or WaitFor would accept the one of the call before.
        // Success and failure go into the same variable. The payload is pasted as JavaScript, not
        // as JSON, so it may hold expressions such as 'x'.repeat(9). The final 0 gives the script
        // a plain result instead of a promise.
        Run("answer = null; __zovraBridge.call('" + action + "', " + payload +
            ").then(a => answer = a, e => answer = e); 0");
        // The result isn't checked: after a timeout the function returns "null", which then fails
        // the comparison in the test.
        WaitFor("answer !== null");
        return Run("JSON.stringify(answer)");
    }

    Ref<WebView> view;
    std::optional<WebGameBridge> bridge;
    std::vector<std::string> notes;
    // Both only grow during a test, so they are compared with an earlier value or with an expected
    // total.
    int loads = 0, ready = 0;
};

} // namespace

TEST_F(BridgeTest, CallsAreAnsweredAlsoTwoAtOnceAndLargeOnes)
{
    // The page adds its listener while it loads, so that it is there before the announcement,
    // which follows the load.
    OpenTrusted(
        "<script>var answer, heard = []; addEventListener('zovra-bridge-message', e => heard.push(e.detail))</script>");
    // Joins the name of the first event with the number of actions it lists: "nativeReady" and 24.
    EXPECT_EQ(Run("heard[0].event + heard[0].payload.supportedActions.length"), "nativeReady24");
    // The second call starts before the first is answered. Each answer must reach its own promise,
    // and 'a7,b7' also demands that they come in the order of the calls.
    Run("both = []; for (const key of ['a', 'b']) __zovraBridge.call('setPlayerPref', {key, value: 7}).then(a => "
        "both.push(a.key + a.value)); 0");
    EXPECT_TRUE(WaitFor("both.join() === 'a7,b7'"));
    // None of the 500 calls waits for another. A single lost answer would leave `storm` below 500,
    // and the failure message shows how far it came.
    Run("storm = 0; for (let i = 0; i < 500; ++i) __zovraBridge.call('getPlayerPref', {key: 'a'}).then(() => ++storm); "
        "0");
    EXPECT_TRUE(WaitFor("storm === 500")) << Run("storm");
    EXPECT_EQ(Call("getPlayerPref", "{key: 'a', type: 'int'}"),
              R"({"key":"a","type":"int","hasValue":true,"value":7})");
    // Names of actions are matched with their case: showInterstitial is a known action, this
    // spelling isn't.
    EXPECT_EQ(Call("SHOWINTERSTITIAL", "{}"),
              R"({"code":"UNKNOWN_ACTION","message":"Unsupported bridge action: SHOWINTERSTITIAL"})");
    EXPECT_EQ(Call("pickFileChunk", "{sessionId: 'x'}"),
              R"({"code":"INVALID_REQUEST","message":"pickFileChunk requires payload.sessionId and payload.offset."})");
    // A value of the wrong type is refused and quoted in the message, not converted to text.
    EXPECT_EQ(Call("vibrate", "{type: [1]}"), R"({"code":"INVALID_REQUEST","message":"a text was expected, not [1]"})");

    EXPECT_EQ(Call("changeScene", "{sceneName: {}}"),
              R"({"code":"INVALID_REQUEST","message":"a text was expected, not {}"})");
    // The payload itself must be an object; an array makes the whole request invalid.
    EXPECT_EQ(Call("vibrate", "[1]"), R"({"code":"INVALID_REQUEST","message":"Bridge request JSON is invalid."})");
    for (const char* scene : {"SelfTests", "GameResult", "GameResultFood"})
        EXPECT_THAT(Call("changeScene", "{sceneName: '" + std::string(scene) + "'}"), HasSubstr("SCENE_NOT_FOUND"));

    // Sends a message without the page's call function. The data decodes to {"payload":[]}, which
    // has neither an id nor an action, so the answer carries a null requestId and "bridge" as its
    // action. The capitals in BRIDGE and DATA show that these two are matched without regard to
    // case.
    Run("heard.length = 0; location.href = 'zovra://BRIDGE?DATA=%7B%22payload%22%3A%5B%5D%7D'; 0");
    EXPECT_TRUE(WaitFor("heard.length === 1"));
    EXPECT_EQ(Run("JSON.stringify(heard[0])"),
              R"({"requestId":null,"action":"bridge","ok":false,"payload":null,)"
              R"("error":{"code":"INVALID_REQUEST","message":"Bridge request JSON is invalid."}})");

    // 4 << 20 is 4194304, and each x takes one byte, so the size must be exactly this number.
    EXPECT_THAT(Call("writeStorageFile", "{path: 'big', content: 'x'.repeat(4 << 20)}"), HasSubstr("\"size\":4194304"));
    Call("readStorageFile", "{path: 'big'}");
    // Compared inside the page, so that only "true" has to come back and not four megabytes of
    // text.
    EXPECT_EQ(Run("answer.content === 'x'.repeat(4 << 20)"), "true");
}

TEST_F(BridgeTest, AForeignPageGetsNothing)
{
    StoredSettings().SetText("PlayerNameKey", "Pip");
    OpenTrusted("<script>var answer</script>");
    // Shows that an admitted page can read this setting. Without this, the checks below could pass
    // merely because the key can't be reached at all.
    EXPECT_THAT(Call("getPlayerPref", "{key: 'PlayerNameKey'}"), HasSubstr("Pip"));
    // Navigates to the scheme directly instead of using __zovraBridge, which a foreign page
    // doesn't have. So the native side has to refuse the message itself.
    const std::string ask = R"(<script>heard = []; addEventListener('zovra-bridge-message', e => heard.push(e.detail));
        location.href = 'zovra://bridge?data=' + encodeURIComponent('{"action":"setPlayerPref","payload":{"key":"PlayerNameKey","value":"stolen"}}');
        </script>)";
    // Uses Open, not OpenTrusted: only the local page is admitted, so `ready` would not rise and
    // waiting for it would fail.
    Open(ask, "https://foreign.example/");
    EXPECT_FALSE(Wait([&] { return Run("heard.length > 0 || '__zovraBridge' in window") == "true"; }, 1));
    EXPECT_EQ(StoredSettings().GetText("PlayerNameKey"), "Pip");

    // The same script now runs in a frame inside an admitted page, and must gain nothing from its
    // surroundings. Its single quotes are escaped because srcdoc is itself enclosed in them.
    OpenTrusted("<script>heard = []</script><iframe srcdoc='" + Replace(ask, "'", "&apos;") + "'></iframe>");
    // The condition never holds, so this just gives the frame half a second to try.
    Wait([] { return false; }, 0.5);
    EXPECT_EQ(StoredSettings().GetText("PlayerNameKey"), "Pip");
}

TEST_F(BridgeTest, AServerMayLeadElsewhereButNoLink)
{
    httplib::Server server;
    const int port = server.bind_to_any_port("127.0.0.1");
    // Both addresses reach the same server, but their hosts differ, so a redirect from one to the
    // other leads to another origin.
    const std::string asked = fmt::format("http://127.0.0.1:{}", port), led = fmt::format("http://localhost:{}", port);
    server.Get("/", [&](const auto&, httplib::Response& answer) { answer.set_redirect(led + "/page"); });
    server.Get("/page", [](const auto&, httplib::Response& answer) { answer.set_content("<p>", "text/html"); });
    // listen_after_bind blocks until the server is stopped, hence the thread. The loop below waits
    // until requests can be served.
    std::jthread serving([&] { server.listen_after_bind(); });
    while (!server.is_running())
        std::this_thread::yield();

    // Only the first address is admitted, yet the page at the end of the server's redirect gets
    // the bridge. The redirect counts as one load.
    bridge->Admit(asked, nullptr);
    view->LoadUrl(asked);
    EXPECT_TRUE(Wait([&] { return ready == 1; })) << view->Url();
    EXPECT_EQ(view->Url(), led + "/page");
    bridge->Admit(led, nullptr);
    view->LoadUrl(led + "/page");
    EXPECT_TRUE(Wait([&] { return ready == 2; }));
    // Now the page itself leads away. The address was admitted earlier in this test, but the load,
    // the third one, must finish without a new announcement.
    Run("location.href = '" + asked + "/page'; 0");
    EXPECT_TRUE(Wait([&] { return loads == 3; }));
    EXPECT_FALSE(Wait([&] { return ready == 3; }, 0.5));
    // Must come before the end of the scope, where the jthread joins: without it the join would
    // wait for ever.
    server.stop();
}

TEST_F(BridgeTest, WhatAPageHasAskedEndsWithIt)
{
    OpenTrusted("<script>var answer</script>");
    // With this entry the dialog never answers, so the request for a file stays open.
    FileDialog::answers = {"nothing"};
    // The check at the end holds only if the second call is still pending when the page goes, held
    // up by the first.
    Run("__zovraBridge.call('pickFileStart'); __zovraBridge.call('setPlayerPref', {key: 'late', value: 1}); 0");
    // The list becomes empty when the dialog takes its entry, so the first request has surely
    // arrived before the page is replaced.
    Wait([] { return FileDialog::answers.empty(); });
    OpenTrusted("<script>var answer</script>"); // must not wait for the requests of the page before
    EXPECT_THAT(Call("getPlayerPref", "{key: 'late'}"), HasSubstr("\"hasValue\":false"));
}

/// Clicks all buttons of bridge-check.html, a page that has one for each action.
TEST_F(BridgeTest, EachActionCanBeTried)
{
    const std::string chosen = folder / "chosen.txt", saved = folder / "saved.txt", sound = folder / "sound.raw";
    ASSERT_TRUE(WriteFile(chosen, "four"));
    // A tone of 440 Hz in 192000 samples, about 4.4 seconds at 44100 per second, which is longer
    // than the recording made below.
    std::vector<float> tone(48000 * 4);
    for (size_t i = 0; i < tone.size(); ++i)
        tone[i] = 0.4f * std::sin(float(i) * 440 * 2 * std::numbers::pi_v<float> / 44100);
    // Raw samples without a header: SDL's disk driver, chosen by the variables below, reads them
    // in place of a microphone.
    ASSERT_TRUE(WriteFile(sound, {reinterpret_cast<const char*>(tone.data()), tone.size() * sizeof(float)}));
    ::setenv("SDL_AUDIODRIVER", "disk", 1);
    ::setenv("SDL_DISKAUDIOFILEIN", sound.c_str(), 1);
    // This is static, so what an earlier test left there would otherwise still count here.
    MicrophonePermission::said.clear();
    // Taken in this order by shareStorageFile, pickFile and pickFileStart, so it must fit the
    // order of the presses below.
    FileDialog::answers = {saved, chosen, chosen};

    const Result<std::string> page = ReadFile(ContentFolder() + "/streaming/webgames/bridge-check.html");
    ASSERT_TRUE(page);
    OpenTrusted(*page);
    EXPECT_EQ(Run("document.getElementById('ready').textContent"), "Linux offers 24 actions.");
    EXPECT_EQ(Run("document.querySelectorAll('button').length"), "24");

    // `action` is also the id of the button, and `answer` is a part of the text that must appear
    // beside it.
    struct Press {
        const char *action, *answer;
    };
    // The order matters, because later actions use what earlier ones left. The first text has 31
    // bytes in UTF-8 (ñ takes two, 音 and ♪ three each), so the next piece starts at offset 31, and
    // its 10 bytes make 41. The file is shared before it is deleted, and a picked file is started,
    // read and then closed.
    const Press presses[] = {
        {"writeStorageFile", R"("writtenSize":31)"},
        {"readStorageFile", R"("content":"Hello from the page, ñ 音 ♪")"},
        {"writeStorageFileChunk", R"("offset":31,"writtenSize":10)"},
        {"readStorageFileChunk", R"("content":"Hello","hasMore":true)"},
        {"queryStorageFile", R"("exists":true,"size":41)"},
        {"shareStorageFile", R"("size":41,"result":"done")"},
        {"deleteStorageFile", R"("deleted":true)"},
        {"setPlayerPref", R"("type":"int","value":)"},
        {"getPlayerPref", R"("hasValue":true,"value":)"},
        {"pickFile", R"({"fileName":"chosen.txt","mimeType":"text/plain","size":4,"contentBase64":"Zm91cg=="})"},
        {"pickFileStart", R"("fileName":"chosen.txt")"},
        {"pickFileChunk", R"("contentBase64":"Zm91cg==","hasMore":false)"},
        {"pickFileClose", R"("closed":true)"},
        {"startRecording", R"("audioCodec":"AAC","mimeType":"audio/mp4","fileExtension":".m4a","sampleRate":44100)"},
        {"getRecordingStatus", R"("isRecording":true)"},
        {"stopRecording", R"("audioBase64":")"},
        {"cancelRecording", R"("cancelled":true)"},
        {"vibrate", R"({"type":"HeavyImpact"})"},
        {"emitClientEvent", R"({"received":true})"},
        {"openExternalUrl", R"({"url":"https://www.debian.org/","opened":true})"},
        {"showRewardAd", R"("code":"AD_NOT_READY")"},
        {"showInterstitial", R"("code":"AD_NOT_READY")"},
        {"changeScene", R"({"sceneName":"Leaderboard"})"},
        {"closeGame", R"({"closed":true})"},
    };
    view->SetFrame({0, 0, 540, 960});
    view->Show();
    const char* share = "{path: 'bridge-check/note.txt'}";
    EXPECT_THAT(Call("shareStorageFile", share), HasSubstr("TOUCH_REQUIRED"))
        << "pages must not open dialogs by themselves";
    Tap(530, 950); // pages may only open links and save files after a touch
    for (const auto& [action, answer] : presses) {
        // The page shows each result in the node right after the button, and sets its class to
        // good or bad once the answer is there.
        const std::string output = "document.getElementById('" + std::string(action) + "').nextSibling";
        // Lets the recording run for a second, so that it is longer than the half second demanded
        // at the end.
        if (action == std::string("stopRecording"))
            Wait([] { return false; }, 1);
        Run("document.getElementById('" + std::string(action) + "').click()");
        // The popup appears some time after the click, and the action can't finish before it is
        // answered, so each round of the polling looks for it.
        Wait([&] {
            if (CommonPopup::ins()->IsShown())
                CommonPopup::ins()->OnClickButton1(); // allows the microphone
            return Run("['good', 'bad'].includes(" + output + ".className)") == "true";
        });
        EXPECT_THAT(Run(output + ".textContent"), HasSubstr(answer)) << action;
    }
    // The one tap served both the file and the link in the loop. It no longer counts here, and the
    // clicks made by script haven't replaced it.
    EXPECT_THAT(Call("openExternalUrl", "{url: 'https://www.debian.org/'}"), HasSubstr("TOUCH_REQUIRED"));
    EXPECT_THAT(Call("shareStorageFile", share), HasSubstr("TOUCH_REQUIRED"));
    // The exported file holds both pieces, 41 bytes, although the page has since deleted its own.
    EXPECT_EQ(*ReadFile(saved), "Hello from the page, ñ 音 ♪ And more.");
    EXPECT_TRUE(WaitFor("document.getElementById('player').duration > 0.5")) << "the recording must be playable";
    // One note each from emitClientEvent, changeScene and closeGame, in the order of the presses.
    EXPECT_THAT(notes, testing::ElementsAre(HasSubstr("game_ready"), "go Leaderboard", "close"));
    ::unsetenv("SDL_AUDIODRIVER");
    ::unsetenv("SDL_DISKAUDIOFILEIN");
}
