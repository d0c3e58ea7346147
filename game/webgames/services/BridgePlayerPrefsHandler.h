/// Reads and writes small values that pages keep in the stored settings, beside those of the game.
#pragma once

#include "game/webgames/bridge/BridgeReply.h"

namespace rvx {

struct BridgePlayerPrefsHandler {
    void GetPlayerPref(const engine::Json& payload, const BridgeReply& reply) const;
    void SetPlayerPref(const engine::Json& payload, const BridgeReply& reply) const;
};

} // namespace rvx
