/// Advertisements that a page asks for, and how they ended.
#pragma once

#include "engine/object/Managed.h"
#include "game/webgames/bridge/BridgeReply.h"

namespace rvx {

struct WebGameAdsBridge {
    engine::Ref<engine::Managed> owner; ///< without it nobody waits for an answer

    void ShowRewardAd(const engine::Json& payload, const BridgeReply& reply) const;
    void ShowInterstitial(const engine::Json& payload, const BridgeReply& reply) const;
};

} // namespace rvx
