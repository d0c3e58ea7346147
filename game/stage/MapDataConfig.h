/// The difficulty settings of a stage, such as damage and health. -1 means the game's own value.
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

    /// The factor for damage by the opponent and by the stage's animations.
    float bfDamageReceivedRatioEasy = 0, bfDamageReceivedRatioNormal = 1, bfDamageReceivedRatioHard = 1,
          bfDamageReceivedRatioHell = 1;
    /// The shortest time between two notes of the player, in seconds. Notes that follow sooner are left out.
    float minTimeBetweenTwoNoteEasy = 0.2f, minTimeBetweenTwoNoteNormal = -1, minTimeBetweenTwoNoteHard = -1,
          minTimeBetweenTwoNoteHell = -1;
    /// The same between two notes with the same tag, if the stage's note mapping gives them a look of their own.
    float minTimeBetweenTwoSpecialNoteEasy = -1, minTimeBetweenTwoSpecialNoteNormal = -1,
          minTimeBetweenTwoSpecialNoteHard = -1, minTimeBetweenTwoSpecialNoteHell = -1;
    float maxHealthEasy = -1, maxHealthNormal = -1, maxHealthHard = -1, maxHealthHell = -1;
    float damageReceivedWhenMissNoteEasy = -1, damageReceivedWhenMissNoteNormal = -1,
          damageReceivedWhenMissNoteHard = -1, damageReceivedWhenMissNoteHell = -1;
    /// Damage for a press where no note is.
    float damageReceivedWhenPressWrongNoteEasy = -1, damageReceivedWhenPressWrongNoteNormal = -1,
          damageReceivedWhenPressWrongNoteHard = -1, damageReceivedWhenPressWrongNoteHell = -1;
};

struct MapConfig {
    void Describe(engine::Describer&);

    float enemyDamage = -1;              ///< damage for each note that the opponent hits
    int minHPRemainWhenEnemyDamage = -1; ///< this damage never reduces the health below this value
    float minSpeed = -1; ///< lowest speed of the notes as a factor of the usual one; 0 or less: no limit

    void ApplyTo(MapData& stage) const;
};

struct MapDataConfigV2 {
    void Describe(engine::Describer&);

    std::vector<MapConfig> difficultyConfigs; ///< one per difficulty; the last one is used for harder ones, too

    /// Returns the settings for the chosen difficulty. If the stage sets no damage for hell, returns the values
    /// `HELL_MODE_...` of GameConfig.
    MapConfig GetCurrentConfig() const;
};

} // namespace rvx
