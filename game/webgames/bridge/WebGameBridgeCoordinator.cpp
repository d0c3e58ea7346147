#include "game/webgames/bridge/WebGameBridgeCoordinator.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "game/webgames/bridge/BridgeReply.h"

namespace rvx {

using namespace engine;

DESCRIBE(WebGameBridgeCoordinator) {}

DESCRIBE(WebGameOfflineBootStartPayload) { FIELDS(totalAssets) }
DESCRIBE(WebGameOfflineProgressPayload) { FIELDS(completed, total, currentAsset) }
DESCRIBE(WebGameOfflineReadyPayload) { FIELDS(cachedAssets, estimatedSizeBytes) }
DESCRIBE(WebGameOfflineErrorPayload) { FIELDS(code, message) }
DESCRIBE(WebGameSelectedPayload) { FIELDS(gameId, title, url, launchSource) }
DESCRIBE(WebGameAppLifecyclePayload) { FIELDS(paused) }

namespace {

/// Returns true if each member of the payload can be converted to the type that it has in the record.
bool Fits(const Json& payload, const Json& record)
{
    for (size_t i = 0; i < record.Size(); ++i) {
        const Json& given = payload[record.KeyAt(i)];
        const bool isNumber = !record[i].IsNumber() || ParseDoubleStrict(given.AsText());
        if (given && (given.IsList() || given.IsObject() || !isNumber))
            return false;
    }
    return true;
}

/// Returns nothing if the payload is missing or has members of the wrong type.
template<class T> std::optional<T> ParsePayload(const Json& envelope)
{
    const Json& payload = envelope["payload"];
    if (!payload)
        return {};
    T record;
    if (!Fits(payload, *Json::Parse(ToJson(record)))) {
        LogWarning("[WebGameBridgeCoordinator] Failed to parse payload for event {}: {}", envelope["type"].AsText(),
                   payload.Write());
        return {};
    }
    FromJson(payload, record);
    return record;
}

std::string Command(const char* name, const WebGameEntryRef& entry, const Json& payload)
{
    return BridgeRecord({{"command", name},
                         {"gameId", entry ? entry->gameId : ""},
                         {"webVersion", entry ? entry->webVersion : 0},
                         {"payload", payload}})
        .Write();
}

} // namespace

// Events from the page

void WebGameBridgeCoordinator::HandleBridgeEventJson(const std::string& eventJson)
{
    if (eventJson.empty())
        return;
    const Result<Json> envelope = Json::Parse(eventJson);
    const bool isReadable = envelope && (!*envelope || envelope->IsObject()) &&
                            (!(*envelope)["payload"] || (*envelope)["payload"].IsObject());
    if (!isReadable)
        return LogWarning("[WebGameBridgeCoordinator] Failed to parse bridge event json: {}\n{}",
                          envelope ? "not an event" : envelope.Message(), eventJson);
    const std::string type = (*envelope)["type"].AsText(), gameId = (*envelope)["gameId"].AsText();
    if (type.empty())
        return;
    if (const WebGameEntryRef entry = ResolveEventEntry(gameId))
        Handle(type, *envelope, entry);
    else
        LogWarning("[WebGameBridgeCoordinator] Unknown gameId for bridge event: {}", gameId);
}

/// Returns the game that an event is about. Without a list of games, this is the current game.
WebGameEntryRef WebGameBridgeCoordinator::ResolveEventEntry(const std::string& gameId) const
{
    if (!catalog || (activeGame && activeGame->gameId == gameId))
        return activeGame;
    return catalog->FindByGameId(gameId);
}

void WebGameBridgeCoordinator::Handle(const std::string& type, const Json& envelope, Entry entry)
{
    if (type == "offline_boot_start") {
        CacheManager().MarkPreparing(entry);
        OfflineBootStarted(entry);
    } else if (type == "offline_progress") {
        CacheManager().MarkPreparing(entry);
        OfflineProgressUpdated(entry, ParsePayload<WebGameOfflineProgressPayload>(envelope));
    } else if (type == "offline_ready") {
        const auto about = ParsePayload<WebGameOfflineReadyPayload>(envelope);
        OfflineReady(entry, CacheManager().MarkReady(entry, about ? about->estimatedSizeBytes : 0));
    } else if (type == "offline_error") {
        const auto about = ParsePayload<WebGameOfflineErrorPayload>(envelope).value_or(WebGameOfflineErrorPayload());
        CacheManager().MarkError(entry, about.code, about.message);
        OfflineError(entry, about);
    } else if (type == "game_ready") {
        GameReady(entry);
    } else if (type == "game_selected") {
        const WebGameSelectedPayload unnamed{.gameId = envelope["gameId"].AsText()};
        GameSelected(entry, ParsePayload<WebGameSelectedPayload>(envelope).value_or(unnamed));
    }
}

void WebGameBridgeCoordinator::SetActiveGame(WebGameEntryRef entry)
{
    activeGame = std::move(entry);
    if (activeGame)
        CacheManager().GetOrCreate(activeGame);
}

WebGameCacheRegistry& WebGameBridgeCoordinator::CacheManager()
{
    return cacheManager ? *cacheManager : cacheManager.emplace();
}

// Commands to the page

std::string WebGameBridgeCoordinator::BuildLifecycleCommand(bool paused) const
{
    return Command("appLifecycle", activeGame, *Json::Parse(ToJson(WebGameAppLifecyclePayload{paused})));
}

std::string WebGameBridgeCoordinator::BuildPrepareOfflineCommand(Entry entry)
{
    return Command("prepareOffline", entry, nullptr);
}
std::string WebGameBridgeCoordinator::BuildGetOfflineStateCommand(Entry entry)
{
    return Command("getOfflineState", entry, nullptr);
}
std::string WebGameBridgeCoordinator::BuildRetryOfflineWarmupCommand(Entry entry)
{
    return Command("retryOfflineWarmup", entry, nullptr);
}

} // namespace rvx
