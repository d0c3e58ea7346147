#include "game/online/backup/BackupDataCollection.h"

#include "engine/base/Hash.h"
#include "engine/base/SettingsCopy.h"
#include "engine/object/Describe.h"
#include "game/data/Ledger.h"
#include "game/data/OwnKeys.h"
#include "game/online/backup/JoinedProgress.h"
#include "game/online/backup/RestoreDataResponse.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(BackupDataCollection)
{
    BASES(ExtendedRequest)
    FIELDS(backupDatas, backupDataId)
}

/// Returns an entry without data if there is no such value.
static BackupData EntryOf(std::string_view key, const Settings& settings)
{
    const Settings::Kind kind = settings.KindOf(key);
    const int typeCode = kind == Settings::Kind::Int     ? TypeCode::Int32
                         : kind == Settings::Kind::Float ? TypeCode::Float
                                                         : TypeCode::Text;
    return BackupData::Capture(key, typeCode, settings).value_or(BackupData{"", std::string(key), typeCode});
}

static std::vector<BackupData> EntriesOf(const Settings& settings)
{
    std::vector<BackupData> entries;
    for (const std::string& key : settings.Keys())
        entries.push_back(EntryOf(key, settings));
    return entries;
}

/// Web pages may have stored values, too. With many of them, the whole backup would be too large to be restored.
static constexpr size_t MostBytesOfPages = 256 << 10;

/// Returns false if the value may come from a web page and no longer fits.
static bool TakeRoomOfPages(const BackupData& entry, size_t& room)
{
    constexpr size_t OtherMembers = 100; // of the record that is sent
    const size_t size = entry.key.size() + entry.data.size() + OtherMembers;
    const bool fits = !MayPagesStore(entry.key) || size <= room;
    if (fits && MayPagesStore(entry.key))
        room -= size;
    return fits;
}

void BackupDataCollection::Collect()
{
    TakeBackMoved();
    collected.AddMissing(StoredSettings());
    size_t roomOfPages = MostBytesOfPages;
    for (const std::string& key : collected.Keys()) {
        const BackupData entry = EntryOf(key, collected);
        // one value that can't be restored would make the whole backup useless
        if (!IsInBackup(key) || !RestoreDataResponse::CanTake(entry) || !TakeRoomOfPages(entry, roomOfPages))
            collected.Erase(key);
    }
    backupDatas = EntriesOf(collected);
}

bool BackupDataCollection::Join(const RestoreDataResponse& earlier)
{
    Settings backup = earlier.Progress();
    const bool isNewer = ContinuesBackup(collected, backup);
    PayBackFirstCoins(backup, collected);
    WriteLedger(collected);
    Settings& here = StoredSettings();
    // If the player has deleted the progress meanwhile, its counts must not have entries any more.
    const auto belongsHere = [&here](std::string_view count) { return count.empty() || here.Has(count); };
    for (const std::string& key : collected.Keys())
        if (key.starts_with(LedgerPrefix) && belongsHere(CountOfEntry(key)))
            here.SetInt(key, collected.GetInt(key));
    if (!here.Save())
        return false;
    const Settings all = isNewer ? collected : JoinedAndCounted(backup, collected);
    backupDatas = EntriesOf(all);
    for (const std::string& key : backup.Keys())
        if (IsInBackup(key) && !all.Has(key))
            backupDatas.push_back(EntryOf(key, all)); // without data, so that the value isn't restored any more
    return true;
}

void BackupDataCollection::DeleteAllStored() const
{
    const auto hasChanged = [this](std::string_view key) {
        return EntryOf(key, collected).data != EntryOf(key, StoredSettings()).data;
    };
    std::vector<BackupData> moved = EntriesOf(collected);
    // The ledger's entries of a count stay with it. Otherwise the whole count would look like a new change.
    std::erase_if(
        moved, [&](const BackupData& entry) { return hasChanged(entry.key) || hasChanged(CountOfEntry(entry.key)); });
    for (const BackupData& entry : moved)
        entry.DeleteStored();
    WriteLedger(StoredSettings(), NewUuidDigits()); // what was won or spent meanwhile
    CopySettingsAnew();                             // so that the moved values aren't offered to the player again
}

} // namespace rvx
