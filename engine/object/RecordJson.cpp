/*
 * Turns described records into JSON and back by walking the field descriptions of their class.
 * WriteValue and FillValue choose by the kind of a value and go back to WriteRecord and FillRecord
 * for nested records, so both directions recurse in the same way. Travels picks the fields for
 * both, which keeps them in step. Filling is lenient: a list or an object in place of a plain
 * value leaves the field as it was. Errors come only from the overload that takes text.
 */
#include "engine/object/RecordJson.h"

#include "engine/base/Json.h"
#include "engine/base/JsonWriter.h"
#include "engine/object/Describe.h"

#include <algorithm>
#include <span>

namespace engine {

namespace {

/// Returns true if JSON can hold the field. References to objects, pictures and sounds can't be written.
bool Travels(const Field& field)
{
    // Looks through nested lists to the innermost element, so a list of references is refused just
    // like a single one.
    const ValueType* type = field.type;
    while (type->kind == Kind::List)
        type = &type->element();
    return field.use == FieldUse::Stored && !field.isStatic && type->kind != Kind::Reference &&
           type->kind != Kind::Resource && type->kind != Kind::Event;
}

/// Returns the keys for the numbers of a point, a colour or a rectangle.
std::span<const char* const> PartsOf(Kind kind)
{
    // The order must match the order of the floats in memory, because reading and writing step a
    // float pointer along with these keys.
    static constexpr const char* point[] = {"x", "y", "z"};
    static constexpr const char* color[] = {"r", "g", "b", "a"};
    static constexpr const char* rect[] = {"x", "y", "width", "height"};
    return kind == Kind::Color  ? std::span(color)
           : kind == Kind::Rect ? std::span(rect)
                                : std::span(point).first(kind == Kind::Vec2 ? 2 : 3);
}

constexpr int MostNested = 50; ///< records that refer to each other would be written without end
int nested = 0;

void WriteShared(JsonWriter& writer, const ValueType& type, const void* value)
{
    // The pointer may hold a derived class. Its actual type is looked up, so that the derived
    // fields are written too.
    const std::type_info* actual = nullptr;
    void* record = type.pointee(value, &actual);
    const ClassInfo* info = record ? FindClass(*actual) : nullptr;
    // Null stands for an empty pointer, a class without a description, or a record nested too
    // deep: 50 shared records can be inside each other, and the next one becomes null. Lists and
    // records held by value don't count.
    if (!info || nested >= MostNested) {
        writer.Null();
        return;
    }
    ++nested;
    WriteRecord(writer, *info, record);
    --nested;
}

void WriteValue(JsonWriter& writer, const ValueType& type, const void* value)
{
    switch (type.kind) {
    case Kind::Bool:
        writer.Bool(type.readInt(value) != 0);
        break;
    case Kind::Int:
    case Kind::Enum:
        writer.Number(type.readInt(value));
        break;
    case Kind::Float:
        // A float is passed on as a float, because 0.1 widened to a double is 0.10000000149011612.
        type.size == sizeof(float) ? writer.Number(*static_cast<const float*>(value))
                                   : writer.Number(type.readFloat(value));
        break;
    case Kind::Text:
        writer.Text(*static_cast<const std::string*>(value));
        break;
    case Kind::OptionalText:
        // A missing text and an empty one look the same in the JSON.
        writer.Text(static_cast<const std::optional<std::string>*>(value)->value_or(""));
        break;
    case Kind::Vec2:
    case Kind::Vec3:
    case Kind::Color:
    case Kind::Rect:
        writer.BeginObject();
        for (const float* number = static_cast<const float*>(value); const char* part : PartsOf(type.kind))
            writer.Key(part).Number(*number++);
        writer.EndObject();
        break;
    case Kind::Bytes:
        writer.BeginList();
        for (uint8_t byte : *static_cast<const std::vector<uint8_t>*>(value))
            writer.Number(byte);
        writer.EndList();
        break;
    case Kind::List:
        writer.BeginList();
        for (size_t i = 0, count = type.count(value); i < count; ++i)
            WriteValue(writer, type.element(), type.item(const_cast<void*>(value), i));
        writer.EndList();
        break;
    case Kind::Record:
        WriteRecord(writer, type.classInfo(), value);
        break;
    case Kind::Owned:
    case Kind::Asset:
        WriteShared(writer, type, value);
        break;
    default:
        // The key may already be written, so it needs some value to keep the JSON valid.
        writer.Null();
    }
}

void FillValue(const Json& json, const ValueType& type, void* value);

void FillList(const Json& json, const ValueType& type, void* value)
{
    // An array keeps its size; further values are ignored.
    type.resize(value, json.Size());
    // For an array of 3, a JSON list of 5 fills all three, and a list of 2 leaves the last element
    // as it was.
    size_t count = std::min(type.count(value), json.Size());
    for (size_t i = 0; i < count; ++i)
        FillValue(json[i], type.element(), type.item(value, i));
}

void FillShared(const Json& json, const ValueType& type, void* value)
{
    const ClassInfo& info = type.classInfo();
    if (!info.makeRecord)
        return;
    // Fills a new record instead of the old one, so other fields that share the old one don't
    // change. The JSON names no class, so the declared class of the field is used.
    std::shared_ptr<void> record = info.makeRecord();
    FillRecord(json, info, record.get());
    type.setPointee(value, record, record.get());
}

/// Leaves the field unchanged if the value is unknown, because code uses enum values as indexes of tables.
void FillEnum(const Json& json, const ValueType& type, void* value)
{
    const EnumInfo& info = type.enumInfo();
    const EnumInfo::Entry* entry = json.IsText() ? info.Find(json.AsText()) : nullptr;
    const int64_t number = entry ? entry->value : json.AsInt64();
    // Takes a known name or a number that belongs to an entry: with entries 0, 1 and 2, a 7
    // changes nothing. An enum without described entries can't be checked and takes every number.
    if (entry || info.entries.empty() || info.Find(number))
        type.writeInt(value, number);
}

void FillValue(const Json& json, const ValueType& type, void* value)
{
    bool isPlain = json && !json.IsList() && !json.IsObject();
    switch (type.kind) {
    case Kind::Bool:
        if (isPlain)
            type.writeInt(value, json.AsBool());
        break;
    case Kind::Int:
        if (isPlain)
            type.writeInt(value, json.AsInt64());
        break;
    case Kind::Enum:
        if (isPlain)
            FillEnum(json, type, value);
        break;
    case Kind::Float:
        if (isPlain)
            type.writeFloat(value, json.AsDouble());
        break;
    case Kind::Text:
        if (isPlain)
            *static_cast<std::string*>(value) = json.AsText();
        break;
    case Kind::OptionalText:
        if (isPlain)
            *static_cast<std::optional<std::string>*>(value) = json.AsText();
        break;
    case Kind::Vec2:
    case Kind::Vec3:
    case Kind::Color:
    case Kind::Rect:
        for (float* number = static_cast<float*>(value); const char* part : PartsOf(type.kind)) {
            // Each part counts alone: {"x": 5} leaves y as it was. The pointer moves on even if a
            // key is missing, so that the later keys still meet their own floats.
            if (json.Has(part))
                *number = json[part].AsFloat();
            ++number;
        }
        break;
    case Kind::Bytes:
        if (json.IsList()) {
            auto& bytes = *static_cast<std::vector<uint8_t>*>(value);
            // The list replaces the old bytes as a whole. Numbers keep their low 8 bits, so 300
            // becomes 44.
            bytes.clear();
            for (const Json& byte : json)
                bytes.push_back(uint8_t(byte.AsInt()));
        }
        break;
    case Kind::List:
        if (json.IsList())
            FillList(json, type, value);
        break;
    case Kind::Record:
        FillRecord(json, type.classInfo(), value);
        break;
    case Kind::Owned:
    case Kind::Asset:
        // A null doesn't clear the field; the record that it holds stays.
        if (json.IsObject())
            FillShared(json, type, value);
        break;
    default:
        break;
    }
}

} // namespace

void WriteRecord(JsonWriter& writer, const ClassInfo& type, const void* record)
{
    writer.BeginObject();
    for (const Field& field : type.fields)
        if (Travels(field)) {
            writer.Key(field.name);
            WriteValue(writer, *field.type, field.In(record));
        }
    writer.EndObject();
}

std::string WriteRecord(const ClassInfo& type, const void* record, int indent)
{
    JsonWriter writer(indent);
    WriteRecord(writer, type, record);
    return writer.Take();
}

void FillRecord(const Json& json, const ClassInfo& type, void* record)
{
    if (!json.IsObject())
        return;
    // Goes by the fields and not by the keys, so unknown keys in the JSON are ignored.
    for (const Field& field : type.fields)
        if (Travels(field))
            FillValue(json[field.name], *field.type, field.In(record));
}

Result<bool> FillRecord(std::string_view text, const ClassInfo& type, void* record)
{
    // Blank text is no error: it gives false and leaves the record alone. Text that can't be
    // parsed gives an error before any field is touched.
    if (text.find_first_not_of(" \r\n\t") == std::string_view::npos)
        return false;
    Result<Json> json = Json::Parse(text);
    if (!json)
        return Error{json.Message()};
    // Without this test, a list or a number would be skipped silently below and still give true.
    if (!json->IsObject())
        return Error{"a JSON object is expected"};
    FillRecord(*json, type, record);
    return true;
}

} // namespace engine
