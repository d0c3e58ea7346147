/// What somebody gets who has earned it. Achievements, days and events name it:
///
///     # content/rewards/coins-50.asset
///     RewardData  id=coins-50  rewardType=GET_COIN  num=50  icon=ui/item/coin  description="50 coins"
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Asset.h"

#include <string>
#include <vector>

namespace rvx {

/// Stored in authored records: never change a number.
enum class RewardType {
    UNLOCK_SONG_FREE_PLAY, ///< the six kinds of songs bring only coins yet
    UNLOCK_SONG_BRINDLE,
    UNLOCK_SONG_SHOOTING_GAME,
    UNLOCK_SONG_TWO_JIVLER,
    UNLOCK_SONG_CHARACTER_TEST,
    UNLOCK_SONG_RANDOM_MODE,
    UNLOCK_CHARACTER_BF,
    UNLOCK_CHARACTER_GF,
    UNLOCK_CHARACTER_OP,
    UNLOCK_NOTE,
    UNLOCK_BACKGROUND,
    UNLOCK_MUSIC_SONG,
    GET_COIN,
    GET_ITEM,
    UNLOCK_TOUCH_EFFECT,
    UNLOCK_COMBO_TEXT,
    UNLOCK_HEALTH_BAR,
    UNLOCK_WEEK,
    UNLOCK_COMBO_TEXT_EACH_TURN,
};

class RewardData : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string id; ///< also that of the item, unless a special one is named
    RewardType rewardType{};
    int num = 0; ///< coins or items; of things to unlock the largest number at a time
    std::string title;
    std::string description;
    std::vector<std::string> descriptions; ///< by language
    std::string specialRewardId;           ///< exactly this one; empty: any that is still locked
    engine::SpriteRef icon;

    const std::string& Description() const;
};

} // namespace rvx
