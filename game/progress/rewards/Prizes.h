/// What rewards can unlock: looks, singers, stages, music and weeks.
#pragma once

#include "game/content/RewardData.h"

namespace rvx {

struct Prize {
    std::string id;
    bool isOwned;
    engine::SpriteRef icon;
    std::string message;     ///< a sentence for what has no picture
    std::string_view prefix; ///< of its kind in the stored settings
    bool isWeek = false;
    std::string name;    ///< of what has a picture
    bool isDrawn = true; ///< else only rewards that name it bring it
    bool isLook = false; ///< which can be put on at once

    void Unlock() const;
    void PutOn() const; ///< as the dressing room does
};

/// What the reward can unlock: the one that it names, else any of its kind. None while the kind is switched off.
std::vector<Prize> PrizesLeft(const RewardData& reward);
/// False when the player has all that it could unlock. Coins and items always bring something.
bool BringsSomething(const RewardData& reward);

} // namespace rvx
