/// What the web shell needs of the bridge to the page. Without them it shows pages that talk to nobody.
#pragma once

#include "engine/web/WebView.h"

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
    /// False when the address is no request. Who may ask is decided by the message's origin.
    virtual bool TryHandleUrl(const engine::WebMessage& message) = 0;
    /// After each load: gives the page its end of the bridge, then calls back.
    virtual void AnnounceNativeReady(std::function<void()> onReady) = 0;

    /// Set by whoever provides one.
    static inline std::function<std::unique_ptr<IWebGameBridge>(engine::Ref<engine::WebView>, Calls)> make;
};

/// Knows what pages report of themselves, and writes the commands that the game sends them. A component on the shell's
/// object.
class IWebGameCoordinator {
public:
    virtual ~IWebGameCoordinator() = default;
    virtual void HandleBridgeEventJson(const std::string& eventJson) = 0;
    virtual std::string BuildAppPauseCommand() const = 0;
    virtual std::string BuildAppResumeCommand() const = 0;

    std::function<void(const std::string& commandJson)> SendCommand;
};

} // namespace rvx
