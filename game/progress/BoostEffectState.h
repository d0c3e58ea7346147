/// The boosts that the player has chosen. Only plays that start from a screen with boosts, such as the list of songs,
/// take them along. A boost is used up when the music starts, if it has an effect in this play. Until then it stays
/// chosen and stored.
#pragma once

#include "game/data/BoostItemType.h"

namespace rvx {

struct BoostEffectState {
    static inline bool isHealthBoost = false;
    static inline bool isSpeedDownBoost = false; ///< unused, like isSpeedUpBoost
    static inline bool isSpeedUpBoost = false;
    static inline bool isGhostTapBoost = false; ///< presses without a note have no penalty
    static inline bool isDuzorAvozBoost = false;
    static inline bool isSpeedBoost = false;
    static inline float speedBoostRate = 1; ///< the value of the slider, also while a play uses the boost

    static bool& IsChosen(BoostItemType type);
    /// Returns how many boosts of this type the player has, without the chosen one.
    static int CountLeft(BoostItemType type);
    static bool HelpsInMode(BoostItemType type);
    static void ResetBoosts(); ///< cancels the choice

    // For one play

    /// Takes the chosen boosts along. Screens that show them call it after `SongRun::StartGame`.
    static void TakeChosen();
    static void BeginPlay(); ///< a replay loses the boosts that were used up before
    /// Returns whether the play has the boost, and the boost has an effect in it.
    static bool Works(BoostItemType type);
    /// Takes the boosts that work from the player's stored ones, once. Later calls in the same play do nothing.
    static void UseUp();

    // Both return 1 if the boost doesn't work in this play.
    static float GetHealthRate();
    static float GetSpeedRate(); ///< a factor for the speed of the notes and for the points of short notes
};

} // namespace rvx
