/// Decides which songs have leaderboards on the server.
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

/// Returns true if songs of this mode have leaderboards. Rising and falling notes share the same leaderboard.
inline bool HasBoards(GameMode mode)
{
    return IsSongLeaderboardEnable() &&
           std::ranges::find(AvailableGameModes, ListedMode(mode)) != std::end(AvailableGameModes);
}

} // namespace rvx::SongLeaderboards
