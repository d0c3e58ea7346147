/// Which songs have boards on the server.
#pragma once

#include "game/data/GameConfig.h"
#include "game/data/GameMode.h"

#include <algorithm>

namespace rvx::SongLeaderboards {

inline constexpr GameMode AvailableGameModes[] = {GameMode::FreePlay, GameMode::StoryMode};

inline bool IsSongLeaderboardEnable()
{
    return GameConfig::IS_ENABLE_SONG_LEADERBOARD >= 1 && GameConfig::IS_CALL_API_REQUEST > 0;
}

inline bool HasBoards(GameMode mode)
{
    return IsSongLeaderboardEnable() && std::ranges::find(AvailableGameModes, mode) != std::end(AvailableGameModes);
}

} // namespace rvx::SongLeaderboards
