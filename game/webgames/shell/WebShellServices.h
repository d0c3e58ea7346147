/// What the web shell needs of the bridge to the page. Without them it shows pages that talk to nobody.
#pragma once

#include "engine/web/WebView.h"
#include "game/webgames/catalog/WebGameCatalog.h"
#include "game/webgames/packages/WebGameCacheRegistry.h"

#include <functional>
#include <memory>
#include <string>

namespace rvx {

/// Answers a page's requests. Gone with the page: whatever still wants to answer then does nothing.
class IWebGameBridge {
public:
    struct Calls { ///< what the page may ask of the shell
        std::function<void()> close;
        std::function<void(const std::string& sceneName)> changeScene;
        std::function<void(const std::string& eventJson)> pageEvent;
    };

    virtual ~IWebGameBridge() = default;
    /// Right before the shell opens the address: from now on only pages from there may ask anything, and they have the
    /// files of this game of the catalogue; null for others.
    virtual void Admit(const std::string& address, const WebGameEntry* entry) = 0;
    /// False when the address is no request. Who may ask is decided by the message's origin.
    virtual bool TryHandleUrl(const engine::WebMessage& message) = 0;
    /// After each load: gives the page its end of the bridge, then calls back.
    virtual void AnnounceNativeReady(std::function<void()> onReady) = 0;

    /// Set by whoever provides one.
    static inline std::function<std::unique_ptr<IWebGameBridge>(engine::Ref<engine::WebView>, Calls)> make;
};

/// What a portal says about the game that its player has picked.
struct WebGameSelectedPayload {
    void Describe(engine::Describer&);

    std::string gameId, title, url, launchSource;
};

/// Knows what pages report of themselves, and writes the commands that the game sends them. A component on the shell's
/// object.
class IWebGameCoordinator {
public:
    virtual ~IWebGameCoordinator() = default;
    virtual void HandleBridgeEventJson(const std::string& eventJson) = 0;
    virtual void SetCatalog(engine::AssetRef<WebGameCatalog> catalog) = 0;
    virtual void SetActiveGame(WebGameEntryRef entry) = 0;
    virtual WebGameCacheRegistry& CacheManager() = 0;
    virtual std::string BuildAppPauseCommand() const = 0;
    virtual std::string BuildAppResumeCommand() const = 0;

    engine::Event<WebGameEntryRef, const WebGameSelectedPayload&> GameSelected; ///< no entry: the catalogue has none
};

} // namespace rvx
