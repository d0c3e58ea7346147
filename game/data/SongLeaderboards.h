/// Which songs have boards on the server.
#pragma once

#include "game/data/GameConfig.h"
#include "game/data/ListedMode.h"

#include <algorithm>

namespace rvx::SongLeaderboards {

inline constexpr GameMode AvailableGameModes[] = {GameMode::FreePlay, GameMode::StoryMode};

inline bool IsSongLeaderboardEnable()
{
    return GameConfig::IS_ENABLE_SONG_LEADERBOARD >= 1 && GameConfig::IS_CALL_API_REQUEST > 0;
}

/// Notes that rise count on the same board as those that fall.
inline bool HasBoards(GameMode mode)
{
    return IsSongLeaderboardEnable() &&
           std::ranges::find(AvailableGameModes, ListedMode(mode)) != std::end(AvailableGameModes);
}

} // namespace rvx::SongLeaderboards
