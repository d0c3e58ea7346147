/*
 * Gives the engine the names of the reward types and the fields of a reward, and picks the
 * description to show.
 */
#include "game/content/RewardData.h"

#include "engine/object/Describe.h"
#include "game/data/SettingController.h"

namespace rvx {

// Assets write a type by its name, as in rewardType=GET_COIN, so renaming a constant also affects
// the files that use it.
DESCRIBE_ENUM(RewardType, UNLOCK_SONG_FREE_PLAY, UNLOCK_SONG_BRINDLE, UNLOCK_SONG_SHOOTING_GAME, UNLOCK_SONG_TWO_JIVLER,
              UNLOCK_SONG_CHARACTER_TEST, UNLOCK_SONG_RANDOM_MODE, UNLOCK_CHARACTER_BF, UNLOCK_CHARACTER_GF,
              UNLOCK_CHARACTER_OP, UNLOCK_NOTE, UNLOCK_BACKGROUND, UNLOCK_MUSIC_SONG, GET_COIN, GET_ITEM,
              UNLOCK_TOUCH_EFFECT, UNLOCK_COMBO_TEXT, UNLOCK_HEALTH_BAR, UNLOCK_WEEK, UNLOCK_COMBO_TEXT_EACH_TURN)

DESCRIBE(RewardData)
{
    FIELDS(id, rewardType, num, title, description, descriptions, specialRewardId, icon)
    OPEN_CLASS() // because downloaded events contain rewards
}

const std::string& RewardData::Description() const
{
    // The text is chosen at each call and not stored here, so a change of the language needs no
    // update of the reward.
    return SettingController::InCurrentLanguage(descriptions, description);
}

} // namespace rvx
