/// How hard a stage is, for each difficulty. -1 leaves the game's own value.
#pragma once

#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

class MapData;

/// Read once when a play starts.
struct MapDataConfig {
    void Describe(engine::Describer&);

    /// How much of the opponent's damage arrives.
    float bfDamageReceivedRatioEasy = 0, bfDamageReceivedRatioNormal = 1, bfDamageReceivedRatioHard = 1,
          bfDamageReceivedRatioHell = 1;
    /// Seconds; the player's notes that follow sooner are left out.
    float minTimeBetweenTwoNoteEasy = 0.2f, minTimeBetweenTwoNoteNormal = -1, minTimeBetweenTwoNoteHard = -1,
          minTimeBetweenTwoNoteHell = -1;
    /// The same among notes of one special kind.
    float minTimeBetweenTwoSpecialNoteEasy = -1, minTimeBetweenTwoSpecialNoteNormal = -1,
          minTimeBetweenTwoSpecialNoteHard = -1, minTimeBetweenTwoSpecialNoteHell = -1;
    float maxHealthEasy = -1, maxHealthNormal = -1, maxHealthHard = -1, maxHealthHell = -1;
    float damageReceivedWhenMissNoteEasy = -1, damageReceivedWhenMissNoteNormal = -1,
          damageReceivedWhenMissNoteHard = -1, damageReceivedWhenMissNoteHell = -1;
    /// For presses where no note is.
    float damageReceivedWhenPressWrongNoteEasy = -1, damageReceivedWhenPressWrongNoteNormal = -1,
          damageReceivedWhenPressWrongNoteHard = -1, damageReceivedWhenPressWrongNoteHell = -1;
};

struct MapConfig {
    void Describe(engine::Describer&);

    float enemyDamage = -1;              ///< with each note that the opponent hits
    int minHPRemainWhenEnemyDamage = -1; ///< where that damage stops
    float minSpeed = -1;                 ///< of the notes, in parts of the usual speed; 0 or less: any

    void ApplyTo(MapData& stage) const;
};

struct MapDataConfigV2 {
    void Describe(engine::Describer&);

    std::vector<MapConfig> difficultyConfigs; ///< by difficulty; the last one serves for all that are harder

    /// For the chosen difficulty. Hell has values of its own where the stage says nothing.
    MapConfig GetCurrentConfig() const;
};

} // namespace rvx
