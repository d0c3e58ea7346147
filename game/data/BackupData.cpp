/*
 * Copies single settings to and from their backup form; the type code selects how
 * NonVolatineStorage converts the value to text and back.
 */
#include "game/data/BackupData.h"

#include "engine/object/Describe.h"
#include "game/data/NonVolatineStorage.h"

namespace rvx {

DESCRIBE(BackupData) { FIELDS(data, key, typeCode) }

std::optional<BackupData> BackupData::Capture(std::string_view key, int typeCode, const engine::Settings& settings)
{
    if (key.empty() || !settings.Has(key))
        return {};
    return BackupData{NonVolatineStorage::ReadByType(key, typeCode, settings), std::string(key), typeCode};
}

void BackupData::Restore(engine::Settings& settings) const
{
    if (!data.empty())
        NonVolatineStorage::WriteByType(key, data, typeCode, settings);
}

// Works on the stored settings, even if Restore was given others.
void BackupData::DeleteStored() const { engine::StoredSettings().Erase(key); }

} // namespace rvx
