// Sends requests to a test server on this machine, which answers well, badly or not at all.
#include "engine/net/Http.h"

#include "engine/audio/AudioClip.h"
#include "engine/graphics/Texture.h"
#include "engine/net/Decoders.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"
#include "tests/server/TestServer.h"

#include <httplib.h>
#include <stdexcept>
#include <thread>

using namespace engine;
using namespace test;
using Mode = TestServer::Mode;

namespace {

/// Answers with the request itself: its method and target, the headers that matter to tests, and its body or the parts
/// of its form.
void Echo(TestServer&, const httplib::Request& asked, httplib::Response& answer)
{
    std::string text = asked.method + " " + asked.target + "\n";
    // The httplib headers are a multimap sorted by name without regard to case, so the echo lists
    // X-A before X-B in whatever order they were sent. A value is cut at "boundary" because the
    // boundary of a form changes between requests; without that word, find returns npos and the
    // whole value stays. An Expect header that a client adds by itself for a large body would show
    // up here and fail the exact comparison.
    for (const auto& [name, value] : asked.headers)
        if (name.starts_with("X-") || name == "Content-Type" || name == "Expect")
            text += name + ": " + value.substr(0, value.find("boundary")) + "\n";
    // The parts are also sorted by name, so "avatar" comes before "id" although the test sends
    // "id" first.
    for (const auto& [name, part] : asked.files)
        text += name + "|" + part.filename + "|" + part.content_type + "|" + part.content + "\n";
    answer.set_content(text + asked.body, "text/plain");
}

// The initializer registers the routes before main starts the tests. Nothing reads the variable
// itself.
const bool added = TestServer::Add({
    {"GET", "/test/echo", Echo},
    {"POST", "/test/echo", Echo},
    {"PUT", "/test/echo", Echo},
    {"GET", "/test/away",
     [](TestServer&, const httplib::Request& asked, httplib::Response& answer) {
         // The query decides where the client is sent next, so a test can point it at the same
         // server, at another one or at another protocol.
         answer.set_redirect(asked.get_param_value("to"));
     }},
});

class Http : public WorldTest {
protected:
    // Trust is set through a free function and would outlast the test that set it. The destructor
    // also runs when an ASSERT leaves a test early.
    ~Http() override { TrustCertificates(""); }

    /// Runs frames until the answer has arrived.
    static HttpResult Wait(const HttpCallRef& call)
    {
        // Each round sleeps at least a millisecond, so a call that never ends gives up after 20
        // seconds or more instead of hanging the run. The frames are necessary, because a call
        // does not become done without them.
        for (int i = 0; i < 20'000 && !call->IsDone(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Frames();
        }
        return call->Result();
    }

    std::string Url(std::string_view path = "/test/echo") const { return server.Address() + std::string(path); }
    static HttpCallRef Get(std::string url) { return SendHttp({.url = std::move(url)}); }

    // Each test has a server of its own, so Requests() counts from zero and only what that test
    // caused.
    TestServer server;
    TestFolder folder;
};

} // namespace

TEST_F(Http, SendsWhatWasAskedFor)
{
    const std::vector<HttpHeader> headers{{"X-B", "2"}, {"X-A", "1"}};
    // The first address shows what happens to special characters: the space becomes %20, the
    // existing %C3%A9 is not escaped a second time, and the part from # on is not sent. Cases with
    // a body but no Content-Type expect none in the echo, so the client must not add one by
    // itself. The body of 2 << 20 bytes is 2 MiB long.
    struct {
        HttpRequest request;
        std::string echo;
    } cases[] = {
        {{.url = Url("/test/echo?a b=%C3%A9#part"), .headers = headers},
         "GET /test/echo?a%20b=%C3%A9\nX-A: 1\nX-B: 2\n"},
        {{.url = Url(), .body = "with a body"}, "GET /test/echo\nwith a body"},
        {{.url = Url(), .method = "POST", .headers = {{"Content-Type", "application/json"}}, .body = "{\"é\": 1}"},
         "POST /test/echo\nContent-Type: application/json\n{\"é\": 1}"},
        {{.url = Url(), .method = "PUT", .body = std::string(2 << 20, 'x')},
         "PUT /test/echo\n" + std::string(2 << 20, 'x')},
        {{.url = Url(), .method = "POST"}, "POST /test/echo\n"},
        {{.url = Url(), .method = "POST", .form = {{"id", "7", "", ""}, {"avatar", "JPEG", "me.jpg", "image/jpeg"}}},
         "POST /test/echo\nContent-Type: multipart/form-data; \navatar|me.jpg|image/jpeg|JPEG\nid|||7\n"},
    };
    for (auto& [request, echo] : cases) {
        HttpCallRef call = SendHttp(request);
        EXPECT_EQ(Wait(call), HttpResult::Success) << call->Problem();
        // Compares inside EXPECT_TRUE, because EXPECT_EQ would print both texts on failure, and
        // one of them is 2 MiB long.
        EXPECT_TRUE(call->Text() == echo) << call->Text().substr(0, 300);
        EXPECT_EQ(call->Progress(), 1);
    }
}

TEST_F(Http, TellsApartHowItEnded)
{
    // The status and the text say how far an answer came, the result whether it can be used. Half
    // and TooMuch keep status 200 and the text received so far, yet count as NoConnection. Stalled
    // has status 0, because no status line arrived before the call gave up. An error status still
    // delivers its body.
    struct {
        Mode mode;
        HttpResult result;
        int status;
        std::string begin;
    } cases[] = {
        {Mode::Well, HttpResult::Success, 200, "GET"},
        {Mode::Error, HttpResult::ErrorStatus, 500, "{\"message\""},
        {Mode::Html, HttpResult::Success, 200, "<!DOCTYPE"},
        {Mode::Half, HttpResult::NoConnection, 200, "GET"},
        {Mode::Nothing, HttpResult::Success, 200, ""},
        {Mode::TooMuch, HttpResult::NoConnection, 200, "xxx"},
        {Mode::Stalled, HttpResult::NoConnection, 0, ""},
    };
    for (const auto& [mode, result, status, begin] : cases) {
        server.SetMode(mode);
        // The limit of 1 << 20 bytes, 1 MiB, is what ends TooMuch, and the single second without
        // data is what ends Stalled long before Wait gives up.
        HttpCallRef call = SendHttp({.url = Url(), .mostBytes = 1 << 20, .stallSeconds = 1});
        EXPECT_EQ(Wait(call), result) << int(mode) << call->Problem();
        EXPECT_EQ(call->Status(), status);
        EXPECT_TRUE(call->Text().starts_with(begin)) << call->Text().substr(0, 300);
        EXPECT_EQ(call->Problem().empty(), result == HttpResult::Success);
    }
    std::string gone;
    {
        // The inner scope destroys this server at once, which leaves an address on this machine
        // where nobody listens.
        TestServer other;
        gone = other.Address();
    }
    HttpCallRef dead = Get(gone);
    EXPECT_EQ(Wait(dead), HttpResult::NoConnection);
    EXPECT_EQ(dead->Problem().find("127.0.0.1"), std::string::npos)
        << "problems may be logged, so they must not contain the address";
}

TEST_F(Http, RefusesAtOnceWhatIsNotSafe)
{
    const HttpRequest cases[] = {
        {.url = "http://example.com/"},
        {.url = "http://127.0.0.1.example.com/"},
        {.url = "http://127.0.0.1@example.com/"},
        {.url = "ftp://127.0.0.1/"},
        {.url = "no address"},
        {.url = Url(), .headers = {{"X-Name", "Pip\r\nX-Admin: yes"}}},
        {.url = Url(), .headers = {{"X-Name:", "Pip"}}},
        {.url = Url(), .method = "GET / HTTP/1.1\r\nX:"},
    };
    // Reads the result without running a frame, so the refusal must be made inside SendHttp.
    for (const HttpRequest& request : cases)
        EXPECT_EQ(SendHttp(request)->Result(), HttpResult::Refused) << request.url;
    EXPECT_EQ(server.Requests(), 0);
}

TEST_F(Http, OnlyAWholeGoodAnswerReplacesAFile)
{
    const std::string file = folder / "songs/list.txt";
    ASSERT_TRUE(WriteFile(file, "old"));
    for (Mode mode : {Mode::Error, Mode::Half, Mode::TooMuch}) {
        server.SetMode(mode);
        EXPECT_NE(Wait(SendHttp({.url = Url(), .file = file, .mostBytes = 1 << 20})), HttpResult::Success);
        EXPECT_EQ(*ReadFile(file), "old");
    }
    server.SetMode(Mode::Well);
    // A check can reject a file by returning an Error or by throwing. Both must end as Unusable,
    // and the exception must not leave the call.
    const HttpFileCheck refuses = [](const std::string&) -> Outcome { return Error{"no song"}; };
    const HttpFileCheck throws = [](const std::string&) -> Outcome { throw std::length_error("too long"); };
    // The file address names the target itself, so source and destination are the same path, and a
    // rejected check must still leave it as it was.
    for (const HttpFileCheck& check : {refuses, throws})
        for (const std::string& url : {Url(), "file://" + file}) {
            EXPECT_EQ(Wait(SendHttp({.url = url, .file = file, .checkFile = check})), HttpResult::Unusable);
            EXPECT_EQ(*ReadFile(file), "old");
        }
    HttpCallRef good = SendHttp({.url = Url(), .file = file});
    EXPECT_EQ(Wait(good), HttpResult::Success);
    EXPECT_EQ(*ReadFile(file), "GET /test/echo\n");
    // An answer that goes to a file is not kept in memory as well.
    EXPECT_EQ(good->Bytes(), "");
    // One entry means that neither the failed calls nor the good one left a partial file beside
    // the list.
    EXPECT_EQ(ListFiles(folder / "songs").size(), 1u);
    // The list is a plain file, so no path can exist below it. Failing to store an answer has the
    // same result as failing to receive it.
    EXPECT_EQ(Wait(SendHttp({.url = Url(), .file = file + "/below"})), HttpResult::NoConnection)
        << "the answer can't be stored";
}

TEST_F(Http, DecodesOffTheFrame)
{
    const std::vector<std::byte> png = Bitmap(3, 2).EncodePng();
    // The size is passed along with the pointer because PNG data contains zero bytes, at which a
    // plain C string would end.
    ASSERT_TRUE(WriteFile(folder / "a.png", {reinterpret_cast<const char*>(png.data()), png.size()}));
    // Port 0 lets the system choose a free port, so this server can run beside the fixture's own.
    TestServer files({.port = 0, .folder = folder.path, .certificate = nullptr});
    for (const std::string& url : {files.Address() + "/files/a.png", "file://" + (folder / "a.png")}) {
        HttpCallRef call = SendHttp({.url = url, .decode = AsTexture});
        EXPECT_EQ(Wait(call), HttpResult::Success) << call->Problem();
        EXPECT_EQ(call->Get<Texture>()->Width(), 3);
    }
    // The echo is plain text, neither picture nor sound. Decoding fails, but the received bytes
    // stay readable.
    for (const HttpDecoder& decode : {AsTexture, AsClip}) {
        HttpCallRef page = SendHttp({.url = Url(), .decode = decode});
        EXPECT_EQ(Wait(page), HttpResult::Unusable);
        EXPECT_FALSE(page->Get<Texture>());
        EXPECT_NE(page->Bytes(), "");
    }
    EXPECT_EQ(Wait(Get("file://" + (folder / "missing"))), HttpResult::NoConnection);
}

TEST_F(Http, TrustsOnlyValidCertificates)
{
    TestCertificate good, foreign, expired(TestCertificate::Validity::Expired);
    // The expired certificate is in the trusted file too, so its date alone makes it fail. The
    // foreign one fails because it is missing from the file.
    ASSERT_TRUE(WriteFile(folder / "trusted.pem", good.Pem() + expired.Pem()));
    TrustCertificates(folder / "trusted.pem");
    struct {
        TestCertificate* certificate;
        HttpResult result;
    } cases[] = {
        {&good, HttpResult::Success}, {&foreign, HttpResult::NoConnection}, {&expired, HttpResult::NoConnection}};
    for (auto& [certificate, result] : cases) {
        TestServer secure({.port = 0, .folder = "", .certificate = certificate});
        HttpCallRef call = Get(secure.Address() + "/test/echo");
        EXPECT_EQ(Wait(call), result) << call->Problem();
        // The comparison becomes 1 or 0: a server with a rejected certificate must not even see
        // the request.
        EXPECT_EQ(secure.Requests(), result == HttpResult::Success);
    }

    TestServer secure({.port = 0, .folder = "", .certificate = &good});
    EXPECT_EQ(Wait(Get(Url("/test/away?to=" + secure.Address() + "/test/echo"))), HttpResult::Success);
    // The redirect above has already reached the plain server once, so the count is taken again
    // before trying the opposite direction.
    int before = server.Requests();
    EXPECT_EQ(Wait(Get(secure.Address() + "/test/away?to=" + Url())), HttpResult::NoConnection);
    EXPECT_EQ(server.Requests(), before) << "HTTPS must not redirect to plain HTTP";
}

TEST_F(Http, ATokenStaysWithItsServer)
{
    TestServer other;
    const HttpHeader token{"X-Token", "secret"}, type{"Content-Type", "text/plain"};
    // An empty echo marks the call that must fail. X-Token may follow a redirect within its own
    // server. Towards another server Content-Type may go along, while X-Token ends the call.
    struct {
        std::string to;
        HttpHeader header;
        std::string echo;
    } cases[] = {
        {Url(), token, "GET /test/echo\nX-Token: secret\n"},
        {other.Address() + "/test/echo", type, "GET /test/echo\nContent-Type: text/plain\n"},
        {other.Address() + "/test/echo", token, ""},
    };
    for (const auto& [to, header, echo] : cases) {
        const HttpCallRef call = SendHttp({.url = Url("/test/away?to=" + to), .headers = {header}});
        EXPECT_EQ(Wait(call), echo.empty() ? HttpResult::NoConnection : HttpResult::Success) << to;
        EXPECT_EQ(call->Text(), echo);
    }
    // The one request is the Content-Type case; the call with the token stopped before it
    // contacted the second server.
    EXPECT_EQ(other.Requests(), 1);
}

TEST_F(Http, SlowServersHoldUpNothing)
{
    server.SetMode(Mode::Stalled);
    std::vector<HttpCallRef> calls;
    for (int i = 0; i < 12; ++i)
        calls.push_back(Get(Url()));
    // Four of the twelve requests are enough to go on, so the test does not depend on all of them
    // being connected at the same time.
    while (server.Requests() < 4)
        std::this_thread::yield();

    World::Get().SetStepped(true); // frames now wait for all work of the worker threads
    // The stalled calls must not occupy the worker threads: this job has to finish within the
    // single stepped frame below. The path is captured by value because the job runs on another
    // thread.
    auto saving = RunInBackground([file = folder / "save"] { return WriteFile(file, "progress"); });
    Frames();
    World::Get().SetStepped(false);
    EXPECT_TRUE(saving.Done() && saving.Get());
    for (const HttpCallRef& call : calls)
        EXPECT_FALSE(call->IsDone());

    // This extra reference keeps one call alive when the list is cleared. Its result changes
    // inside Cancel, without a frame.
    HttpCallRef cancelled = calls.back();
    cancelled->Cancel();
    EXPECT_EQ(cancelled->Result(), HttpResult::Cancelled);
    calls.clear(); // destroying the calls frees their connections

    // A new call must get through after the stalled ones are gone, and the frames it runs must not
    // overwrite the result of the cancelled call.
    server.SetMode(Mode::Well);
    EXPECT_EQ(Wait(Get(Url())), HttpResult::Success);
    EXPECT_EQ(cancelled->Result(), HttpResult::Cancelled);
    EXPECT_EQ(cancelled->Bytes(), "");
    server.SetMode(Mode::Stalled);
    static HttpCallRef left = Get(Url()); // is destroyed later than the thread that handles it
}

TEST_F(Http, AnswersAppearAtTheStartOfAFrame)
{
    HttpCallRef call = Get(Url());
    while (server.Requests() == 0)
        std::this_thread::yield();
    // The request has reached the server, and the pause gives the answer time to come back. As no
    // frame has run since, the call must still look unfinished.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_FALSE(call->IsDone());
    EXPECT_EQ(Wait(call), HttpResult::Success);
}
