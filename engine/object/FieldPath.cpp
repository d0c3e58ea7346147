/*
 * Looks up values in the running game by text paths such as "Door.items[2].x", and calls methods
 * by path too. A Walker starts at the first component found of the class that the path names, then
 * moves on one name at a time until it stands at an object or a plain value. ReadMember turns that
 * place into text and, where it has one, a number, which MemberValue can compare or judge as a
 * condition. MemberNames and CallMember go one step further and follow a final reference to the
 * object behind it. Paths that can't be resolved come back as an Error with a message.
 */
#include "engine/object/FieldPath.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"

#include <algorithm>
#include <fmt/core.h>

namespace engine {

namespace {

// Copies no text: the views refer to the names in the described entries.
std::vector<std::string_view> Names(const auto& described)
{
    std::vector<std::string_view> names;
    for (const auto& entry : described)
        names.push_back(entry.name);
    return names;
}

/// Follows a path, one name at a time.
class Walker {
public:
    /// Follows the path except for its last `left` names.
    Outcome Walk(std::string_view path, size_t left)
    {
        std::vector<std::string_view> steps = Split(path);
        // With `left` 1, "Door" is refused because nothing would remain to start at, while
        // "Door.Open" passes. With `left` 0 this refuses just the empty path.
        if (steps.size() <= left)
            return Error{fmt::format("\"{}\" is no path: Class.member", path)};
        Outcome outcome = StartAt(steps[0]);
        // Stops at the first failed step, whose error is returned. Written as a sum because
        // `steps.size() - left - 1` would invite unsigned underflow. For "A.b.c" with `left` 1, b
        // is followed and c is left to the caller.
        for (size_t i = 1; outcome && i + left < steps.size(); ++i)
            outcome = Step(steps[i]);
        return outcome;
    }

    // Drops the dots but keeps the brackets, by which StepIntoList knows an index:
    // "Door.items[2].x" gives "Door", "items", "[2]" and "x". The views point into `path`, so its
    // text must outlive them.
    static std::vector<std::string_view> Split(std::string_view path)
    {
        std::vector<std::string_view> steps;
        for (size_t start = 0; start < path.size();) {
            // Searches from `start + 1`, because a step may itself begin with "[". So each step
            // has at least one character and the loop moves on.
            size_t end = std::min(path.find_first_of(".[", start + 1), path.size());
            steps.push_back(path.substr(start, end - start));
            start = end + (end < path.size() && path[end] == '.');
        }
        return steps;
    }

    Managed* AsManaged() const
    {
        if (!object || !type)
            return nullptr;
        // `object` is the address of the whole object, without a type. The static cast fits only
        // if the class is exactly Object; a component needs Cast, since its Component part may lie
        // at another address.
        if (type == &ClassOf<Object>())
            return static_cast<Object*>(object);
        return static_cast<Component*>(type->Cast(object, ClassOf<Component>()));
    }

    /// Replaces a reference or a shared record by the object that it points to.
    void Follow()
    {
        // Already at an object, so a second call changes nothing. Numbers, texts and lists pass
        // through the branches below unchanged as well.
        if (!valueType)
            return;
        if (valueType->kind == Kind::Record) {
            // A record lies inside its owner, so the address of the value is already the address
            // of the object.
            type = &valueType->classInfo();
            object = value;
            valueType = nullptr;
        } else if (valueType->kind == Kind::Reference) {
            Managed* target = valueType->target(value);
            // The declared class is kept even if the reference is null. Static members can then
            // still be reached, and the error for others can name the class.
            type = &valueType->classInfo();
            object = nullptr;
            valueType = nullptr;
            if (target)
                SetObject(target);
        } else if (valueType->kind == Kind::Asset || valueType->kind == Kind::Owned) {
            const std::type_info* actual = nullptr;
            object = valueType->pointee(value, &actual);
            type = FindClass(*actual);
            // Falls back to the declared class without an object. The address of a record whose
            // actual class isn't described must not be used with the fields of another class.
            if (!object || !type) {
                object = nullptr;
                type = &valueType->classInfo();
            }
            valueType = nullptr;
        }
    }

    /// The result so far: either `type` and `object` of a described object (null if it doesn't exist now), or
    /// `valueType` and `value` of a plain value.
    ClassInfo* type = nullptr;
    void* object = nullptr;
    const ValueType* valueType = nullptr;
    void* value = nullptr;

private:
    Outcome StartAt(std::string_view name)
    {
        type = FindClass(name);
        if (!type)
            return Error{UnknownClass(name)};
        // Finding no component is no failure: `object` stays null, static members still work, and
        // ReadMember returns "none" for the bare class name.
        if (Ref<Component> component = FindFirst(*type))
            SetObject(component.Get());
        return Done{};
    }

    // Takes the actual class, so members of a derived class can be reached through a reference to
    // its base. `type` and `object` must change together, as both describe the whole object.
    // `managed` must not be null.
    void SetObject(Managed* managed)
    {
        type = FindClass(typeid(*managed));
        object = dynamic_cast<void*>(managed);
        valueType = nullptr;
    }

    // Keeps the address of `place`, which is read after the walk has ended. It must therefore be
    // part of a living object or of this Walker, never a local variable.
    template<class T> Outcome SetValue(T& place)
    {
        type = nullptr;
        valueType = &TypeOf<T>();
        value = &place;
        return Done{};
    }

    Outcome Step(std::string_view name)
    {
        // The previous step may have ended at a reference or a record, which has to become an
        // object before a name can be looked up in it.
        Follow();
        if (valueType)
            return StepIntoValue(name);
        // Comes before the described fields, so a built-in name such as "name" wins over a field
        // that is called the same.
        if (Managed* managed = AsManaged())
            if (StepIntoObject(*managed, name))
                return Done{};
        const Field* field = type->FindField(name);
        if (!field)
            return Error{fmt::format("{} has no \"{}\"{}", type->name, name, Suggestion(name, Names(type->fields)))};
        // Checked after the lookup, so a misspelt name is reported as such even while no object
        // exists, and static fields can be read without one.
        if (!object && !field->isStatic)
            return Error{fmt::format("there is no {} now", type->name)};
        valueType = field->type;
        value = field->In(object);
        return Done{};
    }

    // Handles names that are no described fields. Returns false to let Step search the fields.
    bool StepIntoObject(Managed& managed, std::string_view name)
    {
        auto* component = dynamic_cast<Component*>(&managed);
        Object& owner = component ? component->GetObject() : static_cast<Object&>(managed);
        if (name == "name")
            return bool(SetValue(owner.name));
        if (component && name == "object") {
            SetObject(&owner);
            return true;
        }
        // For a component, "active" and "position" are left to its own fields. Those of its object
        // are reached by "Door.object.position".
        if (component)
            return false;
        if (name == "active") {
            flag = owner.IsActiveInTree();
            return bool(SetValue(flag));
        }
        if (name == "position") {
            position = owner.transform.Position();
            return bool(SetValue(position));
        }
        return false;
    }

    Outcome StepIntoValue(std::string_view name)
    {
        if (valueType->kind == Kind::List)
            return StepIntoList(name);
        // Points and colours are stored as consecutive numbers.
        std::string_view letters = valueType->kind == Kind::Color  ? "rgba"
                                   : valueType->kind == Kind::Vec2 ? "xy"
                                   : valueType->kind == Kind::Vec3 ? "xyz"
                                                                   : "";
        // The place of the letter is the index of the number: "z" in "xyz" gives 2, the third
        // float. Kinds without letters find nothing and end in the error below.
        size_t index = name.size() == 1 ? letters.find(name[0]) : std::string_view::npos;
        if (index == std::string_view::npos)
            return Error{fmt::format("a {} has no \"{}\"", valueType->name, name)};
        return SetValue(static_cast<float*>(value)[index]);
    }

    Outcome StepIntoList(std::string_view name)
    {
        count = int(valueType->count(value));
        if (name == "count")
            return SetValue(count);
        std::optional<int> index;
        // No single character can be both brackets, so the size is at least 2 here and the
        // subtraction can't underflow. "[12]" leaves "12".
        if (name.starts_with('[') && name.ends_with(']'))
            index = ParseInt(name.substr(1, name.size() - 2));
        if (!index)
            return Error{fmt::format("a list has count and [0], not \"{}\"", name)};
        if (*index < 0 || *index >= count)
            return Error{fmt::format("{} is past the end, the list has {}", name, count)};
        // Must come before `valueType` changes, because it is the list's type that knows how to
        // find an item.
        value = valueType->item(value, size_t(*index));
        valueType = &valueType->element();
        return Done{};
    }

    // Storage for results that aren't members, such as `count`
    bool flag = false;
    int count = 0;
    Vec3 position;
};

std::string PathOf(const Managed* target)
{
    const Object* object = ObjectOf(target);
    return object ? object->Path() : "none";
}

std::string NumberList(const float* numbers, size_t count)
{
    std::string text;
    for (size_t i = 0; i < count; ++i)
        text += (i ? " " : "") + Exact(numbers[i]);
    return text;
}

// Sets a number only for truth values, integers, enums, floats and lists. The other kinds are
// compared and judged by their text alone.
MemberValue ValueOf(const ValueType& type, void* value)
{
    switch (type.kind) {
    case Kind::Bool: {
        bool yes = type.readInt(value) != 0;
        return {yes ? "true" : "false", yes};
    }
    case Kind::Int:
        return {std::to_string(type.readInt(value)), double(type.readInt(value))};
    case Kind::Enum:
        return {type.enumInfo().Text(type.readInt(value)), double(type.readInt(value))};
    case Kind::Float:
        // A float is passed on as it is, because widening turns 0.1 into 0.10000000149.
        return {type.size == sizeof(float) ? Exact(*static_cast<float*>(value)) : Exact(type.readFloat(value)),
                type.readFloat(value)};
    case Kind::Text:
        return {*static_cast<std::string*>(value), {}};
    case Kind::OptionalText:
        return {static_cast<std::optional<std::string>*>(value)->value_or("none"), {}};
    case Kind::Vec2:
        return {NumberList(static_cast<float*>(value), 2), {}};
    case Kind::Vec3:
        return {NumberList(static_cast<float*>(value), 3), {}};
    case Kind::Color:
    case Kind::Rect:
        return {NumberList(static_cast<float*>(value), 4), {}};
    case Kind::List:
        // The count is also the number, so a list of three equals "3" and an empty list counts as
        // false.
        return {fmt::format("{} values", type.count(value)), double(type.count(value))};
    case Kind::Reference:
        return {PathOf(type.target(value)), {}};
    case Kind::Asset:
    case Kind::Owned: {
        const std::type_info* actual = nullptr;
        void* record = type.pointee(value, &actual);
        ClassInfo* info = FindClass(*actual);
        return {!record ? "none" : info ? std::string(info->name) : "a record", {}};
    }
    default:
        return {std::string(type.name), {}};
    }
}

} // namespace

bool MemberValue::Equals(std::string_view other) const
{
    if (text == other)
        return true;
    // A truth value has the number 1 or 0, so "yes" and "no" are translated to these: true
    // compared with "yes" becomes 1 against 1.
    if (text == "true" || text == "false")
        other = other == "yes" ? "1" : other == "no" ? "0" : other;
    std::optional<double> wanted = ParseDoubleStrict(other);
    // A float holds only the nearest value to 0.1, so the wanted number is rounded to a float too.
    return number && wanted && (*number == *wanted || float(*number) == float(*wanted));
}

// "none" is the text that ValueOf gives for a missing object, record or optional text, so a
// condition on one of these is false.
bool MemberValue::IsTrue() const { return number ? *number != 0 : !text.empty() && text != "none"; }

Result<MemberValue> ReadMember(std::string_view path)
{
    Walker walker;
    if (Outcome outcome = walker.Walk(path, 0); !outcome)
        return Error{outcome.Message()};
    // Doesn't follow a final reference, so a null one reads as "none" instead of failing. The
    // value may lie in the walker itself, as a list's count does, so it is converted while the
    // walker exists.
    if (walker.valueType)
        return ValueOf(*walker.valueType, walker.value);
    // The path ends at a class or an object: return whether it exists.
    if (Managed* managed = walker.AsManaged())
        return MemberValue{PathOf(managed), {}};
    return MemberValue{walker.object ? std::string(walker.type->name) : "none", {}};
}

Result<std::vector<std::string_view>> MemberNames(std::string_view path)
{
    Walker walker;
    if (Outcome outcome = walker.Walk(path, 0); !outcome)
        return Error{outcome.Message()};
    // Lets a path that ends at a reference list the members of its target, or those of the
    // declared class if it is null.
    walker.Follow();
    if (!walker.type)
        return Error{fmt::format("\"{}\" has no members", path)};
    return Names(walker.type->fields);
}

namespace {

/// Converts the text to the method's argument. Returns nothing if that isn't possible.
std::optional<Argument> ArgumentFor(const Method& method, std::string_view text)
{
    bool isYes = text == "yes" || text == "true", isNo = text == "no" || text == "false";
    switch (method.argument) {
    case ArgumentKind::Bool:
        return isYes || isNo ? std::optional<Argument>(isYes) : std::nullopt;
    case ArgumentKind::Int:
        if (std::optional<int> number = ParseInt(text))
            return *number;
        // An enum argument may be given by the name of its entry as well as by its number.
        if (auto info = method.argumentType().enumInfo)
            if (const EnumInfo::Entry* entry = info().Find(text))
                return int(entry->value);
        return {};
    case ArgumentKind::Float:
        if (std::optional<float> number = ParseFloatStrict(text))
            return *number;
        return {};
    case ArgumentKind::Text:
        return std::string(text);
    case ArgumentKind::Object: {
        Ref<Object> object = FindObject(text);
        const ClassInfo& wanted = method.argumentType().classInfo();
        // The text names an object. A method that wants a component gets the one of that class on
        // this object, and doesn't fit if there is none.
        if (!object || &wanted == &ClassOf<Object>())
            return object ? std::optional<Argument>(Ref<Managed>(object)) : std::nullopt;
        Ref<Component> component = object->Get(wanted);
        return component ? std::optional<Argument>(Ref<Managed>(component)) : std::nullopt;
    }
    default:
        // A method without an argument ends here too, so it isn't called when a text is given.
        return {};
    }
}

} // namespace

// Without `text` only methods that take no argument fit. An empty text is still an argument.
Outcome CallMember(std::string_view path, std::optional<std::string_view> text)
{
    Walker walker;
    if (Outcome outcome = walker.Walk(path, 1); !outcome)
        return outcome;
    walker.Follow();
    // There is a last step, because Walk has refused paths with fewer than two.
    std::string_view name = Walker::Split(path).back();
    if (!walker.type || !walker.type->HasMethod(name))
        return Error{fmt::format("{} has no method \"{}\"{}", walker.type ? walker.type->name : "this value", name,
                                 walker.type ? Suggestion(name, Names(walker.type->methods)) : "")};

    // Every text fits an overload that takes a text, so the other overloads are tried first.
    for (bool takesText : {false, true})
        for (const Method& method : walker.type->methods) {
            // For "5", an overload that takes an int is tried in the first round and one that
            // takes a text in the second. The first that fits is called and ends the search.
            if (method.name != name || (method.argument == ArgumentKind::Text) != takesText)
                continue;
            std::optional<Argument> argument = text ? ArgumentFor(method, *text) : Argument();
            if (!argument || (!text && method.argument != ArgumentKind::None))
                continue;
            // Reported only once an overload fits, so an unsuitable argument is skipped before the
            // missing object matters.
            if (!walker.object && !method.isStatic)
                return Error{fmt::format("there is no {} now", walker.type->name)};
            try {
                method.Call(walker.object, *argument);
            } catch (const std::exception& error) {
                return Error{error.what()};
            }
            return Done{};
        }
    return Error{fmt::format("\"{}\" {}", path, text ? "takes no such argument" : "needs an argument")};
}

} // namespace engine
