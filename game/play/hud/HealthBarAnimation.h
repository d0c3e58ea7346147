/// Shows the player's health as a position in an animation. The start of the animation means no health, its end full
/// health.
#pragma once

#include "engine/motion/Animator.h"

#include <string>

namespace rvx {

class HealthBarAnimation : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Animator> animator;
    std::string animationName;    ///< a state in the first layer of the animator
    bool runWhenIncrease = true;  ///< follows the health when it rises
    bool runWhenDescrease = true; ///< follows the health when it falls
    bool isReverse = false;       ///< the start means full health
    float shownValue = -1;        ///< share of the health; -1 before the first frame of the play

    void OnFrame() override;
};

} // namespace rvx
