/// Lets an animation stand where the player's health stands: empty at its start, full at its end.
#pragma once

#include "engine/motion/Animator.h"

#include <string>

namespace rvx {

class HealthBarAnimation : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Animator> animator;
    std::string animationName;    ///< a state of its first layer
    bool runWhenIncrease = true;  ///< follows when the health rises
    bool runWhenDescrease = true; ///< and when it falls
    bool isReverse = false;       ///< full at its start
    float shownValue = -1;        ///< share of the health; -1 before the first frame of the play

    void OnFrame() override;
};

} // namespace rvx
