/// The effect at the tap area when a note is hit: particles in the colour of the lane, and other triggers that the look
/// defines.
#pragma once

#include "engine/view/Particles.h"
#include "game/core/DoTrigger.h"

#include <string>
#include <vector>

namespace rvx {

class TouchEffect : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Particles> particle; ///< on the same object
    std::vector<engine::Color> colorLane;
    // One trigger for each lane. If there are exactly 8, each lane has two (`lane` and `lane + 4`), and one of them is
    // chosen at random.
    TriggerList listTrigger, listTriggerLongStart, listTriggerLongEnd;
    TriggerList listTriggerStop;
    float time = 1;             ///< seconds until it may be reused for another note
    std::string id = "default"; ///< id of its pool; each look has its own

    /// Lanes count from 0. Lane 4 counts as lane 0.
    void Play(int lane);
    void PlayLongStart(int lane);
    void PlayLongEnd(int lane);
    void Stop(int index);
    void SetColorId(int lane);
    /// Flips the particles vertically if notes rise.
    void SetEffectDirection(bool isUpward);
};

} // namespace rvx
