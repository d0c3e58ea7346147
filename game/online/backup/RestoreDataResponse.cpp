#include "game/online/backup/RestoreDataResponse.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/data/Ledger.h"
#include "game/data/OwnKeys.h"
#include "game/online/backup/JoinedProgress.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(RestoreDataResponse) { FIELDS(backupDatas) }

bool RestoreDataResponse::CanTake(const BackupData& entry)
{
    constexpr size_t LongestKey = 1000, LongestText = 1 << 20;
    if (entry.key.empty() || entry.key.size() > LongestKey || entry.data.size() > LongestText)
        return false;
    if (!IsSafeValue(entry.key, entry.data) || OwnerOf(entry.key) == KeyOwner::Installation)
        return false;
    switch (entry.typeCode) {
    case TypeCode::Int16:
    case TypeCode::Int32:
    case TypeCode::Int64:
        return ParseInt(entry.data).has_value();
    case TypeCode::Float:
        return ParseFloat(Replace(entry.data, ",", ".")).has_value(); // some devices write a decimal comma
    // A text may not replace a number of the game, because the game couldn't read it. It may replace a number under a
    // key that web pages can use: a page may have stored this number, and that must not prevent the restoration.
    case TypeCode::Text:
        return StoredSettings().KindOf(entry.key) == Settings::Kind::Text || !StoredSettings().Has(entry.key) ||
               MayPagesStore(entry.key);
    default:
        return false;
    }
}

Settings RestoreDataResponse::Progress() const
{
    Settings progress;
    for (const BackupData& entry : backupDatas)
        if (CanTake(entry) && OwnerOf(entry.key) != KeyOwner::Device)
            entry.Restore(progress);
    AddLedger(progress);
    return progress;
}

bool RestoreDataResponse::Restore() const
{
    constexpr size_t Most = 200'000;
    const auto isEmpty = [](const BackupData& entry) { return entry.data.empty(); };
    if (std::ranges::all_of(backupDatas, isEmpty) || backupDatas.size() > Most)
        return false;
    const auto isFine = [&](const BackupData& entry) { return isEmpty(entry) || CanTake(entry); };
    if (!std::ranges::all_of(backupDatas, isFine)) {
        LogWarning("A backup is damaged, so nothing of it was restored");
        return false;
    }
    Settings& here = StoredSettings();
    Settings backup = Progress();
    if (ContinuesBackup(here, backup)) // what the player has spent or removed since then must not come back
        return true;
    TakeBackMoved();
    PayBackFirstCoins(backup, here);
    WriteLedger(here);
    const Settings all = JoinedAndCounted(here, backup);
    here.EraseAll();
    here.AddMissing(all);
    here.Save();
    return true;
}

} // namespace rvx
