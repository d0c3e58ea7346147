/// The splash where a note is hit: particles in the colour of the lane, and whatever the look triggers besides.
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
    // One for each lane. With exactly 8 there are two for each, and one of them is drawn: lane + 4 is the other.
    TriggerList listTrigger, listTriggerLongStart, listTriggerLongEnd;
    TriggerList listTriggerStop;
    float time = 1;             ///< seconds after which it may be used for another note
    std::string id = "default"; ///< its pool: different looks have different ids

    /// All lanes count from 0; 4 is 0 again.
    void Play(int lane);
    void PlayLongStart(int lane);
    void PlayLongEnd(int lane);
    void Stop(int index);
    void SetColorId(int lane);
    /// Turns it over where notes rise.
    void SetEffectDirection(bool isUpward);
};

} // namespace rvx
