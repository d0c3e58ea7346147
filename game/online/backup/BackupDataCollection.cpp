#include "game/online/backup/BackupDataCollection.h"

#include "engine/base/SettingsCopy.h"
#include "engine/object/Describe.h"
#include "game/data/OwnKeys.h"
#include "game/online/backup/MovedProgress.h"
#include "game/online/backup/RestoreDataResponse.h"

namespace rvx {

using namespace engine;

DESCRIBE(BackupDataCollection)
{
    BASES(ExtendedRequest)
    FIELDS(backupDatas, backupDataId)
}

static int TypeCodeOf(Settings::Kind kind)
{
    return kind == Settings::Kind::Int     ? TypeCode::Int32
           : kind == Settings::Kind::Float ? TypeCode::Float
                                           : TypeCode::Text;
}

void BackupDataCollection::Collect()
{
    backupDatas.clear();
    for (const std::string& key : StoredSettings().Keys())
        if (IsInBackup(key))
            if (auto entry = BackupData::Capture(key, TypeCodeOf(StoredSettings().KindOf(key))))
                // otherwise one bad value would make the whole backup useless
                if (RestoreDataResponse::CanTake(*entry)) {
                    entry->data = WithMoved(key, entry->data);
                    backupDatas.push_back(std::move(*entry));
                }
}

void BackupDataCollection::DeleteAllStored() const
{
    for (const BackupData& sent : backupDatas) {
        const auto now = BackupData::Capture(sent.key, sent.typeCode);
        if (!now || WithMoved(sent.key, now->data) != sent.data)
            continue;
        sent.DeleteStored();
        RememberMoved(sent);
    }
    StoredSettings().Save();
    CopySettingsAnew(); // so that the moved values aren't offered to the player again
}

} // namespace rvx
