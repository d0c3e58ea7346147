/// Requests to the server's tables of players' best results.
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

    /// Each request calls either `onSuccess` or `onFailed`, in a later frame. `onFailed` is also called if the server
    /// refuses the request. While `CanAsk` returns false, GetPlayerInfo and PostPlayerInfo call neither.
    virtual void GetPlayerInfo(const std::string& playerId, std::function<void(const Rows&)> onSuccess,
                               std::function<void()> onFailed) = 0;
    virtual void PostPlayerInfo(const PlayerInfoRowData& row, std::function<void()> onSuccess,
                                std::function<void()> onFailed) = 0;
    /// Requests the player's best points of each song, as the rankings have them. If the rankings are switched off,
    /// calls `onFailed` at once.
    virtual void GetSongPoints(const std::string& playerId, std::function<void(const ListPlayerPPData&)> onSuccess,
                               std::function<void()> onFailed) = 0;

    static bool CanAsk() { return ServerInterface::CanAsk() && GameConfig::PLAYER_INFO_CLOUD_ENABLE > 0; }
};

} // namespace rvx
