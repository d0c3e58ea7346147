#include "game/online/backup/RestoreDataResponse.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/data/PlayerSettingStorage.h"
#include "game/data/RemoteKeys.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(RestoreDataResponse) { FIELDS(backupDatas) }

/// Belongs to this installation and not to the player: where it loads from, what its testers have set, and the way to
/// its own backup. No backup of ours carries it.
static bool IsOfInstallation(const std::string& key)
{
    return key == PlayerSettingStorage::BackupDataIdKey || key.starts_with("debug") || key == "MULTI_CONFIG" ||
           std::ranges::any_of(RemoteKeys(), [&](const RemoteKey& remote) { return remote.key == key; });
}

static bool IsReadable(const BackupData& entry)
{
    constexpr size_t LongestKey = 1000, LongestText = 1 << 20;
    if (entry.key.empty() || entry.key.size() > LongestKey || entry.data.size() > LongestText)
        return false;
    if (entry.key.ends_with("InUseCharacter") && !IsPlainName(entry.data))
        return false; // it becomes part of a path
    switch (entry.typeCode) {
    case TypeCode::Int16:
    case TypeCode::Int32:
    case TypeCode::Int64:
        return ParseInt(entry.data).has_value();
    case TypeCode::Float:
        return ParseFloat(Replace(entry.data, ",", ".")).has_value(); // some devices write a decimal comma
    default:
        return true;
    }
}

bool RestoreDataResponse::Restore() const
{
    constexpr size_t Most = 200'000;
    const auto isEmpty = [](const BackupData& entry) { return entry.data.empty(); };
    if (std::ranges::all_of(backupDatas, isEmpty) || backupDatas.size() > Most)
        return false;
    const auto isFine = [&](const BackupData& entry) {
        return isEmpty(entry) || (IsReadable(entry) && !IsOfInstallation(entry.key));
    };
    if (!std::ranges::all_of(backupDatas, isFine)) {
        LogWarning("A backup is damaged: nothing of it was taken");
        return false;
    }
    for (const BackupData& entry : backupDatas)
        entry.Restore();
    StoredSettings().Save();
    return true;
}

} // namespace rvx
