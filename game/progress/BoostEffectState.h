/// The boosts that the player has chosen for the next play. They are used up when its music starts, and stay stored
/// until then. The choice ends with the play, whether it is finished, lost or left.
#pragma once

#include "game/data/BoostItemType.h"

namespace rvx {

struct BoostEffectState {
    static inline bool isHealthBoost = false;
    static inline bool isSpeedDownBoost = false; ///< unused, like isSpeedUpBoost
    static inline bool isSpeedUpBoost = false;
    static inline bool isGhostTapBoost = false;  ///< presses without a note have no penalty
    static inline bool isDuzorAvozBoost = false; ///< false again when its lucky star falls
    static inline bool isSpeedBoost = false;
    static inline float speedBoostRate = 1; ///< the value of the slider, even if the boost isn't chosen

    static bool& IsChosen(BoostItemType type);
    /// Returns how many boosts of this type the player has, without the chosen one.
    static int CountLeft(BoostItemType type);
    static bool HelpsInMode(BoostItemType type);
    /// Takes the chosen boosts that have an effect in this play from the player's stored ones. Only the first call in a
    /// play does so, because the music may start again after a pause.
    static void UseUp();

    // Both return 1 if the boost isn't chosen or has no effect in this play.
    static float GetHealthRate();
    static float GetSpeedRate(); ///< a factor for the speed of the notes and for the points of short notes
    static void ResetBoosts();

private:
    static inline bool areUsedUp = false;
};

} // namespace rvx
