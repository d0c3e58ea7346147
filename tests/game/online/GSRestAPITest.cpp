/*
 * Checks where a request ends up: at the hosted service over HTTPS, or at a plain file host. The
 * local handler echoes the content type and the body, so the text of the answer tells which of the
 * two was used. `ask` sets the backup switch before each request and waits for either callback.
 */
#include "game/online/GSRestAPI.h"

#include "tests/engine/scene/Parts.h"
#include "tests/game/online/Online.h"

#include <httplib.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

const bool added = TestServer::Add({
    {"POST", "/callback/key1/AB/secret1",
     [](TestServer&, const httplib::Request& asked, httplib::Response& answer) {
         answer.status = 500; // an error status is an answer too
         answer.set_content(asked.get_header_value("Content-Type") + " " + asked.body, "text/plain");
     }},
});

TEST_F(WorldTest, TheHostedServiceAnswersOrItsFileHost)
{
    Online online;
    TestCertificate certificate;
    ASSERT_TRUE(WriteFile(online.folder / "trusted.pem", certificate.Pem()));
    ASSERT_TRUE(WriteFile(online.folder / "ads_master.json", "file"));
    TrustCertificates(online.folder / "trusted.pem");
    TestServer secure({.port = 0, .folder = "", .certificate = &certificate});

    const Ref<GSRestAPI> api = CreateObject("Service")->Add<GSRestAPI>();
    const Ref<Object> second = CreateObject("Second");
    second->Add<GSRestAPI>();
    // The second component gives way to the first, but its object only disappears once a frame has
    // run. The reference then tests as false.
    Frames();
    EXPECT_FALSE(second);
    ASSERT_EQ(GSRestAPI::Instance, api);
    // The domain is given without a scheme, so only the port is taken from the server's address,
    // as the text after the last colon.
    api->service = {.domain = "localhost:" + secure.Address().substr(secure.Address().rfind(':') + 1),
                    .api_key = "key1",
                    .credential = "AB",
                    .credential_secret = "secret1",
                    .backupServerUrl = online.server.Address() + "/files"};

    LogLines log;
    const auto ask = [&](bool isUseBackupServer, const char* backupObject) {
        std::string told;
        api->service.isUseBackupServer = isUseBackupServer;
        api->GetRequest("{}", [&](std::string text) { told = text; }, [&] { told = "no connection"; }, backupObject);
        online.WaitUntil([&] { return !told.empty(); });
        return told;
    };
    const std::string service = "application/json;charset=utf-8 {}";
    EXPECT_EQ(ask(false, "ads_master.json"), service);
    // The switch alone isn't enough: without an object name there is no file to fetch, so the
    // service is asked after all.
    EXPECT_EQ(ask(true, ""), service);
    EXPECT_EQ(ask(true, "ads_master.json"), "file");
    TrustCertificates("");
    EXPECT_EQ(ask(false, ""), "no connection");
    // The key and the secret are part of the request's path, so a log line that quotes the address
    // would reveal them. The failure must be logged without them.
    const std::string lines = log.Take();
    EXPECT_THAT(lines, testing::HasSubstr("Error While Sending: "));
    EXPECT_THAT(lines, testing::Not(testing::HasSubstr("key1")));
    EXPECT_THAT(lines, testing::Not(testing::HasSubstr("secret1")));
}

} // namespace
