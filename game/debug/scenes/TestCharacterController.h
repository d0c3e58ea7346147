/// Moves a character by keys, without a song. The keys 0, 1 and 2 choose whether the arrow keys hold notes, sing or
/// miss. Other keys, which the scene sets, play named animations. The character dances to the BPMTick on the same
/// object.
#pragma once

#include "engine/motion/Animator.h"
#include "game/stage/characters/Character.h"

namespace rvx {

class TestCharacterController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<Character> character;
    engine::Ref<engine::Animator> animator; ///< plays the named animations if there is no character
    bool isSingMode = false, isMissMode = false;
    std::vector<std::string> specialAnims{"jump"};
    std::vector<std::string> specialKeys{"Space"};

    void OnStarted() override;
    void OnFrame() override;

private:
    void ChooseMode();
    void PressLane(int lane);
    void PlaySpecial(const std::string& name);
};

} // namespace rvx
