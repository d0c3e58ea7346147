/// The boosts that the player has chosen for the next play. It uses them up when its music starts; until then they are
/// still stored. They end with the play, however it ends.
#pragma once

#include "game/data/BoostItemType.h"

namespace rvx {

struct BoostEffectState {
    static inline bool isHealthBoost = false;
    static inline bool isSpeedDownBoost = false; ///< nothing in the play asks for these two
    static inline bool isSpeedUpBoost = false;
    static inline bool isGhostTapBoost = false;  ///< presses where no note is cost nothing
    static inline bool isDuzorAvozBoost = false; ///< its lucky star has yet to come
    static inline bool isSpeedBoost = false;
    static inline float speedBoostRate = 1; ///< as the slider stands, also while the boost is off

    static bool& IsChosen(BoostItemType type);
    /// How many there are besides the chosen one.
    static int CountLeft(BoostItemType type);
    static bool HelpsInMode(BoostItemType type);
    /// Those that help. Once in each play: a pause may start the music again.
    static void UseUp();

    // 1 in a play that doesn't use the boost up
    static float GetHealthRate();
    static float GetSpeedRate(); ///< of the notes' speed, and of the points for short notes
    static void ResetBoosts();

private:
    static inline bool areUsedUp = false;
};

} // namespace rvx
