/// A movement of a figure: how its parts change over time, and which methods are called meanwhile. docs/animation.md
/// shows an example.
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
    std::vector<AnimationKey> keys; ///< sorted by time; at least one

    /// Returns the value at this time. If it lies between two keys, it is computed in `between`.
    const AnimatedValue& At(float time, AnimatedValue& between) const;
};

/// A call of a method of the components on the animated object.
struct AnimationEvent {
    float time = 0;
    std::string method;
    Argument argument;
    std::string object;     ///< path of the argument, if it is an object of the figure
    bool isForeign = false; ///< may only call what is open to downloaded content
};

class AnimationClip : public Asset, public ReadsLines {
public:
    void Describe(Describer&);
    void ReadLines(const Node& file, FieldReader& reader) override;

    float length = 0; ///< seconds. By default, the clip ends with its last key or event
    bool loop = false;
    std::vector<AnimationTrack> tracks;
    std::vector<AnimationEvent> events; ///< sorted by time
};

} // namespace engine
