/// The states of a figure and the ways between them. docs/animation.md shows one.
#pragma once

#include "engine/motion/AnimationClip.h"

namespace engine {

struct AnimatorParameter {
    enum class Kind : uint8_t {
        Trigger, ///< stays set until a transition takes it
        Flag,
        Number,
    };
    std::string name;
    Kind kind = Kind::Trigger;
    float value = 0; ///< at the start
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
    float after = -1;        ///< not before so many lengths of the clip; below 0 = at any time
    float blend = 0;         ///< seconds
    Ease ease = Ease::Unset; ///< of the blend
};

struct AnimatorState {
    void Describe(Describer&);

    std::string name;
    AssetRef<AnimationClip> clip;
    float speed = 1;
    std::string speedBy; ///< a number that the speed is multiplied with
    std::vector<AnimatorTransition> transitions;
};

struct AnimatorLayer {
    std::string name;
    std::vector<AnimatorState> states;           ///< it starts with the first
    std::vector<AnimatorTransition> transitions; ///< from any state
};

class AnimatorController : public Asset, public ReadsLines {
public:
    void Describe(Describer&);
    void ReadLines(const Node& file, FieldReader& reader) override;

    std::string clips; ///< the folder of the states' clips, where each has its state's name
    std::vector<AnimatorParameter> parameters;
    std::vector<AnimatorLayer> layers; ///< later ones lie over earlier ones

    /// Its number, or -1.
    int FindParameter(std::string_view parameter) const;
    /// Each clip once, in order of the states.
    std::vector<AssetRef<AnimationClip>> Clips() const;
    AssetRef<AnimationClip> FindClip(std::string_view clip) const;
};

} // namespace engine
