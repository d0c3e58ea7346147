/// Base class of the storages. Each storage gives typed access to one subject of the stored settings and keeps no data
/// itself.
#pragma once

#include "engine/base/Settings.h"

#include <string>
#include <string_view>

namespace rvx {

class NonVolatineStorage {
public:
    virtual ~NonVolatineStorage() = default;

    static void SetValue(std::string_view key, int value);
    static void SetValue(std::string_view key, float value);
    static void SetValue(std::string_view key, std::string_view value);
    static void SetValue(std::string_view key, const char* value) { SetValue(key, std::string_view(value)); }
    static void SetValue(std::string_view key, bool value) = delete; ///< write 1 or 0

    /// Return the fallback if there is no value, or if it has another type.
    static int GetValue(std::string_view key, int fallback);
    static float GetValue(std::string_view key, float fallback);
    static std::string GetValue(std::string_view key, std::string_view fallback);
    static std::string GetValue(std::string_view key, const char* fallback)
    {
        return GetValue(key, std::string_view(fallback));
    }

    static void DeleteKey(std::string_view key);

    /// Read and write a value in the form that backups use: as text, with a number for its type (TypeCode).
    static std::string ReadByType(std::string_view key, int typeCode,
                                  const engine::Settings& settings = engine::StoredSettings());
    static void WriteByType(std::string_view key, std::string_view value, int typeCode,
                            engine::Settings& settings = engine::StoredSettings());
};

} // namespace rvx
