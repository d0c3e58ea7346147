/// Shows advertisements when a page asks for them, and reports how they ended. Between two of them the player has to
/// touch the page or press a key. Otherwise a page could keep the player from leaving.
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
    bool CanShow(const BridgeReply& reply) const; ///< if false, the page has got an error

    engine::Ref<engine::WebView> page; ///< if it was destroyed, answers are dropped
    /// Remembers the player's acts since the last advertisement. Shared, because an advertisement may end after this
    /// object was destroyed.
    std::shared_ptr<PlayerActs> acts = std::make_shared<PlayerActs>();
};

} // namespace rvx
