/// Short vibrations that players feel in their fingers. They need a game pad.
#pragma once

namespace engine {

struct Haptics {
    static inline bool isOn = true; ///< the player's option

    static bool CanBeFelt(); ///< true if there is a game pad that can vibrate

    static void Selection();
    static void Success();
    static void Warning();
    static void Failure();
    static void LightImpact();
    static void MediumImpact();
    static void HeavyImpact();
    static void RigidImpact();
    static void SoftImpact();
};

} // namespace engine
