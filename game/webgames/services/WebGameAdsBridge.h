/// Advertisements that a page asks for, and how they ended. Between two of them the player has to play: else a page
/// could keep him from leaving.
#pragma once

#include "engine/web/WebView.h"
#include "game/webgames/bridge/BridgeReply.h"

#include <memory>

namespace rvx {

class WebGameAdsBridge {
public:
    explicit WebGameAdsBridge(engine::Ref<engine::WebView> page) : page(page) {}

    void ShowRewardAd(const engine::Json& payload, const BridgeReply& reply) const;
    void ShowInterstitial(const engine::Json& payload, const BridgeReply& reply) const;

private:
    bool CanShow(const BridgeReply& reply) const; ///< answers when not

    engine::Ref<engine::WebView> page; ///< without it nobody waits for an answer
    /// By the page's count. Advertisements may outlive the bridge.
    std::shared_ptr<int> actsAtLast = std::make_shared<int>(-1);
};

} // namespace rvx
