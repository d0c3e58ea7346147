/// Performance points: a score for how well a song was played, weighted by its difficulty. Each play has an object of
/// this class.
#pragma once

#include "engine/base/Result.h"
#include "engine/object/Managed.h"
#include "game/data/GameMode.h"
#include "game/data/PlayerPPData.h"

#include <optional>
#include <string>

namespace rvx {

class PlayerPPManager {
public:
    int noteCount = 0; ///< notes of the player that have appeared, except those that hurt
    int maxCombo = 0;

    static bool IsPPRankingEnabled();
    static bool IsPPGameMode(GameMode mode);
    static float GetMaxPPRatio(Difficulty difficulty);

    /// Returns how many points a song is worth. `length` and `averageNoteGap` are in seconds. `speed` is the speed of
    /// its notes on hell, relative to the usual speed.
    static int CalculateMaxPP(float length, float speed, float base, float averageNoteGap, float bonus);
    /// Returns the points of this play. `difficultyMaxPP` is what the song is worth on this difficulty, and `accuracy`
    /// is in percent.
    int CalculatePlayPP(float accuracy, int difficultyMaxPP) const;

    // The best points of each song that was ever played for points. They are stored in a file of their own.
    static std::string AllSongPPKey();
    static ListPlayerPPData GetAllSongPPList();
    static engine::Outcome SaveAllSongPPList(const ListPlayerPPData& list);
    static std::optional<PlayerPPData> GetMaxPPSong(); ///< the first one if several have the same points
    static int GetAllSongTotalPP();
    static void SetBestSongPP(const std::string& songId, int pp);

    // The player's best songs, the best one first. For the total, each song counts a little less than the one before
    // it.
    static ListPlayerPPData GetTopSongPPList();
    static bool TryAddSongPP(const std::string& songId, int pp); ///< false if the list stays as it was
    /// Returns by how many percent less each song counts than the one before it.
    static int GetWeightStep();
    static int GetTotalPP();
};

} // namespace rvx
