/*
 * Reads clips from the lines of their files and computes the value of a track at a given time.
 * AnimationClip::ReadLines goes through the lines, LineReader turns the fields of each into keys
 * or events, and WhyNot words the message for a name that can't be animated. Mistakes go to the
 * messages of the FieldReader, and reading continues with the next item. AnimationTrack::At relies
 * on what the reader ensures: at least one key, and times that increase.
 */
#include "engine/motion/AnimationClip.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/scene/FieldReader.h"

#include <algorithm>

namespace engine {

DESCRIBE(AnimationClip)
{
    OPEN_CLASS()
    FIELDS(length, loop)
}

// Finds the first key later than `time` by binary search and blends from the key before it. The
// result refers either to a key or to `between`, so it is valid only until one of them changes.
const AnimatedValue& AnimationTrack::At(float time, AnimatedValue& between) const
{
    auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                 [](float wanted, const AnimationKey& key) { return wanted < key.time; });
    // Before the first key, the value of that key holds. This needs a key to exist, which is why
    // ReadLines drops tracks without any.
    if (next == keys.begin())
        return next->value;
    const AnimationKey& last = next[-1];
    // At the exact time of a key, `next` is already the one behind it, so a step shows its new
    // value from that moment on.
    if (next == keys.end() || target.IsStep())
        return last.value;
    // The ease of the later key shapes the way to it. With keys at 0.5 and 1.5, time 0.75 gives
    // 0.25 before easing. Since times increase strictly, the divisor is never zero.
    float part = Eased(next->ease, (time - last.time) / (next->time - last.time));
    for (size_t i = 0; i < between.numbers.size(); ++i)
        between.numbers[i] = Lerp(last.value.numbers[i], next->value.numbers[i], part);
    return between;
}

namespace {

constexpr std::string_view EventsWord = "events";

/// Reads the keys of a line, such as `0=0 0.25=OutBack(12) 0.5=0 ease=InQuad`.
class LineReader {
public:
    LineReader(const Node& line, FieldReader& reader) : line(line), reader(reader) {}

    // Calls `read` for each valid time, from left to right, and reports the others. In `0=1 0.5=2
    // 0.5=3`, the third is reported. A rejected time doesn't change `last`, so the next one is
    // compared with the last accepted time.
    template<class F> void EachMoment(F&& read)
    {
        // Lies below every allowed time, so that a first key at 0 is accepted.
        float last = -1;
        for (const Node& node : line.fields) {
            if (node.key == "ease")
                continue;
            std::optional<float> time = ParseFloatStrict(node.key);
            if (!time || *time < 0)
                reader.Messages().Add(node, "expected a time in seconds before the \"=\"");
            else if (*time <= last)
                reader.Messages().Add(node, "times must increase from left to right");
            else
                read(last = *time, node);
        }
    }

    Ease ReadEase(const Node& node, Ease otherwise)
    {
        reader.ReadValue(node, TypeOf<Ease>(), &otherwise);
        return otherwise;
    }

    /// A single number is an angle about z, or the scale of both axes.
    bool ReadValue(const Node& node, const AnimatedTarget& target, AnimatedValue& value)
    {
        bool isTurn = target.property == AnimatedProperty::Rotation;
        // 90 as a rotation becomes (0, 0, 90), and 2 as a scale becomes (2, 2). Nodes of other
        // kinds are read below, by the type itself.
        if (node.kind == Node::Kind::Word && (isTurn || target.property == AnimatedProperty::Scale)) {
            float number = 0;
            bool isRead = reader.ReadValue(node, TypeOf<float>(), &number);
            value.numbers = isTurn ? std::array{0.0f, 0.0f, number, 0.0f} : std::array{number, number, 0.0f, 0.0f};
            return isRead;
        }
        if (target.type->kind == Kind::Text)
            return reader.ReadValue(node, *target.type, &value.text);
        if (target.type->kind == Kind::Resource)
            return reader.ReadValue(node, *target.type, &value.sprite);
        // The value is first read in its own type and then converted. The room is just enough for
        // the four floats of a colour, so a type that is added to CanAnimate must fit into 16
        // bytes or get a branch above.
        alignas(16) char room[16] = {}; // all other types consist of numbers
        bool isRead = reader.ReadValue(node, *target.type, room);
        value = ReadAnimated(*target.type, room);
        return isRead;
    }

    AnimationTrack ReadTrack(const AnimatedTarget& target)
    {
        AnimationTrack track{target, {}};
        // An ease for the whole line may stand anywhere in it, and applies to the keys that name
        // none themselves.
        const Node* common = line.Field("ease");
        Ease ease = common ? ReadEase(*common, Ease::InOutSine) : Ease::InOutSine;
        EachMoment([&](float time, const Node& node) {
            AnimationKey key{time, {}, ease};
            // A word with one field is an ease around a value: in `0.25=OutBack(12)`, the word is
            // OutBack and its field is 12.
            bool hasEase = node.kind == Node::Kind::Word && node.fields.size() == 1;
            if (hasEase) {
                // The copy loses its field, so that only the name of the ease is left to read.
                Node word = node;
                word.fields.clear();
                key.ease = ReadEase(word, ease);
            }
            // A key without a readable value is left out, so the track can end up empty.
            if (ReadValue(hasEase ? node.fields[0] : node, target, key.value))
                track.keys.push_back(std::move(key));
        });
        return track;
    }

    AnimationEvent ReadEvent(float time, const Node& node)
    {
        AnimationEvent event{time, node.text, {}, "", reader.Content().IsForeign()};
        if (node.kind != Node::Kind::Word)
            reader.Messages().Add(node, "expected a call: Method or Method(argument)");
        else if (!node.fields.empty())
            ReadArgument(node.fields[0], event);
        return event;
    }

private:
    // Tries the forms from the narrowest to the widest: yes and no become flags, 3 an int and not
    // a float, and what fits nothing else stays a text. A Text node is never converted, so a
    // quoted form of these words keeps its meaning as text. `object:Arm` leaves the reference
    // empty and stores the path "Arm" in the event.
    void ReadArgument(const Node& node, AnimationEvent& event)
    {
        const std::string& text = node.text;
        if (node.kind == Node::Kind::Text)
            event.argument = text;
        else if (text == "yes" || text == "no")
            event.argument = text == "yes";
        else if (std::optional<int> whole = ParseInt(text))
            event.argument = *whole;
        else if (std::optional<float> number = ParseFloatStrict(text))
            event.argument = *number;
        else if (text.starts_with("object:"))
            event.argument = Ref<Managed>(), event.object = text.substr(7);
        else if (text.starts_with("asset:")) {
            // The copy loses the prefix, so that the rest can be read like the path of any asset.
            Node path = node;
            path.text = text.substr(6);
            AssetRef<Asset> asset;
            reader.ReadValue(path, TypeOf<AssetRef<Asset>>(), &asset);
            event.argument = asset;
        } else
            event.argument = text;
    }

    const Node& line;
    FieldReader& reader;
};

/// Returns what is wrong with the first word of a line.
std::string WhyNot(std::string_view text)
{
    size_t dot = text.rfind('.'), colon = text.rfind(':');
    // The opposite of the test in AnimatedTarget::Parse, so both agree on which texts name a
    // field. For `Lamp:Light.strength`, the message below speaks of "Light.strength".
    if (colon == std::string_view::npos || dot == std::string_view::npos || colon > dot) {
        std::string_view word = text.substr(dot == std::string_view::npos ? 0 : dot + 1);
        std::vector<std::string_view> known = AnimatedTarget::Words();
        // Lines of events aren't in the table of properties, so their word is added for the
        // suggestion.
        known.push_back(EventsWord);
        return "clips write fields as Part:Class.field and can't change \"" + std::string(word) + "\"" +
               Suggestion(word, known);
    }
    return "no class has a field \"" + std::string(text.substr(colon + 1)) + "\" that clips can change";
}

} // namespace

void AnimationClip::ReadLines(const Node& file, FieldReader& reader)
{
    // The latest time of any key or event, which becomes the length if none is given.
    float last = 0;
    for (const Node& line : file.children) {
        LineReader lineReader(line, reader);
        if (!line.children.empty())
            reader.Messages().Add(line.children[0], "a line of a clip can't have lines below it");
        if (line.text == EventsWord) {
            lineReader.EachMoment([&](float time, const Node& node) {
                events.push_back(lineReader.ReadEvent(time, node));
                last = std::max(last, time);
            });
            continue;
        }
        AnimatedTarget target = AnimatedTarget::Parse(line.text);
        if (target.property == AnimatedProperty::None) {
            reader.Messages().Add(line, WhyNot(line.text));
            continue;
        }
        // Parse finds classes without asking whether this clip may use them, so the reader is
        // asked here, before the track is kept.
        if (target.component && !reader.FindClassFor(line, target.component->name, ClassOf<Component>()))
            continue;
        AnimationTrack track = lineReader.ReadTrack(target);
        if (line.fields.empty())
            reader.Messages().Add(line, "keys are missing: 0=value 0.5=value");
        if (track.keys.empty())
            continue;
        last = std::max(last, track.keys.back().time);
        tracks.push_back(std::move(track));
    }
    // A clip can have several lines of events whose times overlap. Events at the same time keep
    // their order in the file.
    std::stable_sort(events.begin(), events.end(), [](auto& a, auto& b) { return a.time < b.time; });
    // Written this way, the test also replaces a negative length and NaN.
    if (!(length > 0))
        length = last;
    constexpr float Shortest = 0.001f;
    // A length of 0 is left alone; a clip gets it if it has nothing later than 0. A length of
    // 0.0005 is reported and raised to 0.001.
    if (length > 0 && length < Shortest) {
        reader.Messages().Add(file, "a clip must last at least 0.001 seconds");
        length = Shortest;
    }
}

} // namespace engine
