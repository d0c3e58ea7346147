/// Records in the stored settings, as JSON. What can't be read counts as nothing stored.
#pragma once

#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/object/RecordJson.h"

namespace rvx {

template<class T> T ReadStored(std::string_view key)
{
    engine::Result<std::optional<T>> stored = engine::FromJson<T>(engine::StoredSettings().GetText(key));
    if (!stored)
        engine::LogWarning("What is stored as \"{}\" can't be read: {}", key, stored.Message());
    return stored && *stored ? std::move(**stored) : T();
}

template<class T> void WriteStored(std::string_view key, const T& record)
{
    engine::StoredSettings().SetText(key, engine::ToJson(record));
    engine::StoredSettings().Save();
}

} // namespace rvx
