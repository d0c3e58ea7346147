#include "game/online/backup/BackupDataCollection.h"

#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/data/OwnKeys.h"
#include "game/online/backup/RestoreDataResponse.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(BackupDataCollection)
{
    BASES(ExtendedRequest)
    FIELDS(backupDatas, backupDataId)
}

/// Besides what the game itself guards: scores, achievements, choices, the profile. Ids stand around these.
static constexpr std::string_view Parts[] = {
    "high_score",
    "Rating_",
    "favorite_song_",
    "WeekComplete-",
    "week-run-",
    "current-week-unlock",
    "ModPin",
    "-hard-mode-unlock",
    "unlock-note_up-",
    "IsUnlockChar2",
    "UnlockWeapon",
    "InUseWeapon",
    "InUseCharacter",
    "current_gun_id",
    "NOTE-Color-",
    "AchievementCounterKey_",
    "NoMissedSongsInWeekKey_",
    "GameCounter_",
    "login-day-",
    "last-time-login",
    "total_number_song_unlock",
    "last_songs_unlock",
    "PlayerNameKey",
    "PlayerAvatar",
};

/// Whatever is listed at the moment: lists come late, or lack what the player owns.
static bool IsOfPlayer(std::string_view key)
{
    constexpr std::string_view OfDevice[] = {"is_banned", "log_buy_coin_data", BytesOfPagesKey};
    if (IsKeyOfInstallation(key) || std::ranges::count(OfDevice, key))
        return false;
    return IsOwnKey(key) ||
           std::ranges::any_of(Parts, [key](std::string_view part) { return key.find(part) != key.npos; });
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
        if (IsOfPlayer(key))
            if (auto entry = BackupData::Capture(key, TypeCodeOf(StoredSettings().KindOf(key))))
                if (RestoreDataResponse::CanTake(*entry)) // else nothing of the backup could be restored
                    backupDatas.push_back(std::move(*entry));
}

void BackupDataCollection::DeleteAllStored() const
{
    for (const BackupData& sent : backupDatas)
        if (const auto now = BackupData::Capture(sent.key, sent.typeCode); now && now->data == sent.data)
            sent.DeleteStored();
    StoredSettings().Save();
}

} // namespace rvx
