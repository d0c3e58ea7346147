/// One stored setting on its way to a backup or back.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {
class Describer;
}

namespace rvx {

/// Numbers of the backup format.
namespace TypeCode {
constexpr int Unknown = 0, Int16 = 7, Int32 = 9, Int64 = 11, Float = 13, Text = 18;
}

struct BackupData {
    void Describe(engine::Describer&);

    std::string data; ///< the value as text
    std::string key;
    int typeCode = TypeCode::Unknown; ///< some servers don't tell

    /// The setting as it is now; nothing when there is none.
    static std::optional<BackupData> Capture(std::string_view key, int typeCode);
    /// Writes it back. Empty data changes nothing; a number that can't be read becomes 0.
    void Restore() const;
    void DeleteStored() const;
};

} // namespace rvx
