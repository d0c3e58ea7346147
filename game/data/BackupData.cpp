#include "game/data/BackupData.h"

#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/data/NonVolatineStorage.h"

namespace rvx {

DESCRIBE(BackupData) { FIELDS(data, key, typeCode) }

std::optional<BackupData> BackupData::Capture(std::string_view key, int typeCode)
{
    if (key.empty() || !engine::StoredSettings().Has(key))
        return {};
    return BackupData{NonVolatineStorage::ReadByType(key, typeCode), std::string(key), typeCode};
}

void BackupData::Restore() const
{
    if (!data.empty())
        NonVolatineStorage::WriteByType(key, data, typeCode);
}

void BackupData::DeleteStored() const { engine::StoredSettings().Erase(key); }

} // namespace rvx
