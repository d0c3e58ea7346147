/*
 * Builds a controller from the lines of its file, and finds parameters and clips in it. ReadLines
 * has ControllerReader read the parameters first and then the layers, and in each layer the states
 * before the transitions. This order is needed because conditions and transitions store positions
 * in these lists instead of names, so the lists must be filled before they are searched. Mistakes
 * are reported to the FieldReader, and reading goes on.
 */
#include "engine/motion/AnimatorController.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/scene/FieldReader.h"

#include <algorithm>
#include <fmt/core.h>

namespace engine {

DESCRIBE(AnimatorController)
{
    OPEN_CLASS()
    FIELDS(clips)
}

DESCRIBE(AnimatorState) { FIELDS(clip, speed, speedBy) }

DESCRIBE(AnimatorTransition) { FIELDS(after, blend, ease) }

// The first two tests ignore `value`, so a number can serve as a flag: 3 counts as set. Equal and
// NotEqual compare floats exactly, which suits whole numbers better than computed fractions.
bool AnimatorCondition::Holds(float present) const
{
    switch (test) {
    case Test::IsSet:
        return present != 0;
    case Test::IsNotSet:
        return present == 0;
    case Test::Equal:
        return present == value;
    case Test::NotEqual:
        return present != value;
    case Test::Less:
        return present < value;
    case Test::Greater:
        return present > value;
    case Test::AtMost:
        return present <= value;
    case Test::AtLeast:
        return present >= value;
    }
    return false;
}

// Returns the position in `parameters`, or -1. If a name occurs twice, the first one counts.
int AnimatorController::FindParameter(std::string_view parameter) const
{
    for (size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].name == parameter)
            return int(i);
    return -1;
}

// Returns each clip once, in the order in which the layers and states first use it. States without
// a clip are skipped.
std::vector<AssetRef<AnimationClip>> AnimatorController::Clips() const
{
    std::vector<AssetRef<AnimationClip>> found;
    for (const AnimatorLayer& layer : layers)
        for (const AnimatorState& state : layer.states)
            if (state.clip && std::find(found.begin(), found.end(), state.clip) == found.end())
                found.push_back(state.clip);
    return found;
}

// Compares the name of the clip, not that of the state that plays it, and finds only clips that a
// state uses.
AssetRef<AnimationClip> AnimatorController::FindClip(std::string_view clip) const
{
    for (const AssetRef<AnimationClip>& candidate : Clips())
        if (candidate->name == clip)
            return candidate;
    return nullptr;
}

namespace {

// A line with this word is not a state: the transitions below it belong to the whole layer. So no
// state can have this name.
constexpr std::string_view AnyState = "any";

class ControllerReader {
public:
    ControllerReader(AnimatorController& controller, FieldReader& reader) : controller(controller), reader(reader) {}

    void ReadParameters(const Node& line)
    {
        for (const Node& node : line.fields) {
            // For `trigger`, kind and value keep their defaults.
            AnimatorParameter parameter{node.key};
            if (node.text == "yes" || node.text == "no") {
                parameter.kind = AnimatorParameter::Kind::Flag;
                parameter.value = node.text == "yes";
            } else if (std::optional<float> number = ParseFloatStrict(node.text)) {
                parameter.kind = AnimatorParameter::Kind::Number;
                parameter.value = *number;
            } else if (node.text != "trigger")
                reader.Messages().Add(node, "expected trigger, yes, no or a number");
            // A parameter with a wrong value is reported but added all the same, so that
            // conditions that name it don't cause further messages.
            controller.parameters.push_back(parameter);
        }
    }

    /// Reads the states first, because transitions may lead to later ones.
    void ReadLayer(const Node& line)
    {
        AnimatorLayer layer{line.text};
        for (const Node& node : line.children)
            if (node.text != AnyState)
                layer.states.push_back(ReadState(node));
        // A layer that has only `any` below it counts as empty too. It is reported and not added.
        if (layer.states.empty())
            return reader.Messages().Add(line, "a layer needs states below it");
        // Moves through the states in step with the lines, since the loop above added one for each
        // line except `any`. With the lines Idle, any and Run, the transitions below Run go to the
        // state at 1.
        size_t state = 0;
        for (const Node& node : line.children) {
            auto& ways = node.text == AnyState ? layer.transitions : layer.states[state++].transitions;
            for (const Node& way : node.children)
                ways.push_back(ReadTransition(way, layer));
        }
        controller.layers.push_back(std::move(layer));
    }

private:
    AnimatorState ReadState(const Node& node)
    {
        AnimatorState state{node.text};
        Node fields = node;
        // The lines below a state are its transitions, which ReadLayer reads later, so they are
        // kept from ReadFields.
        fields.children.clear();
        // A state that names no clip gets the one with its own name below `clips`: with `clips` as
        // Hero, the state Run plays Hero/Run. The field is added to the copy as if it stood in the
        // file, so ReadFields treats it like the others.
        if (!controller.clips.empty() && !node.Field("clip")) {
            Node clip = node;
            clip.kind = Node::Kind::Word;
            clip.key = "clip";
            clip.text = controller.clips + "/" + node.text;
            clip.fields.clear();
            fields.fields.push_back(clip);
        }
        reader.ReadFields(fields, ClassOf<AnimatorState>(), &state);
        // Called only for its message about an unknown name. The state keeps the name, not the
        // position.
        if (!state.speedBy.empty())
            FindParameter(*node.Field("speedBy"), state.speedBy);
        return state;
    }

    AnimatorTransition ReadTransition(const Node& node, const AnimatorLayer& layer)
    {
        AnimatorTransition way;
        std::vector<std::string_view> names;
        for (const AnimatorState& state : layer.states)
            names.push_back(state.name);
        // `names` has the same order as the states, so a position in it is also one in the layer.
        // All states are known by now, so a transition may lead to an earlier state, a later one
        // or its own.
        auto found = std::find(names.begin(), names.end(), node.text);
        if (found == names.end())
            reader.Messages().Add(node, fmt::format("no state \"{}\"{}", node.text, Suggestion(node.text, names)));
        else
            way.to = size_t(found - names.begin());

        Node fields = node;
        // `when` is not among the described fields of a transition. It is taken out of the copy
        // here and read from the original node below.
        std::erase_if(fields.fields, [](const Node& field) { return field.key == "when"; });
        reader.ReadFields(fields, ClassOf<AnimatorTransition>(), &way);
        // A transition with neither `when` nor `after` gets 1 for `after`. If it has only
        // conditions, `after` keeps its default.
        if (const Node* when = node.Field("when")) {
            // A single condition is the node itself, while those of a list are its fields.
            if (when->kind != Node::Kind::List)
                way.conditions.push_back(ReadCondition(*when));
            for (const Node& condition : when->fields)
                way.conditions.push_back(ReadCondition(condition));
        } else if (!node.Field("after"))
            way.after = 1;
        return way;
    }

    size_t FindParameter(const Node& node, std::string_view name)
    {
        // If the name is unknown, the result is -1, which the cast below turns into the largest
        // size_t, a position that no list reaches.
        int found = controller.FindParameter(name);
        std::vector<std::string_view> names;
        for (const AnimatorParameter& parameter : controller.parameters)
            names.push_back(parameter.name);
        if (found < 0)
            reader.Messages().Add(node, fmt::format("no parameter \"{}\"{}", name, Suggestion(name, names)));
        return size_t(found); // an unknown parameter gets a number with which the condition is false
    }

    /// Reads a condition such as `Jump`, `!Asleep` or `Combo>=10`.
    AnimatorCondition ReadCondition(const Node& node)
    {
        using Test = AnimatorCondition::Test;
        // The order matters, because the first sign that is found splits the text. If "=" came
        // before ">=", `Combo>=10` would be split into the name `Combo>` and 10.
        constexpr std::pair<std::string_view, Test> signs[] = {{"<=", Test::AtMost},   {">=", Test::AtLeast},
                                                               {"!=", Test::NotEqual}, {"=", Test::Equal},
                                                               {"<", Test::Less},      {">", Test::Greater}};
        std::string_view text = node.text;
        AnimatorCondition condition;
        // Only a "!" at the start negates. The one in `Combo!=3` is found as part of a sign below.
        if (text.starts_with('!')) {
            condition.test = Test::IsNotSet;
            text.remove_prefix(1);
        }
        for (auto [sign, test] : signs) {
            size_t place = text.find(sign);
            if (place == std::string_view::npos)
                continue;
            // In `Combo>=10`, the sign is at 5 and has two characters, so the number starts at 7
            // and the name is what stands before 5.
            std::optional<float> number = ParseFloatStrict(text.substr(place + sign.size()));
            if (!number)
                reader.Messages().Add(node, "expected a number behind the sign");
            condition.test = test;
            condition.value = number.value_or(0);
            text = text.substr(0, place);
            break;
        }
        // By now, `text` is the bare name. A condition such as `Jump`, with neither "!" nor a
        // sign, keeps the default test.
        condition.parameter = FindParameter(node, text);
        return condition;
    }

    AnimatorController& controller;
    FieldReader& reader;
};

} // namespace

void AnimatorController::ReadLines(const Node& file, FieldReader& reader)
{
    ControllerReader lines(*this, reader);
    // Goes through the file twice, so that the parameters may also stand below the layers that use
    // them. Each line with another word is a layer.
    for (const Node& line : file.children)
        if (line.text == "parameters")
            lines.ReadParameters(line);
    for (const Node& line : file.children)
        if (line.text != "parameters")
            lines.ReadLayer(line);
}

} // namespace engine
