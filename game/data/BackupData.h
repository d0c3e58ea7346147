/// A stored setting in the form in which backups contain it.
#pragma once

#include "engine/base/Settings.h"

#include <optional>
#include <string>
#include <string_view>

namespace engine {
class Describer;
}

namespace rvx {

/// The numbers by which backups name the type of a value.
namespace TypeCode {
constexpr int Unknown = 0, Int16 = 7, Int32 = 9, Int64 = 11, Float = 13, Text = 18;
}

struct BackupData {
    void Describe(engine::Describer&);

    std::string data; ///< the value as text
    std::string key;
    int typeCode = TypeCode::Unknown; ///< some servers don't send it

    /// Returns the current value of the setting, or nothing if it doesn't exist.
    static std::optional<BackupData> Capture(std::string_view key, int typeCode,
                                             const engine::Settings& settings = engine::StoredSettings());
    /// Writes the value to the settings. Does nothing if `data` is empty. A number that can't be parsed becomes 0.
    void Restore(engine::Settings& settings = engine::StoredSettings()) const;
    void DeleteStored() const;
};

} // namespace rvx
