/// A player's points, best song and favourite song, read from the rows that the server stores for the player.
#pragma once

#include "game/data/GamePlayer.h"
#include "game/menus/profile/ShownName.h"

#include <span>
#include <string>

namespace rvx {

struct PlayerStatisticsSummary {
    explicit PlayerStatisticsSummary(std::span<const PlayerInfoRowData> rows);
    /// Returns the values of this device's player, without a request to the server.
    static PlayerStatisticsSummary OfThisDevice();

    int totalPP = 0;
    std::string maxPPSongName = UnknownName;
    int maxPP = -1;
    int favoriteSongPlayCount = -1;
    std::string favoriteSongName = UnknownName;
};

} // namespace rvx
