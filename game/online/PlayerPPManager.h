/// Performance points: how well a song was played, weighed by how hard it is. One of these counts for each play.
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
    int noteCount = 0; ///< the player's notes that came, without those that hurt
    int maxCombo = 0;

    static bool IsPPRankingEnabled();
    static bool IsPPGameMode(GameMode mode);
    static float GetMaxPPRatio(Difficulty difficulty);

    /// What a song is worth. Seconds; the speed of its notes on hell, in parts of the usual one; seconds between notes.
    static int CalculateMaxPP(float length, float speed, float base, float averageNoteGap, float bonus);
    /// Of what the song is worth on this difficulty. The accuracy is in percent.
    int CalculatePlayPP(float accuracy, int difficultyMaxPP) const;

    // The best of each song that was ever played for points, in a file of its own
    static std::string AllSongPPKey();
    static ListPlayerPPData GetAllSongPPList();
    static engine::Outcome SaveAllSongPPList(const ListPlayerPPData& list);
    static std::optional<PlayerPPData> GetMaxPPSong(); ///< of several the first
    static int GetAllSongTotalPP();
    static void SetBestSongPP(const std::string& songId, int pp);

    // The best songs, from the best down. Each counts a little less for the total than the one before it.
    static ListPlayerPPData GetTopSongPPList();
    static bool TryAddSongPP(const std::string& songId, int pp); ///< false: they stay as they were
    static int GetWeightStep();                                  ///< percent
    static int GetTotalPP();
};

} // namespace rvx
