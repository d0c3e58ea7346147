/// Stores records in the settings, as JSON. If a record can't be read, logs a warning and returns an empty one.
#pragma once

#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/object/RecordJson.h"

namespace rvx {

template<class T> T ReadStored(std::string_view key)
{
    engine::Result<std::optional<T>> stored = engine::FromJson<T>(engine::StoredSettings().GetText(key));
    if (!stored)
        engine::LogWarning("The stored setting \"{}\" can't be read: {}", key, stored.Message());
    return stored && *stored ? std::move(**stored) : T();
}

template<class T> void WriteStored(std::string_view key, const T& record)
{
    engine::StoredSettings().SetText(key, engine::ToJson(record));
    engine::StoredSettings().Save();
}

} // namespace rvx
