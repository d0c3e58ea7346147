// Serves banners for our own songs in every place. Stores the reports of who has seen and pressed them in
// `banners.json` of the server's folder. Also answers the requests for a clock and for counters that the second kind of
// banners makes.
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Unicode.h"
#include "tests/server/TestServer.h"

#include <httplib.h>
#include <mutex>

namespace test {

namespace {

using engine::Json;
using httplib::Request;
using httplib::Response;

constexpr const char* Key = "5b7d20ce-94f1-4a3e-8c06-e1f2a7d3b985";

/// If the address of a banner contains the id of the game, the banner opens a screen of the game.
constexpr const char* Banners = R"({"banners": [
    {"id": "harbour-songs", "adsId": "home-banner", "text": "Lanterns on the water\nSongs from the harbour",
     "url": "{server}/songs?id=rvx.game", "bgUrl": "{server}/art/harbour.png", "imageUrl": "{server}/art/icons/tamsin-winning.png",
     "screenId": "week2", "screenType": 1},
    {"id": "storm-kite", "adsId": "home-banner", "text": "Storm Kite\nThe wind sings back",
     "url": "{server}/songs?id=rvx.game", "bgUrl": "{server}/art/hill.png", "imageUrl": "{server}/art/icons/gale-calm.png",
     "screenId": "week3", "screenType": 1},
    {"id": "long-night", "adsId": "home-fullscreen", "text": "The Long Night\nis coming",
     "url": "{server}/songs?id=rvx.game", "bgUrl": "{server}/art/night.png", "imageUrl": "{server}/art/portraits/gale-win.png",
     "screenId": "week3", "screenType": 1},
    {"id": "roof-songs", "adsId": "support", "text": "Odette listens\nSing for her on the roofs",
     "url": "{server}/songs?id=rvx.game", "bgUrl": "", "imageUrl": "{server}/art/icons/odette-winning.png",
     "screenId": "week1", "screenType": 1},
    {"id": "update", "adsId": "force-update", "text": "There is a new version.\nTake your progress along with this code:",
     "url": "{server}/songs", "imageUrl": "{server}/art/ui/app-icon.png",
     "gamePackageIds": ["rvx.game.next"], "gameVersion": "6.0"}]})";

/// The second kind of banners: one list for all places. An entry for a week that the game doesn't have adds a page
/// behind the last week.
constexpr const char* OtherBanners = R"({"list": [
    {"gameId": "rvx.game.Android", "adsId": "home-fullscreen", "text": "The Long Night is coming",
     "url": "{server}/songs", "imageUrl": "{server}/art/portraits/gale-win.png", "bgUrl": "{server}/art/night.png"},
    {"gameId": "Android", "adsId": "result", "week": "Juno & Pip", "text": "Bram has more soup, and more songs",
     "url": "{server}/songs", "imageUrl": "{server}/art/icons/bram-winning.png", "bgUrl": "{server}/art/harbour.png"},
    {"gameId": "Android", "adsId": "week", "week": "Wick Wants an Encore", "text": "The story once more. Louder!",
     "url": "{server}/songs", "imageUrl": "{server}/art/portraits/juno-win.png", "bgUrl": "{server}/art/night.png"}]})";

void AnswerJson(TestServer& server, Response& answer, const char* text)
{
    answer.set_content(engine::Replace(text, "{server}", server.Address()), "application/json");
}

bool IsAllowed(const Request& asked, Response& answer)
{
    if (asked.get_header_value("cloudToken") == Key)
        return true;
    answer.status = 403;
    return false;
}

void GiveBanners(TestServer& server, const Request& asked, Response& answer)
{
    if (IsAllowed(asked, answer))
        AnswerJson(server, answer, Banners);
}

/// Adds the report to the end of `banners.json`.
void TakeReport(TestServer& server, const Request& asked, Response& answer)
{
    static std::mutex lock;
    const auto body = Json::Parse(asked.body);
    if (!IsAllowed(asked, answer) || !body)
        return;
    std::lock_guard guard(lock);
    const std::string file = server.Folder() + "/banners.json";
    const auto text = engine::ReadTextFile(file);
    auto reports = Json::Parse(text ? *text : "[]");
    Json report = Json::Object();
    report.Set(asked.matches[1].str(), *body);
    if (reports)
        reports->Add(report);
    const bool isKept = reports && engine::WriteFile(file, reports->Write(4));
    AnswerJson(server, answer, isKept ? R"({"success": true})" : R"({"success": false})");
}

const bool added = TestServer::Add(
    {
        {"GET", "/adsBanners", GiveBanners},
        {"POST", "/adsBanners/(click|view|events)", TakeReport},
        {"GET", "/ads_master.json",
         [](TestServer& server, const Request&, Response& answer) { AnswerJson(server, answer, OtherBanners); }},
        {"GET", "/api/Time/current/zone",
         [](TestServer& server, const Request&, Response& answer) {
             AnswerJson(server, answer, R"({"year": 2024, "month": 5, "day": 7})");
         }},
        {"GET", "/hit/lumora/.+",
         [](TestServer& server, const Request&, Response& answer) { AnswerJson(server, answer, R"({"value": 1})"); }},
        {"GET", "/songs",
         [](TestServer&, const Request&, Response& answer) {
             answer.set_content("<!DOCTYPE html><title>RVX</title><h1>These songs are in the game</h1>", "text/html");
         }},
    },
    {
        {"BANNERURL", "{server}/adsBanners"},
        {"BANNERKEY", Key},
        {"CLOCKURL", "{server}"},
        {"COUNTERURL", "{server}"},
        {"ISGBANNERFU", "1"},
        {"banner", OtherBanners},
    });

} // namespace

} // namespace test
