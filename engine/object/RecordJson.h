/// Writes described records as JSON text, and reads them. Keys are the names of the stored fields, base class first;
/// enums are written as numbers. When reading, single values are converted to the type of the field. The field keeps
/// its value if there is none in the JSON, or a list or an object instead of a single value.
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
/// Returns false if the text is empty, and an error if it is no JSON object.
Result<bool> FillRecord(std::string_view text, const ClassInfo& type, void* record);

/// Writes all fields of the record's actual class, even if T is only its base.
template<class T> std::string ToJson(const T& record, int indent = 0)
{
    if constexpr (std::is_polymorphic_v<T>)
        return WriteRecord(*FindClass(typeid(record)), dynamic_cast<const void*>(&record), indent);
    else
        return WriteRecord(ClassOf<T>(), &record, indent);
}

/// Returns no record if the text is empty, and an error if it is no JSON object.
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

/// Members that are missing in the JSON object keep their values.
template<class T> void FromJson(const Json& json, T& record) { FillRecord(json, ClassOf<T>(), &record); }

} // namespace engine
