/*
 * Chooses the stage's settings for the current difficulty and writes them into the stage.
 * GetCurrentConfig picks an entry and fills in defaults for hell, and ApplyTo then copies the
 * values that are set. In both, -1 marks a value as not set.
 */
#include "game/stage/MapDataConfig.h"

#include "engine/object/Describe.h"
#include "game/chart/Song.h"
#include "game/data/GameConfig.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

DESCRIBE(MapDataConfig)
{
    FIELDS(bfDamageReceivedRatioEasy, bfDamageReceivedRatioNormal, bfDamageReceivedRatioHard, bfDamageReceivedRatioHell)
    FIELDS(minTimeBetweenTwoNoteEasy, minTimeBetweenTwoNoteNormal, minTimeBetweenTwoNoteHard, minTimeBetweenTwoNoteHell)
    FIELDS(minTimeBetweenTwoSpecialNoteEasy, minTimeBetweenTwoSpecialNoteNormal, minTimeBetweenTwoSpecialNoteHard,
           minTimeBetweenTwoSpecialNoteHell)
    FIELDS(maxHealthEasy, maxHealthNormal, maxHealthHard, maxHealthHell)
    FIELDS(damageReceivedWhenMissNoteEasy, damageReceivedWhenMissNoteNormal, damageReceivedWhenMissNoteHard,
           damageReceivedWhenMissNoteHell)
    FIELDS(damageReceivedWhenPressWrongNoteEasy, damageReceivedWhenPressWrongNoteNormal,
           damageReceivedWhenPressWrongNoteHard, damageReceivedWhenPressWrongNoteHell)
}

DESCRIBE(MapConfig) { FIELDS(enemyDamage, minHPRemainWhenEnemyDamage, minSpeed) }

DESCRIBE(MapDataConfigV2) { FIELDS(difficultyConfigs) }

// Values of -1 leave the stage's own setting alone, while 0 is a real value and overwrites it.
// minSpeed isn't copied, so callers must read it from the config.
void MapConfig::ApplyTo(MapData& stage) const
{
    if (enemyDamage != -1)
        stage.enemyDamage = enemyDamage;
    if (minHPRemainWhenEnemyDamage != -1)
        stage.minHPRemainWhenEnemyDamage = minHPRemainWhenEnemyDamage;
}

MapConfig MapDataConfigV2::GetCurrentConfig() const
{
    Difficulty difficulty = Song::GameDifficultMode();
    MapConfig config;
    // A difficulty beyond the list uses the last entry: with two entries, a difficulty of 3 reads
    // index 1. The check for an empty list is needed because the upper bound would otherwise be
    // -1, below the lower one.
    if (!difficultyConfigs.empty())
        config = difficultyConfigs[size_t(std::clamp(int(difficulty), 0, int(difficultyConfigs.size()) - 1))];
    // Only enemyDamage decides this, and all three values are replaced together, even if the entry
    // sets one of the others.
    if (difficulty == Difficulty::hell && config.enemyDamage == -1)
        config = {float(GameConfig::HELL_MODE_ENEMY_DAMAGE), GameConfig::HELL_MODE_ENEMY_DAMAGE_MIN_HEALTH,
                  float(GameConfig::HELL_MODE_MIN_SPEED)};
    return config;
}

} // namespace rvx
