/// Advertisements that a page asks for, and how they ended. Between two of them the player has to play: else a page
/// could keep him from leaving.
#pragma once

#include "game/webgames/PlayerActs.h"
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
    /// Since the last one. Advertisements may outlive the bridge.
    std::shared_ptr<PlayerActs> acts = std::make_shared<PlayerActs>();
};

} // namespace rvx
