/// The server's table of what players are best at. Enters itself.
#pragma once

#include "game/data/GamePlayer.h"
#include "game/data/PlayerPPData.h"
#include "game/online/ServerInterface.h"

#include <functional>
#include <string>
#include <vector>

namespace rvx {

class IPlayerInfoClient : public ServerInterface<IPlayerInfoClient> {
public:
    using Rows = std::vector<PlayerInfoRowData>;

    /// One of the calls comes, in a later frame. A refusal is a failure.
    virtual void GetPlayerInfo(const std::string& playerId, std::function<void(const Rows&)> onSuccess,
                               std::function<void()> onFailed) = 0;
    virtual void PostPlayerInfo(const PlayerInfoRowData& row, std::function<void()> onSuccess,
                                std::function<void()> onFailed) = 0;
    /// The player's best points of each song, as the rankings know them.
    virtual void GetSongPoints(const std::string& playerId, std::function<void(const ListPlayerPPData&)> onSuccess,
                               std::function<void()> onFailed) = 0;

    static bool CanAsk() { return ServerInterface::CanAsk() && GameConfig::PLAYER_INFO_CLOUD_ENABLE > 0; }
};

} // namespace rvx
