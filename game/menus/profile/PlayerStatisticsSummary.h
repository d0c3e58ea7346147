/// What a player is best at, read from the rows that the server keeps of them.
#pragma once

#include "game/data/GamePlayer.h"
#include "game/menus/profile/ShownName.h"

#include <span>
#include <string>

namespace rvx {

struct PlayerStatisticsSummary {
    explicit PlayerStatisticsSummary(std::span<const PlayerInfoRowData> rows);
    /// Of the player here, without asking anybody.
    static PlayerStatisticsSummary OfThisDevice();

    int totalPP = 0;
    std::string maxPPSongName = UnknownName;
    int maxPP = -1;
    int favoriteSongPlayCount = -1;
    std::string favoriteSongName = UnknownName;
};

} // namespace rvx
