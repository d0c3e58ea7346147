#include "game/online/backup/RestoreDataResponse.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/data/OwnKeys.h"
#include "game/data/StoredKey.h"
#include "game/levels/KeptRun.h"
#include "game/online/backup/MovedProgress.h"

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
    // never replaces a number, which the game would then miss
    case TypeCode::Text:
        return StoredSettings().KindOf(entry.key) == Settings::Kind::Text || !StoredSettings().Has(entry.key);
    default:
        return false;
    }
}

/// Returns true if the current value is better than the one in the backup. This device may have more coins or better
/// scores, because the player has played since the backup, or because it comes from another device.
static bool IsMoreHere(std::string_view key, std::string_view before)
{
    if (IsKeptRun(key))
        return IsFurtherHere(key, before);
    const KeyOwner owner = OwnerOf(key);
    const bool counts = owner == KeyOwner::Game || owner == KeyOwner::Progress;
    return counts && StoredSettings().KindOf(key) == Settings::Kind::Int &&
           StoredSettings().GetInt(key) > ParseInt(before).value_or(0);
}

void JoinWithStored(Settings& copy)
{
    for (const std::string& key : copy.Keys()) {
        const bool isText = copy.KindOf(key) == Settings::Kind::Text;
        if (IsMoreHere(key, isText ? copy.GetText(key) : std::to_string(copy.GetInt(key))))
            copy.Erase(key);
        else if (isText)
            copy.SetText(key, Joined(key, StoredText(key), copy.GetText(key)));
    }
}

bool RestoreDataResponse::Restore(bool isOfThisDevice) const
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
    if (isOfThisDevice)
        TakeBackMoved();
    ForgetMoved();
    std::vector<BackupData> taken = backupDatas;
    std::erase_if(taken, [](const BackupData& entry) { // backups of earlier versions also contain values of the device
        return OwnerOf(entry.key) == KeyOwner::Device || IsMoreHere(entry.key, entry.data);
    });
    for (BackupData& entry : taken) {
        entry.data = Joined(entry.key, StoredText(entry.key), entry.data);
        entry.Restore();
    }
    StoredSettings().Save();
    return true;
}

} // namespace rvx
