/*
 * Turns the names used in clips into targets, and reads and writes the scene values they stand
 * for. AnimatedTarget::Parse chooses a property and its type, the constructor of BoundValue finds
 * the component and the address of the field for one object, and Read and Write then carry the
 * value as an AnimatedValue. ReadAnimated and WriteAnimated convert between a typed field and that
 * common form. They must test the types in the same order, so that both use the same member for a
 * type.
 */
#include "engine/motion/AnimatedValue.h"

#include "engine/object/Describe.h"
#include "engine/view/SpriteTarget.h"

#include <algorithm>
#include <cstring>

namespace engine {

DESCRIBE(AnimatedValue)
{
    OPEN_CLASS()
    FIELDS(numbers, sprite, text)
}

namespace {

// Two words can share a property and differ only in fromRest: "position" gives the place itself,
// "move" a change from the place at rest.
struct PropertyWord {
    std::string_view word;
    AnimatedProperty property;
    bool fromRest;
    // Kept as a function, which lets the table be constexpr. Parse calls it for the matching word
    // only.
    const ValueType& (*type)();
};

using enum AnimatedProperty;
constexpr PropertyWord PropertyWords[] = {
    {"position", Position, false, &TypeOf<Vec2>}, {"move", Position, true, &TypeOf<Vec2>},
    {"rotation", Rotation, false, &TypeOf<Vec3>}, {"turn", Rotation, true, &TypeOf<Vec3>},
    {"scale", Scale, false, &TypeOf<Vec2>},       {"stretch", Scale, true, &TypeOf<Vec2>},
    {"active", Active, false, &TypeOf<bool>},     {"sprite", Picture, false, &TypeOf<SpriteRef>},
    {"color", Tint, false, &TypeOf<Color>},       {"alpha", Alpha, false, &TypeOf<float>},
};

// Counts the floats that lie side by side in such a value; ReadAnimated and WriteAnimated copy
// that many. A single float gives 0 too, so IsStep has to test for it separately.
size_t NumbersIn(const ValueType& type)
{
    return type.kind == Kind::Vec2 ? 2 : type.kind == Kind::Vec3 ? 3 : type.kind == Kind::Color ? 4 : 0;
}

bool IsSprite(const ValueType& type) { return type.kind == Kind::Resource && *type.resource == typeid(Sprite); }

} // namespace

// Splits the text at its last dot and last colon. "Head/Eyes.active" gives the object "Head/Eyes"
// and the word "active"; "Lamp:Light.strength" gives the object "Lamp", the class "Light" and the
// field "strength".
AnimatedTarget AnimatedTarget::Parse(std::string_view text)
{
    AnimatedTarget target;
    size_t dot = text.rfind('.'), colon = text.rfind(':');
    std::string_view name = text.substr(dot == std::string_view::npos ? 0 : dot + 1);
    std::string_view owner = dot == std::string_view::npos ? "" : text.substr(0, dot);
    // A colon counts only before the last dot. Without a dot, owner is empty and the test fails,
    // so the whole text is looked up as a word.
    if (colon != std::string_view::npos && colon < owner.size()) {
        target.object = owner.substr(0, colon);
        target.component = FindClass(owner.substr(colon + 1));
        target.field = target.component ? target.component->FindField(name) : nullptr;
        // If the class or field is unknown, or its type can't be animated, property stays None.
        // AnimationClip::ReadLines recognizes a bad name by this.
        if (target.field && CanAnimate(*target.field->type)) {
            target.property = Member;
            target.type = target.field->type;
        }
        return target;
    }
    target.object = owner;
    auto word = std::find_if(std::begin(PropertyWords), std::end(PropertyWords),
                             [&](const PropertyWord& w) { return w.word == name; });
    if (word != std::end(PropertyWords)) {
        target.property = word->property;
        target.fromRest = word->fromRest;
        target.type = &word->type();
    }
    return target;
}

std::vector<std::string_view> AnimatedTarget::Words()
{
    std::vector<std::string_view> words;
    for (const PropertyWord& each : PropertyWords)
        words.push_back(each.word);
    return words;
}

// Floats, vectors and colours are blended between keys; every other type jumps. The target needs a
// type, so its property must not be None.
bool AnimatedTarget::IsStep() const { return type->kind != Kind::Float && !NumbersIn(*type); }

AnimatedValue AnimatedTarget::FromRest(const AnimatedValue& change, const AnimatedValue& rest) const
{
    // A scale is a factor, all else is added: a stretch of 1.5 on a scale of 2 gives 3, a move by
    // 1.5 from 2 gives 3.5. Sprite and text stay empty, since the words that count from rest all
    // hold numbers.
    AnimatedValue value;
    for (size_t i = 0; i < value.numbers.size(); ++i)
        value.numbers[i] =
            property == Scale ? rest.numbers[i] * change.numbers[i] : rest.numbers[i] + change.numbers[i];
    return value;
}

std::string AnimatedTarget::Key() const
{
    // "Arm.move" and "Arm.position" both give "Arm.1", since only the property counts and not the
    // word. "Lamp:Light.strength" gives "Lamp.8Light.strength".
    std::string key = object + '.' + std::to_string(int(property));
    if (field)
        key += std::string(component->name) + '.' + std::string(field->name);
    return key;
}

// ReadAnimated and WriteAnimated don't check the type themselves. For one that is refused here,
// their last branch would copy nothing.
bool CanAnimate(const ValueType& type)
{
    return type.readInt || type.readFloat || NumbersIn(type) || type.kind == Kind::Text || IsSprite(type);
}

AnimatedValue ReadAnimated(const ValueType& type, const void* value)
{
    AnimatedValue read;
    if (type.readInt)
        read.numbers[0] = float(type.readInt(value));
    else if (type.readFloat)
        read.numbers[0] = float(type.readFloat(value));
    else if (type.kind == Kind::Text)
        read.text = *static_cast<const std::string*>(value);
    else if (IsSprite(type))
        read.sprite = *static_cast<const SpriteRef*>(value);
    else
        std::memcpy(read.numbers.data(), value, NumbersIn(type) * sizeof(float));
    return read;
}

void WriteAnimated(const ValueType& type, void* value, const AnimatedValue& from)
{
    // Rounds to the nearest whole number, halves away from zero: 2.5 is written as 3.
    if (type.writeInt)
        type.writeInt(value, int64_t(std::lround(from.numbers[0])));
    else if (type.writeFloat)
        type.writeFloat(value, from.numbers[0]);
    else if (type.kind == Kind::Text)
        *static_cast<std::string*>(value) = from.text;
    else if (IsSprite(type))
        *static_cast<SpriteRef*>(value) = from.sprite;
    else
        std::memcpy(value, from.numbers.data(), NumbersIn(type) * sizeof(float));
}

namespace {

/// Returns the first component with a colour field: sprite renderers, images and labels have one.
std::pair<Component*, const Field*> FindColor(const Object& object)
{
    for (Component* component : object.Components()) {
        const Field* field = FindClass(typeid(*component))->FindField("color");
        if (component->IsAlive() && field && field->type->kind == Kind::Color)
            return {component, field};
    }
    return {};
}

} // namespace

BoundValue::BoundValue(Ref<Object> bound, const AnimatedTarget& target) : property(target.property), object(bound)
{
    // Relies on the order of the enum: Picture and all that follow it live in a component, those
    // before it in the object or its transform. New properties must be put on the right side.
    needsComponent = property >= Picture;
    if (!object || !needsComponent)
        return;
    const Field* field = target.field;
    Component* found = nullptr;
    if (property == Picture)
        found = dynamic_cast<Component*>(object->Get<SpriteTarget>().Get());
    else if (property == Member)
        found = object->Get(*target.component).Get();
    else
        std::tie(found, field) = FindColor(*object);
    component = found;
    // A Picture has no field, so the constructor ends here for it, and Read and Write use the
    // SpriteTarget instead of an address.
    if (!found || !field)
        return;
    type = field->type;
    // The field's position is relative to the class in which it was looked up.
    ClassInfo& owner = property == Member ? *target.component : *FindClass(typeid(*found));
    // dynamic_cast to void* gives the start of the whole object, which can differ from the
    // Component pointer if a class has several bases. Cast leads from there to the part that
    // belongs to owner.
    place = field->In(FindClass(typeid(*found))->Cast(dynamic_cast<void*>(found), owner));
}

/// Returns the position. That of an interface element is relative to its anchors, because the screen may change its
/// size during the animation.
static Vec3 PlaceOf(const Transform& transform)
{
    const RectShape* shape = transform.Shape();
    return shape ? Vec3{shape->anchoredPosition.x, shape->anchoredPosition.y, 0} : transform.LocalPosition();
}

AnimatedValue BoundValue::Read() const
{
    AnimatedValue value;
    // Without the object or a needed component, the result is zeros, no sprite and an empty text.
    // `place` is a bare address inside the component, so it may be used only after this check.
    if (!*this)
        return value;
    const Transform& transform = object->transform;
    auto take = [&](Vec3 v) { value.numbers = {v.x, v.y, v.z}; };
    switch (property) {
    case Position:
        take(PlaceOf(transform));
        break;
    case Rotation:
        take(transform.LocalRotation());
        break;
    case Scale:
        take(transform.LocalScale());
        break;
    case Active:
        value.numbers[0] = object->IsActive();
        break;
    case Picture:
        value.sprite = dynamic_cast<SpriteTarget&>(*component).GetSprite();
        break;
    case Alpha:
        value.numbers[0] = static_cast<Color*>(place)->a;
        break;
    default:
        value = ReadAnimated(*type, place);
    }
    return value;
}

void BoundValue::Write(const AnimatedValue& value) const
{
    if (!*this)
        return;
    Transform& transform = object->transform;
    const auto& to = value.numbers;
    switch (property) {
    case Position: // z stays, because depth is an order, not a position
        // Moves by the difference, because PlaceOf may be relative to the anchors while
        // LocalPosition is not. If x is 10 by PlaceOf and should be 15, the local position moves
        // by 5.
        if (const Vec3 now = PlaceOf(transform); now.x != to[0] || now.y != to[1])
            transform.SetLocalPosition(transform.LocalPosition() + Vec3{to[0] - now.x, to[1] - now.y, 0});
        break;
    case Rotation:
        if (Vec3 next{to[0], to[1], to[2]}; next != transform.LocalRotation())
            transform.SetLocalRotation(next);
        break;
    case Scale:
        // Scales have only x and y in clips, so z keeps its present value.
        if (Vec3 now = transform.LocalScale(); now.x != to[0] || now.y != to[1])
            transform.SetLocalScale({to[0], to[1], now.z});
        break;
    case Active:
        object->SetActive(to[0] != 0);
        break;
    case Picture:
        if (auto& target = dynamic_cast<SpriteTarget&>(*component); target.GetSprite() != value.sprite)
            target.SetSprite(value.sprite);
        break;
    case Alpha:
        static_cast<Color*>(place)->a = to[0];
        break;
    default:
        WriteAnimated(*type, place, value);
    }
}

} // namespace engine
