/// One step of a sequence that a character plays: an animation by its name, and when.
#pragma once

#include <string>

namespace engine {
class Describer;
}

namespace rvx {

struct AnimationData {
    void Describe(engine::Describer&);

    std::string animationName;
    float time = 0; ///< seconds from the start of the sequence
};

} // namespace rvx
