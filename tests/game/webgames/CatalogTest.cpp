/*
 * Checks where the list of web games comes from, which game a link opens, and what is remembered
 * about games and portals between runs. The catalogue tests go through Load, which runs the
 * loader's routine to its end and writes the result as a short text. Its sources are a test
 * server, a stored copy and the delivered catalogue, and each failure must fall back to something
 * usable. The remaining tests write and read stored settings, using new objects to show that a
 * state doesn't merely live in memory.
 */
#include "engine/base/Settings.h"
#include "game/core/RoutineHosts.h"
#include "game/data/SettingController.h"
#include "game/webgames/catalog/WebGameCatalogRuntimeLoader.h"
#include "game/webgames/catalog/WebPortalCatalogVersionStore.h"
#include "game/webgames/entries/WebGameDeepLinkResolver.h"
#include "game/webgames/packages/WebGameCacheRegistry.h"
#include "tests/game/content/Downloads.h"

using namespace engine;
using namespace rvx;
using Mode = test::TestServer::Mode;

namespace {

// bundledWebVersion isn't set here, so tests that need a delivered version set it themselves.
WebGameEntryRef Entry(const std::string& id, const std::string& url)
{
    return std::make_shared<WebGameEntry>(WebGameEntry{.gameId = id, .url = url, .webVersion = 4});
}

class CatalogTest : public test::DownloadTest {
protected:
    /// Loads the catalogue. Returns its version, and the id of each game with the version that was delivered, as in "4:
    /// lamp3".
    std::string Load(bool allowDownload = true)
    {
        // Each call makes a new loader, so whatever a later call still knows is kept outside of
        // it.
        WebGameCatalogRuntimeLoader loader;
        bool isDone = false;
        // The routine uses the captures of this lambda while it runs, so the lambda needs a name
        // and must live until the routine is done. Until makes sure of that.
        auto load = [&]() -> Routine {
            co_await loader.EnsureCatalogLoaded(delivered, allowDownload);
            isDone = true;
        };
        Start(&RoutineFunctions::Instance(), load());
        Until([&] { return isDone; });
        std::string ids = std::to_string(loader.LoadedCatalogVersion()) + ":";
        for (const WebGameEntryRef& entry : loader.Catalog()->Entries())
            ids += " " + entry->gameId + std::to_string(entry->bundledWebVersion);
        return ids;
    }

    // The bundled version, 3, differs from the webVersion of 4 that Entry sets, so the text from
    // Load shows which of them was taken.
    AssetRef<WebGameCatalog> delivered = [] {
        WebGameEntryRef lamp = Entry("lamp", "lamp");
        lamp->bundledWebVersion = 3;
        return WebGameCatalog::Create(Entry("portal", "portal.html"), {lamp}, "delivered");
    }();
};

} // namespace

TEST_F(CatalogTest, TheNewestListThatCanBeHadComes)
{
    EXPECT_EQ(Load(), "4: lamp3"); // there is no server
    SettingController::CustomWebGameCatalogUrl = Url("games/list.json");
    EXPECT_EQ(Load(false), "4: lamp3");
    EXPECT_EQ(WebGameCatalogRuntimeLoader::GetPortalUrl(), "portal.html");
    // Static, so it is set back to 8 below. The short limit keeps the stalled server from holding
    // up the test.
    WebGameCatalogRuntimeLoader::patience = 0.2;
    // A web page in place of JSON, a server that stalls and one that sends nothing must all lead
    // back to the delivered list.
    for (Mode mode : {Mode::Html, Mode::Stalled, Mode::Nothing}) {
        server.SetMode(mode);
        EXPECT_EQ(Load(), "4: lamp3");
    }
    WebGameCatalogRuntimeLoader::patience = 8;
    server.SetMode(Mode::Well);
    // lamp has no url here and still stays in the list.
    Serve("games/list.json",
          R"({"version": 9, "games": [{"gameId": "kite", "url": "https://k/"}, {"gameId": "lamp"}]})");
    EXPECT_EQ(Load(), "9: kite0 lamp0"); // also when an earlier try has failed
    // The portal is now the folder that holds the list, no longer the delivered page.
    EXPECT_EQ(WebGameCatalogRuntimeLoader::GetPortalUrl(), Url("games/"));
    server.SetMode(Mode::Error);
    EXPECT_EQ(Load(), "9: kite0 lamp0"); // the list was already loaded in this run
    // The file belongs to one address. So version 2 is used for other.json although version 9 of
    // another list was loaded before, and the server still answers with errors.
    ASSERT_TRUE(WriteFile(WebGameCatalogRuntimeLoader::GetCacheFilePath(Url("other.json")),
                          R"({"version": 2, "games": [{"gameId": "lamp", "url": "https://l/"}]})"));
    SettingController::CustomWebGameCatalogUrl = Url("other.json");
    EXPECT_EQ(Load(), "2: lamp3"); // a stored copy from an earlier run, with the versions of delivered games
}

/// A new entry of the catalogue is often copied from another game, with its key.
TEST_F(CatalogTest, NoGameGetsTheFilesAndSavesOfAnother)
{
    // All games made here claim the key "tower", whatever their id.
    auto keyed = [](const std::string& id) {
        WebGameEntryRef game = Entry(id, "https://games.example/" + id);
        game->cacheKey = "tower";
        return game;
    };
    auto keysOf = [](std::vector<WebGameEntryRef> games) {
        const AssetRef<WebGameCatalog> catalog = WebGameCatalog::Create(nullptr, std::move(games), "");
        std::vector<std::string> keys;
        for (const WebGameEntryRef& game : catalog->Entries())
            keys.push_back(game->cacheKey);
        return keys;
    };
    const WebGameEntryRef tower = keyed("tower"), copy = keyed("copy");
    // The key that a game gets from its own id and address when it may not keep the one it claims.
    const std::string own = WebGameEntry::ComputeCacheKey("copy", copy->url);
    // Of two games with one key, the game whose id is that key keeps it.
    EXPECT_EQ(keysOf({keyed("tower"), keyed("copy")}), (std::vector<std::string>{"tower", own}));
    EXPECT_EQ(keysOf({keyed("renamed")}), std::vector<std::string>{"tower"})
        << "a renamed game must keep the files that are stored under its key";
    WebGameCacheRegistry().MarkReady(tower, 70);
    // The copy now comes first in the list, but tower, which has files marked as ready, must still
    // keep its key.
    EXPECT_EQ(keysOf({keyed("copy"), keyed("tower")}), (std::vector<std::string>{own, "tower"}));
}

TEST_F(CatalogTest, LinksNameAGame)
{
    // `opens` is the id of the game, a space and its launch query. Only d and g are passed on, so
    // ref disappears; a d without a value becomes "d="; x%20y stays encoded; and _wv=1 is added at
    // the end. An unknown game or a capital D opens nothing.
    const struct {
        const char* link;
        const char* opens; ///< the game with its query
    } cases[] = {
        {"rvx://play?d=1&g=lamp&ref=home", "lamp d=1&g=lamp&_wv=1"},
        {"rvx://play?g=a%20b&d", "none"},
        {"rvx://play?d", "portal d=&_wv=1"},
        {"rvx://play?D=1&g=lamp", "none"},
        {"rvx://play?d=x%20y&g=portal", "portal d=x%20y&g=portal&_wv=1"},
    };
    for (const auto& [link, opens] : cases) {
        const auto launch = WebGameDeepLinkResolver::TryResolveLaunch(*AppLinkPayload::ParseUrl(link), delivered,
                                                                      delivered->PortalEntry());
        EXPECT_EQ(launch ? launch->gameId + " " + launch->launchQuery : "none", opens) << link;
    }
    // The link names no game and there is no portal, so the last argument decides.
    const AppLinkPayload link = *AppLinkPayload::ParseUrl("rvx://play?d");
    EXPECT_EQ(WebGameDeepLinkResolver::TryResolveLaunch(link, delivered, nullptr, delivered->Entries()[0])->gameId,
              "lamp"); // the game that is running
}

TEST_F(CatalogTest, StatesOutliveTheProgram)
{
    const WebGameEntryRef game = Entry("lamp", "https://lamp.example/");
    {
        // This registry is gone before the next one is made, so the second can know the state only
        // from the stored settings.
        WebGameCacheRegistry registry;
        EXPECT_EQ(registry.GetOrCreate(game)->status, WebGameCacheStatus::NotDownloaded);
        EXPECT_TRUE(registry.MarkReady(game, 70)->offlineReady);
        // Without an id there is nothing to file a state under, so the result is null.
        EXPECT_FALSE(registry.MarkError(Entry("", "x"), "", ""));
    }
    WebGameCacheRegistry registry;
    // The capitals in the scheme and the missing slash at the end must not make this another game.
    EXPECT_TRUE(registry.GetOrCreate(Entry("lamp", "HTTPS://lamp.example"))->offlineReady);
    // The files were marked as ready for version 4, so a newer version makes them stale.
    game->webVersion = 5;
    EXPECT_EQ(registry.GetOrCreate(game)->status, WebGameCacheStatus::Stale);
    EXPECT_EQ(registry.MarkError(game, "BROKEN", "")->lastErrorCode, "BROKEN");
    // An error is added to the state and doesn't erase the size known before.
    EXPECT_EQ(registry.GetOrCreate(game)->estimatedSizeBytes, 70);
    // Neither broken JSON nor a null or incomplete entry may stop the registry; the game then
    // counts as not downloaded.
    for (const char* stored : {"no json", R"({"states": [null, {"gameId": "lamp"}]})"}) {
        StoredSettings().SetText("web_game_cache_states_v1", stored);
        EXPECT_EQ(WebGameCacheRegistry().GetOrCreate(game)->status, WebGameCacheStatus::NotDownloaded);
    }
}

TEST_F(CatalogTest, PortalsRememberTheirList)
{
    using Store = WebPortalCatalogVersionStore;
    StoredSettings().SetText("web_portal_catalog_versions_v1", "no json");
    EXPECT_EQ(Store::GetCatalogVersion("https://p.example"), 0);
    // The three spellings differ in the fragment, the final slash and the case of the host, but
    // mean one portal, so the later 6 replaces the 5.
    Store::SetCatalogVersion("https://p.example/#top", 5);
    Store::SetCatalogVersion("https://P.example", 6);
    EXPECT_EQ(Store::GetCatalogVersion("https://p.example/"), 6);
}
