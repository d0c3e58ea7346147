/// Reads the fields that belong to an object itself: its flags, its position, its rectangle.
#include "engine/object/Describe.h"
#include "engine/scene/TreeBuilder.h"

#include <algorithm>
#include <fmt/core.h>
#include <optional>
#include <span>

namespace engine {

namespace {

/// A named part of the parent's rectangle along one axis, as fractions of its length.
struct Span {
    std::string_view name;
    // Equal values pin both anchors to one place, while 0 and 1 stretch the rectangle along the
    // axis.
    float from, to;
};
constexpr Span Horizontal[] = {{"left", 0, 0}, {"center", 0.5f, 0.5f}, {"right", 1, 1}, {"wide", 0, 1}};
constexpr Span Vertical[] = {{"bottom", 0, 0}, {"middle", 0.5f, 0.5f}, {"top", 1, 1}, {"tall", 0, 1}};

// The result points into one of the constant tables, so it stays valid. It is null for an unknown
// name.
const Span* Find(std::span<const Span> spans, std::string_view name)
{
    auto found = std::find_if(spans.begin(), spans.end(), [&](const Span& span) { return span.name == name; });
    return found == spans.end() ? nullptr : &*found;
}

/// Converts a name like "top-left", "top-wide" or "fill" to anchors. An axis that isn't named is centred.
bool FindCorners(std::string_view text, Vec2& low, Vec2& high)
{
    if (text == "fill")
        text = "wide-tall";
    // Each word sets one axis, in any order. "top-wide" first sets both y values to 1, then x to 0
    // and 1, which gives low {0, 1} and high {1, 1}. "top" alone leaves x at 0.5.
    low = high = {0.5f, 0.5f};
    while (!text.empty()) {
        size_t end = std::min(text.find('-'), text.size());
        const Span* horizontal = Find(Horizontal, text.substr(0, end));
        const Span* vertical = Find(Vertical, text.substr(0, end));
        if (horizontal) {
            low.x = horizontal->from;
            high.x = horizontal->to;
        } else if (vertical) {
            low.y = vertical->from;
            high.y = vertical->to;
        } else {
            return false;
        }
        // After the last word, `end + 1` is past the end, and remove_prefix must not be given more
        // than the size.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return true;
}

// Applies the fields of one line to one object. It holds only references, so it must not outlive
// the reader or the object.
class Placement {
public:
    Placement(FieldReader& reader, Object& object) : reader(reader), object(object), transform(object.transform) {}

    void Read(const Node& line);

private:
    // Derives the type description from T, so that it always fits the untyped pointer passed with
    // it.
    template<class T> bool ReadAs(const Node& node, T& value) { return reader.ReadValue(node, TypeOf<T>(), &value); }
    // Returns a copy, or a default shape if the transform has none. The methods below change the
    // copy and hand it back with SetShape, which keeps the values set by earlier fields.
    RectShape Shape() const { return transform.Shape() ? *transform.Shape() : RectShape{}; }

    void ReadActive(const Node& node)
    {
        bool active = true;
        if (ReadAs(node, active))
            object.SetActive(active);
    }
    void ReadTag(const Node& node) { ReadAs(node, object.tag); }
    void ReadLayer(const Node& node) { ReadAs(node, object.layer); }

    void ReadPivot(const Node& node)
    {
        RectShape shape = Shape();
        Vec2 high;
        // A pivot is a point, so both corners must agree: "top-left" gives {0, 1} twice, but
        // "top-wide" gives {0, 1} and {1, 1} and is reported.
        if (node.kind == Node::Kind::List)
            ReadAs(node, shape.pivot);
        else if (!FindCorners(node.text, shape.pivot, high) || shape.pivot != high)
            reader.Messages().Add(node, "the pivot must be a place such as top-left, or [0.5 1]");
        transform.SetShape(shape);
    }
    void ReadAnchors(const Node& node)
    {
        RectShape shape = Shape();
        // Serves only as four numbers here: width and height hold the upper anchor, not a size. [0
        // 0 1 1] gives anchorMin {0, 0} and anchorMax {1, 1}.
        Rect corners{shape.anchorMin.x, shape.anchorMin.y, shape.anchorMax.x, shape.anchorMax.y};
        Vec2 low, high;
        if (node.kind == Node::Kind::List ? ReadAs(node, corners) : FindCorners(node.text, low, high)) {
            bool isNamed = node.kind != Node::Kind::List;
            shape.anchorMin = isNamed ? low : Vec2{corners.x, corners.y};
            shape.anchorMax = isNamed ? high : Vec2{corners.width, corners.height};
        } else if (node.kind != Node::Kind::List) {
            reader.Messages().Add(node, "anchors must be a place such as top-left, top-wide, fill, or [0 0 1 1]");
        }
        // Along a stretched axis, the size is the distance between the anchors. Only a `size` or `margin` field changes
        // it.
        if (shape.anchorMin.x != shape.anchorMax.x)
            shape.sizeDelta.x = 0;
        // For "top-wide" both y anchors are 1, so the height is kept and only the width is
        // cleared.
        if (shape.anchorMin.y != shape.anchorMax.y)
            shape.sizeDelta.y = 0;
        transform.SetShape(shape);
    }
    // Must run after ReadAnchors, which would otherwise clear the size along a stretched axis.
    void ReadSize(const Node& node)
    {
        RectShape shape = Shape();
        ReadAs(node, shape.sizeDelta);
        transform.SetShape(shape);
    }
    void ReadMargin(const Node& node)
    {
        Rect margin; // left, bottom, right, top
        RectShape shape = Shape();
        if (!ReadAs(node, margin))
            return;
        // With margins [10 20 30 40] and the pivot at {0.5, 0.5}, sizeDelta is {-40, -60} and the
        // position is {10 - 20, 20 - 30} = {-10, -10}. The pivot must therefore have been read
        // before. Any value from `size` is replaced.
        shape.sizeDelta = {-margin.x - margin.width, -margin.y - margin.height};
        shape.anchoredPosition = Vec2{margin.x, margin.y} + shape.pivot * shape.sizeDelta;
        transform.SetShape(shape);
    }
    void ReadAt(const Node& node)
    {
        Vec3 place;
        if (!ReadAs(node, place))
            return;
        // Whether there is a shape may depend on the fields already applied. With one, x and y are
        // relative to the anchors and replace the position that a margin has set.
        if (transform.Shape()) {
            RectShape shape = Shape();
            shape.anchoredPosition = place.XY();
            transform.SetShape(shape);
            if (node.fields.size() == 2)
                return;
            // A third number sets only the depth. x and y are read back after SetShape, so that
            // SetLocalPosition doesn't overwrite them with the values relative to the anchors.
            place = {transform.LocalPosition().XY(), place.z};
        }
        transform.SetLocalPosition(place);
    }
    void ReadRotation(const Node& node)
    {
        Vec3 angles;
        // A single number is the angle about z, the usual one in 2D.
        if (node.kind == Node::Kind::List ? ReadAs(node, angles) : ReadAs(node, angles.z))
            transform.SetLocalRotation(angles);
    }
    void ReadScale(const Node& node)
    {
        Vec3 scale{1, 1, 1};
        // A single number scales x and y alike and leaves z at 1: 2 gives {2, 2, 1}.
        if (node.kind == Node::Kind::List ? ReadAs(node, scale) : ReadAs(node, scale.x))
            transform.SetLocalScale(node.kind == Node::Kind::List ? scale : Vec3{scale.x, scale.x, 1});
    }
    // Lets the table list "from", which sets nothing on the object, so that Read doesn't report it
    // as unknown.
    void ReadNothing(const Node&) {}

    struct Property {
        std::string_view name;
        void (Placement::*read)(const Node&);
    };
    static const Property properties[];

    FieldReader& reader;
    Object& object;
    Transform& transform;
};

/// The fields in the order in which they are applied, because some depend on earlier ones. Their order in the file
/// doesn't matter.
const Placement::Property Placement::properties[] = {
    {"from", &Placement::ReadNothing},      {"active", &Placement::ReadActive}, {"tag", &Placement::ReadTag},
    {"layer", &Placement::ReadLayer},       {"pivot", &Placement::ReadPivot},   {"anchors", &Placement::ReadAnchors},
    {"size", &Placement::ReadSize},         {"margin", &Placement::ReadMargin}, {"at", &Placement::ReadAt},
    {"rotation", &Placement::ReadRotation}, {"scale", &Placement::ReadScale},
};

// Goes through the table, not through the line, which is what makes the order of application
// fixed.
void Placement::Read(const Node& line)
{
    size_t known = 0;
    for (const Property& property : properties)
        if (const Node* node = line.Field(property.name)) {
            (this->*property.read)(*node);
            ++known;
        }
    // If the counts agree, all fields were known, and the list of names isn't needed. With `at`,
    // `size` and an unknown field, 2 of 3 are known, and the loop below reports the third with a
    // suggestion.
    if (known == line.fields.size())
        return;
    std::vector<std::string_view> names;
    for (const Property& property : properties)
        names.push_back(property.name);
    for (const Node& field : line.fields)
        if (std::find(names.begin(), names.end(), field.key) == names.end())
            reader.Messages().Add(field,
                                  fmt::format("elements have no \"{}\"{}", field.key, Suggestion(field.key, names)));
}

} // namespace

void ReadPlacement(FieldReader& reader, const Node& line, Object& object) { Placement(reader, object).Read(line); }

} // namespace engine
