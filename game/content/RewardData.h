/// A reward for players. Achievements, daily rewards and events refer to it:
///
///     # content/rewards/coins-50.asset
///     RewardData  id=coins-50  rewardType=GET_COIN  num=50  icon=ui/item/coin  description="50 coins"
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Asset.h"

#include <string>
#include <vector>

namespace rvx {

/// Data files can contain these numbers, so they must not change.
enum class RewardType {
    UNLOCK_SONG_FREE_PLAY, ///< this type and the next five can't unlock songs yet: players get coins instead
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

    std::string id; ///< also the id of the item, if specialRewardId is empty
    RewardType rewardType{};
    int num = 0; ///< number of coins or items, or how many things are unlocked at most
    std::string title;
    std::string description;
    std::vector<std::string> descriptions; ///< by language
    std::string specialRewardId;           ///< the id of a certain thing or item; empty: any thing that is still locked
    engine::SpriteRef icon;

    const std::string& Description() const;
};

} // namespace rvx
