/// While it is on, the player's notes are hit by themselves. Fingers still count.
#pragma once

namespace rvx {

struct AutoPlaySkill {
    static inline bool TRIGGERED_AUTO_PLAY = false;
};

} // namespace rvx
