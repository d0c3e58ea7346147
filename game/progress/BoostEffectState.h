/// The boosts that the player has chosen for the next play. They end with it, however it ends, and are never stored.
#pragma once

namespace rvx {

struct BoostEffectState {
    static inline bool isHealthBoost = false;
    static inline bool isSpeedDownBoost = false; ///< nothing in the play asks for these two
    static inline bool isSpeedUpBoost = false;
    static inline bool isGhostTapBoost = false;  ///< presses where no note is cost nothing
    static inline bool isDuzorAvozBoost = false; ///< its lucky star has yet to come
    static inline bool isSpeedBoost = false;
    static inline float speedBoostRate = 1; ///< as the slider stands, also while the boost is off

    static float GetHealthRate();
    /// Of the notes' speed, and of the points for short notes.
    static float GetSpeedRate() { return isSpeedBoost ? speedBoostRate : 1; }
    static void ResetBoosts();
};

} // namespace rvx
