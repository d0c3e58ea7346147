/// The states of a figure and the transitions between them. docs/animation.md shows an example.
#pragma once

#include "engine/motion/AnimationClip.h"

namespace engine {

struct AnimatorParameter {
    enum class Kind : uint8_t {
        Trigger, ///< stays set until a transition uses it
        Flag,
        Number,
    };
    std::string name;
    Kind kind = Kind::Trigger;
    float value = 0; ///< initial value
};

struct AnimatorCondition {
    enum class Test : uint8_t { IsSet, IsNotSet, Equal, NotEqual, Less, Greater, AtMost, AtLeast };
    size_t parameter = 0;
    Test test = Test::IsSet;
    float value = 0;

    bool Holds(float present) const;
};

struct AnimatorTransition {
    void Describe(Describer&);

    size_t to = 0; ///< the state's number in its layer
    std::vector<AnimatorCondition> conditions;
    float after = -1;        ///< the earliest time, in lengths of the clip; below 0: any time
    float blend = 0;         ///< seconds
    Ease ease = Ease::Unset; ///< of the blend
};

struct AnimatorState {
    void Describe(Describer&);

    std::string name;
    AssetRef<AnimationClip> clip;
    float speed = 1;
    std::string speedBy; ///< a number parameter that multiplies the speed
    std::vector<AnimatorTransition> transitions;
};

struct AnimatorLayer {
    std::string name;
    std::vector<AnimatorState> states;           ///< the first one is the initial state
    std::vector<AnimatorTransition> transitions; ///< from any state
};

class AnimatorController : public Asset, public ReadsLines {
public:
    void Describe(Describer&);
    void ReadLines(const Node& file, FieldReader& reader) override;

    std::string clips; ///< folder in which a state finds the clip of its name
    std::vector<AnimatorParameter> parameters;
    std::vector<AnimatorLayer> layers; ///< later layers override earlier ones

    /// Returns the number of the parameter, or -1 if there is none.
    int FindParameter(std::string_view parameter) const;
    /// Returns each clip once, in the order of the states.
    std::vector<AssetRef<AnimationClip>> Clips() const;
    AssetRef<AnimationClip> FindClip(std::string_view clip) const;
};

} // namespace engine
