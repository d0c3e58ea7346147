/*
 * Sends requests to a local test server and checks what reaches the caller. The first test steps
 * the HTTP routines by hand and compares their items as text; the later ones go through the
 * services, whose answers arrive in callbacks while frames run. The server's mode is shared by the
 * requests of a test, so it may change only once the requests under way have been answered.
 */
#include "game/online/RequestService.h"

#include "engine/app/Device.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/online/UserApiService.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/online/Online.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class RequestService : public WorldTest {
protected:
    // The member "online" is built before this body runs, so the server is there before the
    // service is added.
    RequestService() { CreateObject("Services")->Add<UserApiService>(); }

    /// Runs the request to its end and describes its items as text.
    std::string StepAll(Routine request)
    {
        std::string told;
        while (request.Step()) {
            const Item item = request.Current();
            // How many progress items arrive depends on timing, so a run of them is written once:
            // one or fifty in a row both give "progress ".
            if (item.As<ProgressValue>())
                told += told.ends_with("progress ") ? "" : "progress ";
            else if (const auto* response = item.As<AppHttpClient::Response>())
                told += std::to_string(response->status) + " " + response->Text();
            else if (const auto* error = item.As<AppHttpClient::Failure>())
                told += error->message;
            Frames();
            // The server needs real time to answer, which stepping frames alone would not give it.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return told;
    }

    Online online;
};

TEST_F(RequestService, HandsOverOneOutcome)
{
    const std::string echo = online.server.Address() + "/test/echo";
    const ExtendedRequest record;
    EXPECT_EQ(StepAll(AppHttpClient::Get(echo)), "progress 200 GET /test/echo\n");
    // The space becomes %20 and the é its two UTF-8 bytes, %C3%A9.
    EXPECT_EQ(StepAll(AppHttpClient::Get(echo, {{"X-Token", "t"}}, {{{"a", "x y"}, {"b", "é"}}})),
              "progress 200 GET /test/echo?a=x%20y&b=%C3%A9\nX-Token: t\n");
    // This is refused before any progress. The message names only the last part of the path,
    // without the query: "/list?id=7" gives "list".
    EXPECT_EQ(StepAll(AppHttpClient::Get("http://example.com/list?id=7")),
              "Insecure connection not allowed. Use HTTPS url: list");
    // The JSON type must replace the caller's content type, although its name is written in lower
    // case.
    EXPECT_EQ(StepAll(AppHttpClient::Post(echo, record, {{"content-type", "text/plain"}})),
              "200 POST /test/echo\nContent-Type: application/json\n" + ToJson(record, 4));
    EXPECT_EQ(StepAll(AppHttpClient::Put(echo, record)), "200 PUT /test/echo\n" + ToJson(record, 4));

    // For the same status 500, Get ends in a failure with its own text, while Post hands over the
    // response for the caller to judge.
    online.server.SetMode(TestServer::Mode::Error);
    EXPECT_EQ(StepAll(AppHttpClient::Get(echo)), "progress Protocol error, checking url again!!!");
    EXPECT_EQ(StepAll(AppHttpClient::Post(echo, record)), "500 {\"message\": \"out of order\"}");
    online.server.SetMode(TestServer::Mode::Half);
    EXPECT_EQ(StepAll(AppHttpClient::Get(echo)), "progress Connection error!!!");
    EXPECT_EQ(StepAll(AppHttpClient::Post(echo, record)), "Connection error!!!");
    // The failure text of Put has no exclamation marks, unlike that of Get and Post.
    EXPECT_EQ(StepAll(AppHttpClient::Put(echo, record)), "Connection error");
}

TEST_F(RequestService, SupportersAreRemembered)
{
    IUserApiService& service = *IUserApiService::current;
    std::string told;
    const auto fail = [&] { told += "failed "; };
    const auto tellGeneral = [&](const GeneralResponse& answer) { told += answer.success ? "yes " : "no "; };
    // Sends one request and returns what its callback wrote. The text is returned as a copy, so
    // clearing it for the next request doesn't change earlier results. The steps below build on
    // each other on the server, so their order matters.
    const auto ask = [&](auto send) {
        told.clear();
        send();
        EXPECT_EQ(told, "") << "callbacks must not run inside the call";
        online.WaitUntil([&] { return !told.empty(); });
        return told;
    };
    const auto askWhoAmI = [&] {
        service.GetUserInformation(
            [&](const GetUserInformationResponse& answer) { told += answer.email + (answer.subscribed ? " +" : " -"); },
            fail);
    };
    FollowUsRequest follow;
    follow.email = "ann@wick.town";
    SendFeedbackRequest feedback;
    feedback.feedback.SetContent(std::string(1001, 'x'));

    // Nobody is known yet: the email is empty, and only " -" remains.
    EXPECT_EQ(ask(askWhoAmI), " -");
    EXPECT_EQ(ask([&] { service.FollowUs(follow, tellGeneral, fail); }), "yes ");
    EXPECT_EQ(ask(askWhoAmI), "ann@wick.town +");
    EXPECT_EQ(ask([&] { service.Unsubscribe(tellGeneral, fail); }), "yes ");
    // Unsubscribing ends the subscription but keeps the email.
    EXPECT_EQ(ask(askWhoAmI), "ann@wick.town -");
    EXPECT_EQ(ask([&] { service.Subscribe(tellGeneral, fail); }), "yes ");
    // A refused text of 1001 characters still arrives through the success callback, with the
    // reason as its message; "failed " would show that the other callback ran.
    EXPECT_EQ(ask([&] {
                  service.SendFeedback(
                      feedback, [&](const SendFeedbackResponse& answer) { told += answer.message; }, fail);
              }),
              "Please say it in fewer words.");
}

TEST_F(RequestService, EveryFaultEndsInOneCall)
{
    std::vector<TestServer::Mode> faults(std::begin(Faults), std::end(Faults));
    faults.push_back(TestServer::Mode::Stalled);
    for (const TestServer::Mode fault : faults) {
        online.server.SetMode(fault);
        std::string told;
        // Both ways of reporting a fault write "no ": an answer without success and the failure
        // callback. Because the text is appended, a second call would show as "no no ".
        IUserApiService::current->Subscribe(
            [&](const GeneralResponse& answer) { told += answer.success ? "yes " : "no "; }, [&] { told += "no "; });
        online.WaitUntil([&] { return !told.empty(); });
        // Gives a surplus callback the time to arrive before the text is compared.
        Frames(5);
        EXPECT_EQ(told, "no ") << "TestServer::Mode " << int(fault);
    }

    // The requests so far are counted first, since the faults above have already reached this
    // server.
    const int before = online.server.Requests();
    GameConfig::IS_CALL_API_REQUEST = 0;
    IUserApiService::current->Subscribe([](const GeneralResponse&) { ADD_FAILURE(); }, [] { ADD_FAILURE(); });
    Frames(20);
    EXPECT_EQ(online.server.Requests(), before) << "nothing must be sent while requests are switched off";
}

TEST_F(RequestService, SpeaksOnlyWithWhomItTrusts)
{
    TestCertificate good, foreign, expired(TestCertificate::Validity::Expired);
    // The expired certificate is listed as trusted too, so only its date can be the reason for
    // refusing it. The foreign one is valid but not listed.
    ASSERT_TRUE(WriteFile(online.folder / "trusted.pem", good.Pem() + expired.Pem()));
    TrustCertificates(online.folder / "trusted.pem");
    const std::pair<TestCertificate*, const char*> cases[] = {{&good, "yes"}, {&foreign, "no"}, {&expired, "no"}};
    for (const auto& [certificate, expected] : cases) {
        TestServer secure({.port = 0, .folder = online.folder.path, .certificate = certificate});
        online.Connect(secure.Address());
        std::string told;
        IUserApiService::current->Subscribe([&](const GeneralResponse&) { told = "yes"; }, [&] { told = "no"; });
        online.WaitUntil([&] { return !told.empty(); });
        EXPECT_EQ(told, expected);
        // The comparison yields 1 or 0: one request with the good certificate, and none with the
        // others, as the connection must end before anything is sent.
        EXPECT_EQ(secure.Requests(), told == "yes");
    }
    TrustCertificates("");
}

TEST_F(RequestService, TheLogKeepsNoSecrets)
{
    PlayerDataPrefs::isDebugMode = true;
    std::string log;
    {
        LogLines lines;
        for (const TestServer::Mode mode : {TestServer::Mode::Well, TestServer::Mode::Error, TestServer::Mode::Half}) {
            online.server.SetMode(mode);
            int answers = 0;
            IUserApiService::current->Subscribe([&](const GeneralResponse&) { ++answers; }, [&] { ++answers; });
            IUserApiService::current->GetUserInformation([&](const GetUserInformationResponse&) { ++answers; },
                                                         [&] { ++answers; });
            // Both answers must be in before the mode changes, or a request could meet the wrong
            // fault. The callbacks also write to a counter that ends with this round.
            online.WaitUntil([&] { return answers == 2; });
        }
        log = lines.Take();
    }
    PlayerDataPrefs::isDebugMode = false;
    // Shows that requests were logged at all; an empty log would pass the checks below.
    EXPECT_THAT(log, testing::HasSubstr("subscribe"));
    for (const std::string& secret : {Device::Id(), online.server.Address(), *RemoteValues::Get().Value("SUPPORTKEY")})
        EXPECT_THAT(log, testing::Not(testing::HasSubstr(secret)));
}

/// Stores one answer for all its requests.
struct Remembering : ICachableRequest<GeneralResponse> {
    bool HasCachedResponse() const override { return kept.has_value(); }
    // Valid only after SaveResponse, since an empty optional must not be read. HasCachedResponse
    // tells whether it may be called.
    GeneralResponse GetCachedResponse() const override { return *kept; }
    void SaveResponse(const GeneralResponse& response) override { kept = response; }
    std::optional<GeneralResponse> kept;
};

// Gives the test a way to send a request that can keep its answer through RequestServiceBase. No
// failure callback is passed on.
struct RememberingService : RequestServiceBase {
    void Describe(Describer&);
    void Ask(std::shared_ptr<ICachableRequest<GeneralResponse>> request, OnSuccess<GeneralResponse> onSuccess)
    {
        const Place place = Find("SUPPORT");
        SendRequest(request, AppHttpClient::Post(place.url + "/subscribe", ExtendedRequest(), place.headers),
                    std::move(onSuccess), {});
    }
};
DESCRIBE(RememberingService) { BASES(RequestServiceBase) }

TEST_F(RequestService, RememberedAnswersComeAtOnce)
{
    const Ref<RememberingService> service = CreateObject("Remembering")->Add<RememberingService>();
    auto request = std::make_shared<Remembering>();
    service->Ask(request, {});
    // The first request has no callback, so its end is seen by the answer it has stored.
    EXPECT_TRUE(online.WaitUntil([&] { return request->kept.has_value(); }));
    // With requests switched off, the second answer can come only from the stored one. No frame
    // runs before the check, so the callback must be called inside Ask.
    GameConfig::IS_CALL_API_REQUEST = 0;
    bool isAnswered = false;
    service->Ask(request, [&](const GeneralResponse& answer) { isAnswered = answer.success; });
    EXPECT_TRUE(isAnswered);
}

} // namespace
