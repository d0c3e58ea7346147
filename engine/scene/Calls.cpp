/// Reads calls that are written in content files: `path/of/object:Class.Method(argument)`.
#include "engine/object/Describe.h"
#include "engine/scene/FieldReader.h"

#include <algorithm>
#include <fmt/core.h>

namespace engine {

// Replaces the calls that the event had before. A wrong call is reported and left out, but the
// ones after it are still read, so one pass checks the whole list. An empty list leaves the event
// without calls.
bool FieldReader::ReadEvent(const Node& node, const ValueType& type, void* value)
{
    if (node.kind != Node::Kind::List)
        return Fail(node, "expected calls in [ ]");
    auto& calls = static_cast<EventBase*>(value)->calls;
    calls.clear();
    bool isRight = true;
    for (const Node& entry : node.fields) {
        Call call;
        if (ReadCall(entry, type.eventArgument, call))
            calls.push_back(std::move(call));
        else
            isRight = false;
    }
    return isRight;
}

// Splits the text at the last colon and then at the last dot behind it: "room/lamp:Light.Set(1)"
// gives the path "room/lamp", the class "Light" and the method "Set", and the parser has already
// put the 1 into node.fields. Without a colon, npos + 1 wraps around to 0, so the whole text is
// taken as the name.
bool FieldReader::ReadCall(const Node& node, ArgumentKind handedOn, Call& call)
{
    std::string_view text = node.text;
    size_t colon = text.rfind(':');
    std::string_view path = colon == std::string_view::npos ? "" : text.substr(0, colon);
    std::string_view name = text.substr(colon + 1);
    size_t dot = name.rfind('.');
    if (node.kind == Node::Kind::List || node.kind == Node::Kind::Record || dot == std::string_view::npos)
        return Fail(node, "expected a call: Class.Method, Class.Method(argument) or path:Class.Method");

    std::string_view className = name.substr(0, dot);
    ClassInfo* type = FindClass(className);
    if (!type)
        return Fail(node, UnknownClass(className));
    Managed* receiver = FindReceiver(node, path, *type);
    if (!receiver)
        return false;
    // The receiver may be of a derived class with overloads of its own.
    const ClassInfo& actual = *FindClass(typeid(*receiver));
    call.target = receiver;
    call.method = FindMethodFor(node, name.substr(dot + 1), actual, handedOn);
    if (!call.method)
        return false;
    // A method that takes an argument, written without one, gets the value that the event hands
    // on. FindMethodFor has chosen the overload to match.
    call.passOn = node.fields.empty() && call.method->argument != ArgumentKind::None;
    return node.fields.empty() || ReadArgument(node.fields[0], *call.method, call.argument);
}

// Adds at most one component per object, parents before their children, and skips empty child
// references.
static void CollectComponents(const Object& object, const ClassInfo& type, std::vector<Managed*>& found)
{
    if (Ref<Component> component = object.Get(type))
        found.push_back(component.Get());
    for (size_t i = 0; i < object.ChildCount(); ++i)
        if (Ref<Object> child = object.Child(i))
            CollectComponents(*child, type, found);
}

/// Finds the object or component whose method is called. Without a path, searches the object itself, then its parents,
/// then the whole file, where it must be the only component of this class.
Managed* FieldReader::FindReceiver(const Node& node, std::string_view path, const ClassInfo& type)
{
    if (package.IsForeign() && path.starts_with('/')) {
        Fail(node, fmt::format("calls in downloaded content reach only its own objects, not \"{}\"", path));
        return nullptr;
    }
    if (!path.empty())
        return FindTarget(node, path, type);
    // The class Object is answered with the object itself, since the search below only looks at
    // components. For data assets, here is null, so this line and the loop through the parents
    // find nothing.
    if (&type == &ClassOf<Object>() && here)
        return here;
    for (Ref<Object> object = here; object; object = object->Parent())
        if (Ref<Component> component = object->Get(type))
            return component.Get();
    std::vector<Managed*> found;
    if (roots)
        for (const Ref<Object>& root : *roots)
            if (root)
                CollectComponents(*root, type, found);
    // Among the parents the nearest component wins, but in the whole file no match is nearer than
    // another, so two are refused just like none.
    if (found.size() == 1)
        return found[0];
    Fail(node, found.empty() ? fmt::format("no {} in this file", type.name)
                             : fmt::format("{} objects have a {}: write path:{}", found.size(), type.name, node.text));
    return nullptr;
}

// Looks only at the characters, to tell numbers from names. Whether the number is well formed is
// decided when the value is read.
static bool IsNumber(std::string_view text) { return text.find_first_not_of("0123456789-.") == std::string::npos; }

/// Returns the types that a written argument can have, the most likely one first. Any word can also be a text.
static std::vector<ArgumentKind> MeaningsOf(const Node& argument)
{
    using enum ArgumentKind;
    const std::string& text = argument.text;
    if (argument.kind == Node::Kind::Text)
        return {Text, Object, Asset, Resource};
    if (argument.kind != Node::Kind::Word)
        return {};
    if (text == "yes" || text == "no" || text == "true" || text == "false")
        return {Bool, Text};
    // "3" is tried as Int, Float and Text, so a method that only takes a float accepts it too.
    // "0.5" is not tried as Int.
    if (IsNumber(text))
        return text.find('.') == std::string::npos ? std::vector{Int, Float, Text} : std::vector{Float, Text};
    return {Int, Object, Asset, Resource, Text}; // Int for the name of an enumeration value
}

// Chooses the overload by the written argument or, without one, by the type that the event hands
// on and then by no argument. The name is checked first, so that a misspelt name gets a suggestion
// and a known name with an unfit argument gets a message of its own.
const Method* FieldReader::FindMethodFor(const Node& node, std::string_view name, const ClassInfo& type,
                                         ArgumentKind handedOn)
{
    auto isUsable = [&](const Method& method) { return method.isOpen || !package.IsForeign(); };
    std::vector<std::string_view> names;
    for (const Method& method : type.methods)
        if (isUsable(method))
            names.push_back(method.name);
    if (std::find(names.begin(), names.end(), name) == names.end()) {
        Fail(node,
             fmt::format("{} has no method \"{}\" that files may call{}", type.name, name, Suggestion(name, names)));
        return nullptr;
    }

    const Node* argument = node.fields.empty() ? nullptr : &node.fields[0];
    for (ArgumentKind kind : argument ? MeaningsOf(*argument) : std::vector{handedOn, ArgumentKind::None}) {
        const Method* method = type.FindMethod(name, kind);
        if (!method || !isUsable(*method))
            continue;
        // A word such as "Red" may go to an Int overload only if the parameter is an enumeration.
        // For a plain int, the loop goes on with Object, Asset, Resource and Text.
        bool isName = argument && kind == ArgumentKind::Int && !IsNumber(argument->text);
        if (!isName || method->argumentType().enumInfo)
            return method;
    }
    Fail(node, fmt::format("{}.{} {}", type.name, name, argument ? "takes no such argument" : "needs an argument"));
    return nullptr;
}

// Reads into a fresh value and hands it over only on success, so a failure leaves the argument as
// it was.
template<class T> static bool ReadInto(FieldReader& reader, const Node& node, Argument& argument)
{
    T value{};
    if (!reader.ReadValue(node, TypeOf<T>(), &value))
        return false;
    argument = std::move(value);
    return true;
}

bool FieldReader::ReadArgument(const Node& node, const Method& method, Argument& argument)
{
    const ValueType* type = method.argumentType ? &method.argumentType() : nullptr;
    switch (method.argument) {
    case ArgumentKind::Bool:
        return ReadInto<bool>(*this, node, argument);
    case ArgumentKind::Int: {
        if (!type->enumInfo)
            return ReadInto<int>(*this, node, argument);
        // An enumeration may be smaller or larger than an int, so ReadEnum writes it in its own
        // size into zeroed room for up to 8 bytes, and readInt converts it. After a failure the
        // argument is set too, but ReadEvent then drops the call.
        alignas(int64_t) char room[sizeof(int64_t)] = {};
        bool isRead = ReadEnum(node, *type, room);
        argument = int(type->readInt(room));
        return isRead;
    }
    case ArgumentKind::Float:
        return ReadInto<float>(*this, node, argument);
    case ArgumentKind::Text:
        return ReadInto<std::string>(*this, node, argument);
    case ArgumentKind::Object: {
        Ref<Managed> target = FindTarget(node, node.text, type->classInfo());
        argument = target;
        return bool(target);
    }
    case ArgumentKind::Asset:
        return ReadInto<std::shared_ptr<Asset>>(*this, node, argument);
    case ArgumentKind::Resource: {
        std::shared_ptr<void> resource = FindResource(node, *type);
        argument = AnyResource{resource, type->resource};
        return resource != nullptr;
    }
    default:
        return Fail(node, "files can't pass a record to a method");
    }
}

} // namespace engine
