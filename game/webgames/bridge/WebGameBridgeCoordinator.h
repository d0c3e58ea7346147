/// Handles the events that the page of a web game sends: stores the game's state, and raises events of its own. Also
/// creates the commands for the page.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "game/webgames/bridge/OfflinePayloads.h"
#include "game/webgames/shell/WebShellServices.h"

#include <optional>

namespace rvx {

class WebGameBridgeCoordinator : public engine::Component, public IWebGameCoordinator {
public:
    void Describe(engine::Describer&);
    using Entry = const WebGameEntryRef&;

    void HandleBridgeEventJson(const std::string& eventJson) override;
    void SetCatalog(engine::AssetRef<WebGameCatalog> newCatalog) override { catalog = std::move(newCatalog); }
    void SetActiveGame(WebGameEntryRef entry) override;
    const WebGameEntryRef& GetActiveGame() const { return activeGame; }
    WebGameCacheRegistry& CacheManager() override;

    std::string BuildAppPauseCommand() const override { return BuildLifecycleCommand(true); }
    std::string BuildAppResumeCommand() const override { return BuildLifecycleCommand(false); }
    static std::string BuildPrepareOfflineCommand(Entry entry);
    static std::string BuildGetOfflineStateCommand(Entry entry);
    static std::string BuildRetryOfflineWarmupCommand(Entry entry);

    engine::Event<WebGameEntryRef> OfflineBootStarted;
    engine::Event<WebGameEntryRef, std::optional<WebGameOfflineProgressPayload>> OfflineProgressUpdated;
    engine::Event<WebGameEntryRef, WebGameCacheRegistry::State> OfflineReady;
    engine::Event<WebGameEntryRef, WebGameOfflineErrorPayload> OfflineError;
    engine::Event<WebGameEntryRef> GameReady;

private:
    std::string BuildLifecycleCommand(bool paused) const;
    WebGameEntryRef ResolveEventEntry(const std::string& gameId) const;
    void Handle(const std::string& type, const engine::Json& envelope, Entry entry);

    engine::AssetRef<WebGameCatalog> catalog;
    std::optional<WebGameCacheRegistry> cacheManager; ///< created on first use
    WebGameEntryRef activeGame;
};

} // namespace rvx
