/// Reads and writes small values that pages keep in the stored settings. Each game has its own ones. Pages can also
/// read many settings of the game, and change a few of them.
#pragma once

#include "game/webgames/bridge/BridgeReply.h"
#include "game/webgames/entries/WebGameEntry.h"

namespace rvx {

class BridgePlayerPrefsHandler {
public:
    /// Later requests use the values of this game. Null stands for pages that aren't in the list of games.
    void SetActiveGame(const WebGameEntry* entry) { gameId = entry ? entry->gameId : ""; }

    void GetPlayerPref(const engine::Json& payload, const BridgeReply& reply) const;
    void SetPlayerPref(const engine::Json& payload, const BridgeReply& reply) const;

private:
    std::string StoredKeyOf(const std::string& key) const;

    std::string gameId;
};

} // namespace rvx
