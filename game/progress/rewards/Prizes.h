/// Finds what rewards can unlock: looks, singers, stages, music and weeks.
#pragma once

#include "game/content/RewardData.h"

namespace rvx {

struct Prize {
    std::string id;
    bool isOwned;
    engine::SpriteRef icon;
    std::string message;     ///< a sentence, for prizes without a picture
    std::string_view prefix; ///< the prefix of its key in the stored settings
    bool isWeek = false;
    std::string name;    ///< for prizes with a picture
    bool isDrawn = true; ///< can be won at random; if false, only by rewards that name its id
    bool isLook = false; ///< a singer or look that can be used at once

    void Unlock() const;
    void PutOn() const; ///< selects the singer or look, as the dressing room does
};

/// Returns what the reward can unlock and the player doesn't own yet: the prize that the reward names, or else all that
/// can be won of its kind. Empty if the configuration disables this kind.
std::vector<Prize> PrizesLeft(const RewardData& reward);
/// Returns false if the player already owns everything that the reward could unlock. Always true for coins and items.
bool BringsSomething(const RewardData& reward);

} // namespace rvx
