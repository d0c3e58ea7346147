/// A movement of a figure: what its parts do over time, and what is called meanwhile. docs/animation.md shows one.
#pragma once

#include "engine/motion/AnimatedValue.h"
#include "engine/motion/Ease.h"
#include "engine/object/Asset.h"
#include "engine/scene/DataAsset.h"

#include <vector>

namespace engine {

struct AnimationKey {
    float time = 0;
    AnimatedValue value;
    Ease ease = Ease::InOutSine; ///< on the way to this key
};

struct AnimationTrack {
    AnimatedTarget target;
    std::vector<AnimationKey> keys; ///< by time, at least one

    /// The key that holds, or the numbers between two.
    const AnimatedValue& At(float time, AnimatedValue& between) const;
};

/// Calls a method of the components on the animated object.
struct AnimationEvent {
    float time = 0;
    std::string method;
    Argument argument;
    std::string object;     ///< path of the argument when that is an object of the figure
    bool isForeign = false; ///< may only call what is open to downloaded content
};

class AnimationClip : public Asset, public ReadsLines {
public:
    void Describe(Describer&);
    void ReadLines(const Node& file, FieldReader& reader) override;

    float length = 0; ///< seconds; files may leave it out, then the last key ends it
    bool loop = false;
    std::vector<AnimationTrack> tracks;
    std::vector<AnimationEvent> events; ///< by time
};

} // namespace engine
