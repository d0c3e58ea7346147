/*
 * Turns the nodes of a parsed content file into values in memory, guided by type descriptions
 * instead of code for each class. ReadFields finds the field for each key, ReadValue picks the
 * reader for its kind, and lists, records and owned records come back to these two, so the
 * recursion follows the nesting of the nodes. A value that doesn't fit is reported at its node,
 * and ReadFields goes on with the next field, so one pass can report several problems. Fields that
 * the file doesn't mention keep their values.
 */
#include "engine/scene/FieldReader.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/text/Markup.h"

#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <limits>
#include <optional>

namespace engine {

// Used for suggestions only. Fields that files can't set are left out, so that they aren't
// suggested.
static std::vector<std::string_view> StoredNames(const ClassInfo& type)
{
    std::vector<std::string_view> names;
    for (const Field& field : type.fields)
        if (field.use == FieldUse::Stored && !field.isStatic)
            names.push_back(field.name);
    return names;
}

void FieldReader::ReadFields(const Node& record, const ClassInfo& type, void* object)
{
    const bool isComponent = record.text.starts_with('+');
    for (const Node& node : record.fields) {
        if (isComponent && node.key == "as")
            continue; // names a derived class, see TreeBuilder::AddComponent
        const Field* field = type.FindField(node.key);
        if (!field)
            Fail(node, fmt::format("unknown field \"{}\" of {}{}", node.key, type.name,
                                   Suggestion(node.key, StoredNames(type))));
        else if (field->use != FieldUse::Stored || field->isStatic)
            Fail(node, fmt::format("\"{}\" of {} can't be set in files", node.key, type.name));
        else
            ReadValue(node, *field->type, field->In(object));
    }
}

// The value must really have the described type, because the cases cast the pointer without a
// check.
bool FieldReader::ReadValue(const Node& node, const ValueType& type, void* value)
{
    switch (type.kind) {
    case Kind::Bool:
        return ReadBool(node, type, value);
    case Kind::Int:
        return ReadInt(node, type, value);
    case Kind::Float:
        return ReadFloat(node, type, value);
    case Kind::Enum:
        return ReadEnum(node, type, value);
    case Kind::Text:
        if (const std::string* text = TextOf(node))
            return *static_cast<std::string*>(value) = *text, true;
        return false;
    case Kind::OptionalText:
        if (const std::string* text = TextOf(node))
            return *static_cast<std::optional<std::string>*>(value) = *text, true;
        return false;
    case Kind::Vec2:
        // The address of the first member serves as the start of an array, here and for Vec3, Rect
        // and Color, so the members must be floats that lie next to each other in this order. A
        // Vec3 takes 2 or 3 numbers; with 2, z stays as it was.
        return ReadNumbers(node, &static_cast<Vec2*>(value)->x, 2, 2);
    case Kind::Vec3:
        return ReadNumbers(node, &static_cast<Vec3*>(value)->x, 2, 3);
    case Kind::Color:
        return ReadColor(node, value);
    case Kind::Rect:
        return ReadNumbers(node, &static_cast<Rect*>(value)->x, 4, 4);
    case Kind::Bytes:
        return ReadBytes(node, value);
    case Kind::Record:
        return ReadRecord(node, type, value);
    case Kind::List:
        return ReadList(node, type, value);
    case Kind::Reference:
        return ReadReference(node, type, value);
    case Kind::Asset:
        return ReadAsset(node, type, value);
    case Kind::Owned:
        return ReadOwned(node, type, value);
    case Kind::Resource:
        return ReadResource(node, type, value);
    case Kind::Event:
        return ReadEvent(node, type, value);
    }
    return false;
}

// A word with fields is a call such as "Name(argument)". It is refused, because its text alone
// would lose the argument.
const std::string* FieldReader::TextOf(const Node& node)
{
    if (node.kind == Node::Kind::Text || (node.kind == Node::Kind::Word && node.fields.empty()))
        return &node.text;
    Fail(node, node.kind == Node::Kind::Word ? "a text with brackets in it needs quotes" : "expected one word or text");
    return nullptr;
}

bool FieldReader::ReadBool(const Node& node, const ValueType& type, void* value)
{
    bool yes = node.text == "yes" || node.text == "true";
    if (node.kind != Node::Kind::Word || !(yes || node.text == "no" || node.text == "false"))
        return Fail(node, "expected yes or no");
    type.writeInt(value, yes);
    return true;
}

bool FieldReader::ReadInt(const Node& node, const ValueType& type, void* value)
{
    std::optional<int64_t> number = node.kind == Node::Kind::Word ? ParseInt64(node.text) : std::nullopt;
    if (!number)
        return Fail(node, "expected a whole number");
    // Tests the range by writing the number and reading it back, which needs no table of limits.
    // In a uint8_t, 300 becomes 44, which differs from 300, so the old value is restored and the
    // problem reported.
    int64_t before = type.readInt(value);
    type.writeInt(value, *number);
    if (type.readInt(value) == *number)
        return true;
    type.writeInt(value, before);
    return Fail(node, fmt::format("{} doesn't fit, the field has {} bits", node.text, type.size * 8));
}

bool FieldReader::ReadFloat(const Node& node, const ValueType& type, void* value)
{
    std::optional<double> number = node.kind == Node::Kind::Word ? ParseDoubleStrict(node.text) : std::nullopt;
    if (!number)
        return Fail(node, "expected a number");
    // A number such as 1e39 fits into a double but exceeds the largest float, about 3.4e38, so it
    // must be refused before it is converted.
    if (type.size == sizeof(float) && std::abs(*number) > double(std::numeric_limits<float>::max()))
        return Fail(node, fmt::format("{} is too large", node.text));
    type.writeFloat(value, *number);
    return true;
}

bool FieldReader::ReadEnum(const Node& node, const ValueType& type, void* value)
{
    const std::string* text = TextOf(node);
    if (!text)
        return false;
    // Names are tried before numbers. If the entries have the values 0 and 1, "1" is accepted as a
    // number, while "7" ends in the message below.
    const EnumInfo& info = type.enumInfo();
    if (const EnumInfo::Entry* entry = info.Find(*text))
        return type.writeInt(value, entry->value), true;
    // Accept a number only if it has a name or if the enumeration has no names, because code uses the values as indices
    // into tables.
    if (std::optional<int64_t> number = ParseInt64(*text); number && (info.entries.empty() || info.Find(*number)))
        return type.writeInt(value, *number), true;
    std::vector<std::string_view> names;
    for (const EnumInfo::Entry& entry : info.entries)
        names.push_back(entry.name);
    return Fail(node, fmt::format("{} has no \"{}\"{}", info.name, *text, Suggestion(*text, names)));
}

bool FieldReader::ReadNumbers(const Node& node, float* numbers, size_t least, size_t most)
{
    size_t count = node.fields.size();
    if (node.kind != Node::Kind::List || count < least || count > most)
        return Fail(node, least == most ? fmt::format("expected {} numbers in [ ]", most)
                                        : fmt::format("expected {} or {} numbers in [ ]", least, most));
    // Stops at the first wrong number; the ones before it are already stored.
    for (size_t i = 0; i < count; ++i)
        if (!ReadFloat(node.fields[i], TypeOf<float>(), numbers + i))
            return false;
    return true;
}

bool FieldReader::ReadColor(const Node& node, void* value)
{
    Color& color = *static_cast<Color*>(value);
    if (node.kind == Node::Kind::List)
        return ReadNumbers(node, &color.r, 3, 4);
    std::optional<Color> parsed = ParseColor(node.text);
    // The kind is checked too, because "{orange}" is a record whose text is a valid colour name.
    if (!parsed || node.kind == Node::Kind::Record)
        return Fail(node, "expected a colour: #ff8000, #ff800080, orange or [1 0.5 0 1]");
    color = *parsed;
    return true;
}

bool FieldReader::ReadBytes(const Node& node, void* value)
{
    if (node.kind != Node::Kind::List)
        return Fail(node, "expected bytes in [ ]");
    // Collected apart from the field, so a wrong entry such as 256 leaves the old bytes in place.
    std::vector<uint8_t> bytes(node.fields.size());
    for (size_t i = 0; i < bytes.size(); ++i)
        if (!ReadInt(node.fields[i], TypeOf<uint8_t>(), &bytes[i]))
            return false;
    *static_cast<std::vector<uint8_t>*>(value) = std::move(bytes);
    return true;
}

bool FieldReader::ReadList(const Node& node, const ValueType& type, void* value)
{
    if (node.kind != Node::Kind::List)
        return Fail(node, "expected a list in [ ]");
    type.resize(value, 0); // removes the elements that came from a template; arrays keep their size
    if (!type.resize(value, node.fields.size()))
        return Fail(node, fmt::format("expected {} values, not {}", type.count(value), node.fields.size()));
    const ValueType& element = type.element();
    // The &= doesn't skip the call on its right, so elements after a wrong one are still read and
    // checked.
    bool isRight = true;
    for (size_t i = 0; i < node.fields.size(); ++i)
        isRight &= ReadValue(node.fields[i], element, type.item(value, i));
    return isRight;
}

// Fills the record in place, so fields that aren't written keep their values. For the same reason
// a class name may be left out but must otherwise be the exact one: a derived class needs
// ReadOwned. Wrong fields are reported by ReadFields and don't change the result.
bool FieldReader::ReadRecord(const Node& node, const ValueType& type, void* value)
{
    const ClassInfo& info = type.classInfo();
    if (node.kind != Node::Kind::Record)
        return Fail(node, fmt::format("expected a {}: {{field=value}}", info.name));
    if (!node.text.empty() && node.text != info.name)
        return Fail(node, fmt::format("expected a {}, not a {}", info.name, node.text));
    ReadFields(node, info, value);
    return true;
}

bool FieldReader::ReadOwned(const Node& node, const ValueType& type, void* value)
{
    const ClassInfo& base = type.classInfo();
    if (node.kind == Node::Kind::Word && node.text == "none") {
        type.setPointee(value, nullptr, nullptr);
        return true;
    }
    if (node.kind != Node::Kind::Record)
        return Fail(node, fmt::format("expected a {}: {{Class field=value}}", base.name));
    ClassInfo* info = FindClassFor(node, node.text.empty() ? base.name : std::string_view(node.text), base);
    if (!info)
        return false;
    // In contrast to ReadRecord, this starts from a new record, so nothing of the earlier one is
    // kept, and the class may be a derived one. The field gets the owner and a pointer to the base
    // part, which may lie at another address.
    std::shared_ptr<void> record = info->makeRecord();
    ReadFields(node, *info, record.get());
    type.setPointee(value, record, info->Cast(record.get(), base));
    return true;
}

// One test decides both which class is accepted and which names are suggested, so the suggestions
// contain only classes that would have been accepted here.
ClassInfo* FieldReader::FindClassFor(const Node& where, std::string_view name, const ClassInfo& base)
{
    auto isUsable = [&](const ClassInfo& type) {
        return (type.makeComponent || type.makeRecord) && type.IsA(base) && (type.isOpen || !package.IsForeign());
    };
    ClassInfo* info = FindClass(name);
    if (info && isUsable(*info))
        return info;
    std::vector<std::string_view> names;
    for (auto& [className, type] : AllClasses())
        if (isUsable(*type))
            names.push_back(className);
    // The order matters, because each reason relies on the earlier ones being ruled out. A class
    // with the right base and a way to create it can only have failed because it isn't open to a
    // foreign package.
    std::string_view fault = !info                                     ? "unknown class"
                             : !info->IsA(base)                        ? "wrong kind of class"
                             : info->makeComponent || info->makeRecord ? "class not open to downloaded content:"
                                                                       : "abstract class";
    Fail(where, fmt::format("{} \"{}\"{}", fault, name, Suggestion(name, names)));
    return nullptr;
}

} // namespace engine
