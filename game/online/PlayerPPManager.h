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
    int noteCount = 0; ///< the player's notes that came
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
};

/// Keeps the points of plays in the player's lists and tells the rankings. Enters itself.
class IPlayPoints {
public:
    struct Play {
        std::string songId;
        int pp, difficultyMaxPP;
        Difficulty difficulty;
        float speed; ///< of the notes, in parts of the usual one, with one decimal
    };
    virtual ~IPlayPoints() = default;
    virtual void Keep(const Play& play) = 0;

    static inline engine::Ref<IPlayPoints> current;
};

} // namespace rvx
