/*
 * Runs the helper against a local HTTPS server that plays the hosted service and picks its answer
 * from the fields of the request body. The order of the setup matters: the certificate must be
 * trusted first, then a first call makes the helper create its service, and only then can that
 * service be pointed at the local server. Later calls go through this shared instance, and each
 * stores its answer in `told`, which `wait` hands over.
 */
#include "game/online/GSHelper.h"

#include "game/data/GameRecords.h"
#include "game/online/GSRestAPI.h"
#include "tests/game/online/Online.h"

#include <httplib.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

/// Answers like the hosted service. The request names the function that it calls.
void AnswerFunction(TestServer&, const httplib::Request& asked, httplib::Response& answer)
{
    const Json request = *Json::Parse(asked.body);
    const std::string song = request["song_id"].AsText();
    // Banner requests are sorted out first, and a page other than "home" gets an object without a
    // list. The error for an unknown song comes without an error status, so the helper must
    // recognise it by its text. The 7 among the songs isn't a record and must be skipped.
    answer.set_content(request["get_banner_ads"] && request["adsId"].AsText() == "home"
                           ? R"({"list":[{"adsId":"home","gameId":")" + request["gameId"].AsText() + "\"}]}"
                       : request["get_banner_ads"]    ? "{}"
                       : song == "unknown"            ? "Error: No have function here"
                       : request["get_all_song_data"] ? R"({"new_version":3,"list_songs":[{"song_id":"a","bpm":99},7]})"
                                                      : "{\"song\":1}",
                       "application/json");
}
// Initialised before any test runs, so the route exists when the servers are created.
const bool added = TestServer::Add({{"POST", "/callback/key2/AB/secret2", AnswerFunction}});

TEST_F(WorldTest, BannersAndSongsComeFromTheHostedService)
{
    Online online;
    TestCertificate certificate;
    ASSERT_TRUE(WriteFile(online.folder / "trusted.pem", certificate.Pem()));
    TrustCertificates(online.folder / "trusted.pem");
    TestServer secure({.port = 0, .folder = "", .certificate = &certificate});
    std::string told;
    const auto wait = [&] {
        // Empties `told` while returning it, so that the next wait can't take an old answer for a
        // new one.
        Online::WaitUntil([&] { return !told.empty(); });
        return std::exchange(told, "");
    };
    const auto done = [&](bool isDone) { told = isDone ? "yes" : "no"; };
    GSHelper& helper = GSHelper::Instance();
    helper.RQGetSongData("a", done);
    EXPECT_EQ(wait(), "no") << "the first call only creates the service";
    GSRestAPI::Instance->service = {.domain = "localhost:" + secure.Address().substr(secure.Address().rfind(':') + 1),
                                    .api_key = "key2",
                                    .credential = "AB",
                                    .credential_secret = "secret2"};

    const auto banners = [&](std::optional<BannerDataList> list) { told = list ? list->list[0].gameId : "none"; };
    helper.RQGetAdsData("rvx.game.Android", "home", banners);
    EXPECT_EQ(wait(), "rvx.game.Android");
    helper.RQGetAdsData("rvx.game.Android", "other", banners);
    EXPECT_EQ(wait(), "none");

    // The song's name becomes a file name in the persistent folder. The server would answer
    // "../storm" with a song, so the helper itself has to refuse it.
    for (const auto& [song, answer] : {std::pair("storm", "yes"), {"unknown", "no"}, {"../storm", "no"}}) {
        helper.RQGetSongData(song, done);
        EXPECT_EQ(wait(), answer) << song;
    }
    EXPECT_EQ(*ReadFile(GetFolders().persistent + "/storm.json"), "{\"song\":1}");
    helper.RQGetAllSongData(2, 0, done);
    EXPECT_EQ(wait(), "yes");
    EXPECT_EQ(StoredSettings().GetText("song_info_a"), R"({"song_id":"a","bpm":99})");

    // The same request succeeded just before. Without the trusted certificate the secure
    // connection can't be made, and this must be reported as a failure.
    TrustCertificates("");
    helper.RQGetAllSongData(2, 0, done);
    EXPECT_EQ(wait(), "no");
}

} // namespace
