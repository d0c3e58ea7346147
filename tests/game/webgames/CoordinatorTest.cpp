/*
 * Feeds the coordinator with the JSON events that pages send, and checks what it makes of them: a
 * changed cache state, a call to listeners, or nothing. Tell builds an event and StateOf reads the
 * state that results. The active game stands in when an event names no game, so most tests depend
 * on the one set in the constructor. The last test covers the other direction, the commands that
 * are built for a page.
 */
#include "engine/base/Settings.h"
#include "game/webgames/bridge/WebGameBridgeCoordinator.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace rvx;

namespace {

class CoordinatorTest : public test::WorldTest {
protected:
    CoordinatorTest()
    {
        auto entry = [](const char* id) {
            return std::make_shared<WebGameEntry>(
                WebGameEntry{.gameId = id, .url = "https://games.example/" + std::string(id), .webVersion = 3});
        };
        active = entry("active");
        other = entry("other");
        coordinator->SetActiveGame(active);
    }
    // `more` is inserted right after the type, so it must be empty or begin with a comma: `,
    // "gameId": "other"` gives {"type": "...", "gameId": "other"}.
    void Tell(const std::string& type, const std::string& more)
    {
        coordinator->HandleBridgeEventJson(R"({"type": ")" + type + "\"" + more + "}");
    }
    WebGameCacheRegistry::State StateOf(const WebGameEntryRef& entry)
    {
        return coordinator->CacheManager().GetOrCreate(entry);
    }

    TestFolder folder;
    // Created before the body of the constructor runs, which already hands it the active game.
    Ref<WebGameBridgeCoordinator> coordinator = CreateObject("Shell")->Add<WebGameBridgeCoordinator>();
    WebGameEntryRef active, other;
};

} // namespace

TEST_F(CoordinatorTest, PagesReportHowTheirOfflineCopyStands)
{
    EXPECT_EQ(StateOf(active)->status, WebGameCacheStatus::NotDownloaded);
    // Saving first clears the mark, so a dirty state afterwards can only come from the report.
    StoredSettings().Save();
    Tell("offline_boot_start", "");
    EXPECT_TRUE(StoredSettings().IsDirty())
        << "must not be saved at each report, because pages may report often and saving delays frames";
    EXPECT_EQ(StateOf(active)->status, WebGameCacheStatus::Downloading);
    // No catalogue is set yet, so the unknown id counts for the active game. The size doesn't fit
    // into 32 bits and must arrive whole. The version stays at the entry's 3, not the 9 that the
    // page claims.
    Tell("offline_ready", R"(, "gameId": "whoever", "webVersion": 9, "payload": {"estimatedSizeBytes": 5000000000})");
    EXPECT_EQ(StateOf(active)->status, WebGameCacheStatus::Ready);
    EXPECT_EQ(StateOf(active)->estimatedSizeBytes, 5'000'000'000);
    EXPECT_EQ(StateOf(active)->webVersion, 3);

    // With a catalogue an unknown id is no longer taken for the active game, so the next report
    // changes nothing, while the one for "other" is found.
    coordinator->SetCatalog(WebGameCatalog::Create(nullptr, {other}, "games"));
    Tell("offline_error", R"(, "gameId": "whoever", "payload": {"code": "X"})");
    EXPECT_EQ(StateOf(active)->status, WebGameCacheStatus::Ready);
    Tell("offline_error", R"(, "gameId": "other", "payload": {"code": "X"})");
    EXPECT_EQ(StateOf(other)->lastErrorCode, "X");
    Tell("offline_error", R"(, "gameId": "other", "payload": {"message": ")" + std::string(99'999, 'x') + "\"}");
    EXPECT_LT(StateOf(other)->lastErrorMessage.size(), 1000)
        << "must be cut, because it is read at each start of the program";
    // Each of these must leave the state alone. The last one is well formed, but its type is in
    // capitals, and types are matched with their case.
    for (const char* unreadable : {"", "null", "[]", "{", R"({"type": "offline_error", "payload": []})",
                                   R"({"type": "OFFLINE_ERROR", "gameId": "active"})"})
        coordinator->HandleBridgeEventJson(unreadable);
    EXPECT_EQ(StateOf(active)->status, WebGameCacheStatus::Ready);
}

TEST_F(CoordinatorTest, WhoeverListensHears)
{
    std::string heard;
    // `progress` is empty when the payload can't be read, as with "two" for a number, but
    // listeners are called all the same.
    coordinator->OfflineProgressUpdated.Add([&](WebGameEntryRef entry, auto progress) {
        heard += entry->gameId + (progress ? " " + std::to_string(progress->completed) : " nothing") + ";";
    });
    coordinator->GameSelected.Add([&](WebGameEntryRef entry, const WebGameSelectedPayload& picked) {
        heard += entry->gameId + " " + picked.gameId + " " + picked.url + ";";
    });
    Tell("offline_progress", R"(, "payload": {"completed": 2, "total": 5})");
    Tell("offline_progress", R"(, "payload": {"completed": "two"})");
    // The listener gets the active game as the entry and the chosen one in `picked`. Without a
    // payload the id comes from the event itself and the url stays empty; with one, both come from
    // the payload.
    Tell("game_selected", R"(, "gameId": "other")");
    Tell("game_selected", R"(, "payload": {"gameId": "x", "url": "https://y"})");
    EXPECT_EQ(heard, "active 2;active nothing;active other ;active x https://y;");
}

TEST_F(CoordinatorTest, CommandsNameTheGame)
{
    EXPECT_EQ(coordinator->BuildAppResumeCommand(),
              R"({"command":"appLifecycle","gameId":"active","webVersion":3,"payload":{"paused":false}})");
    // Without an active game the command is still complete, with an empty id and version 0.
    coordinator->SetActiveGame(nullptr);
    EXPECT_EQ(coordinator->BuildAppPauseCommand(),
              R"({"command":"appLifecycle","gameId":"","webVersion":0,"payload":{"paused":true}})");
    // Static: it names the entry it is given, whichever game is active.
    EXPECT_EQ(WebGameBridgeCoordinator::BuildPrepareOfflineCommand(other),
              R"({"command":"prepareOffline","gameId":"other","webVersion":3,"payload":null})");
}
