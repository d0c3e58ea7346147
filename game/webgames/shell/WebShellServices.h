/// The interfaces through which the web shell uses the bridge to the page. Without them pages work, but can't
/// communicate with the game.
#pragma once

#include "engine/web/WebView.h"
#include "game/webgames/catalog/WebGameCatalog.h"
#include "game/webgames/packages/WebGameCacheRegistry.h"

#include <functional>
#include <memory>
#include <string>

namespace rvx {

/// Answers a page's requests. Once it is destroyed, late answers are dropped.
class IWebGameBridge {
public:
    struct Calls { ///< what the page can request from the shell
        std::function<void()> close;
        std::function<void(const std::string& sceneName)> changeScene;
        std::function<void(const std::string& eventJson)> pageEvent;
    };

    virtual ~IWebGameBridge() = default;
    /// Called right before the shell opens the address. From then on, only pages of this origin may send requests, and
    /// they use the files of the game `entry`, which is null for pages that aren't in the list of games.
    virtual void Admit(const std::string& address, const WebGameEntry* entry) = 0;
    /// Returns false if the address isn't a request. The message's origin decides whether its sender may send one.
    virtual bool TryHandleUrl(const engine::WebMessage& message) = 0;
    /// Called after each load. If the shell itself has opened the page, creates the page's side of the bridge, and then
    /// calls `onReady`.
    virtual void AnnounceNativeReady(std::function<void()> onReady) = 0;

    /// Creates a bridge. Set by the class that implements it; empty if there is none.
    static inline std::function<std::unique_ptr<IWebGameBridge>(engine::Ref<engine::WebView>, Calls)> make;
};

/// The portal's report that the player has chosen a game.
struct WebGameSelectedPayload {
    void Describe(engine::Describer&);

    std::string gameId, title, url, launchSource;
};

/// Stores what pages report about themselves, and creates the commands for them. A component of the shell's object.
class IWebGameCoordinator {
public:
    virtual ~IWebGameCoordinator() = default;
    virtual void HandleBridgeEventJson(const std::string& eventJson) = 0;
    virtual void SetCatalog(engine::AssetRef<WebGameCatalog> catalog) = 0;
    virtual void SetActiveGame(WebGameEntryRef entry) = 0;
    virtual WebGameCacheRegistry& CacheManager() = 0;
    virtual std::string BuildAppPauseCommand() const = 0;
    virtual std::string BuildAppResumeCommand() const = 0;

    /// the game of the list, and the portal's report
    engine::Event<WebGameEntryRef, const WebGameSelectedPayload&> GameSelected;
};

} // namespace rvx
