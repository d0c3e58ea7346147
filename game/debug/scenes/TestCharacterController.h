/// Moves a character by keys, without a song: the arrows hold, sing or miss, as 0, 1 and 2 have chosen, and keys of the
/// scene play named animations. It dances to the beat ticker on the same object.
#pragma once

#include "engine/motion/Animator.h"
#include "game/stage/characters/Character.h"

namespace rvx {

class TestCharacterController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<Character> character;
    engine::Ref<engine::Animator> animator; ///< plays the named animations when there is no character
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
