/// Described records as JSON text and back. Keys are the names of the stored fields, base class first; enums are
/// numbers. What others send is taken leniently: a missing or unfitting value leaves the field as it was.
#pragma once

#include "engine/base/Result.h"
#include "engine/object/Type.h"

#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>

namespace engine {

class Json;
class JsonWriter;

void WriteRecord(JsonWriter& writer, const ClassInfo& type, const void* record);
std::string WriteRecord(const ClassInfo& type, const void* record, int indent);
void FillRecord(const Json& json, const ClassInfo& type, void* record);
/// False when the text is empty: there is no record then.
Result<bool> FillRecord(std::string_view text, const ClassInfo& type, void* record);

/// With all fields of its real class, also when it is known by a base only.
template<class T> std::string ToJson(const T& record, int indent = 0)
{
    if constexpr (std::is_polymorphic_v<T>)
        return WriteRecord(*FindClass(typeid(record)), dynamic_cast<const void*>(&record), indent);
    else
        return WriteRecord(ClassOf<T>(), &record, indent);
}

/// No record for an empty text, an error for what is no JSON object.
template<class T> Result<std::optional<T>> FromJson(std::string_view text)
{
    std::optional<T> record(std::in_place);
    Result<bool> isThere = FillRecord(text, ClassOf<T>(), &*record);
    if (!isThere)
        return Error{isThere.Message()};
    if (!*isThere)
        record.reset();
    return record;
}

/// Members that the tree doesn't have keep their values.
template<class T> void FromJson(const Json& json, T& record) { FillRecord(json, ClassOf<T>(), &record); }

} // namespace engine
