/// Short buzzes that fingers feel: on this side of the glass those of a game pad, if there is one.
#pragma once

namespace engine {

struct Haptics {
    static inline bool isOn = true; ///< the player's option

    static bool CanBeFelt(); ///< there is a game pad that shakes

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
