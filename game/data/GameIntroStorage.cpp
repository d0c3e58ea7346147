/*
 * Remembers for each film address whether its intro was seen, as a number in the stored settings
 * where a missing value counts as unseen.
 */
#include "game/data/GameIntroStorage.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(GameIntroData) { FIELDS(url, startTime, endTime) }
DESCRIBE(GameIntroDataConfig) { FIELDS(listGameIntroData) }

// The times aren't part of the key, so a film whose startTime or endTime changes still counts as
// seen.
static std::string KeyOf(const GameIntroData& intro) { return "gameintro-" + intro.url; }

bool GameIntroStorage::HasSeenGameIntro(const GameIntroData& intro) const { return GetValue(KeyOf(intro), 0) != 0; }
void GameIntroStorage::MarkGameIntroSeen(const GameIntroData& intro) { SetValue(KeyOf(intro), 1); }

} // namespace rvx
