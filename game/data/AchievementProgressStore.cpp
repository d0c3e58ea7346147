/*
 * Keeps flags and counters under a prefix plus the achievement id, song lists under a key with the
 * week, and the unrewarded list under one fixed key. A list is stored as one text joined by
 * commas. ReadIds and WriteIds convert it, so changing a list means reading, editing and writing
 * the whole.
 */
#include "game/data/AchievementProgressStore.h"

#include "engine/base/Unicode.h"
#include "game/data/StoredKey.h"

#include <algorithm>
#include <fmt/ranges.h>

namespace rvx {

using Ids = std::vector<std::string>;

static StoredKey CollectedKey(std::string_view id) { return StoredKey("AchievementStorage_Collected_", id); }
static StoredKey CounterKey(std::string_view id) { return StoredKey("AchievementCounterKey_", id); }
static std::string NoMissedSongsKey(int week) { return "NoMissedSongsInWeekKey_" + std::to_string(week); }
static constexpr const char* UnrewardedKey = "AchievementsUnrewarded";

static Ids ReadIds(std::string_view key)
{
    Ids ids = engine::Split(NonVolatineStorage::GetValue(key, ""), ",");
    // Splitting can yield empty parts, for example in "a,,b"; they are no ids.
    std::erase(ids, "");
    return ids;
}

// An id must not contain a comma, or it comes back as two.
static void WriteIds(std::string_view key, const Ids& ids)
{
    NonVolatineStorage::SetValue(key, fmt::format("{}", fmt::join(ids, ",")));
}

void AchievementProgressStore::MarkCollected(View achievementId) { SetValue(CollectedKey(achievementId), 1); }

bool AchievementProgressStore::IsCollected(View achievementId) const
{
    return GetValue(CollectedKey(achievementId), 0) == 1;
}

int AchievementProgressStore::GetCounter(View achievementId) const
{
    return ClampCounter(GetValue(CounterKey(achievementId), 0));
}

void AchievementProgressStore::IncreaseCounter(View achievementId)
{
    // Adds to the clamped value from GetCounter, not to the raw stored one.
    SetValue(CounterKey(achievementId), GetCounter(achievementId) + 1);
}

Ids AchievementProgressStore::GetNoMissedSongs(int week) const { return ReadIds(NoMissedSongsKey(week)); }

Ids AchievementProgressStore::AddNoMissedSong(int week, const std::string& songId)
{
    Ids songs = GetNoMissedSongs(week);
    if (songId.empty())
        return songs;
    songs.push_back(songId);
    // Keeps the first place of each id: adding "a" to "a,b" leaves "a,b". Duplicates that were
    // already stored disappear, too.
    Ids once;
    for (const std::string& id : songs)
        if (std::ranges::find(once, id) == once.end())
            once.push_back(id);
    WriteIds(NoMissedSongsKey(week), once);
    return once;
}

void AchievementProgressStore::RemoveNoMissedSong(int week, const std::string& songId)
{
    if (songId.empty())
        return;
    Ids songs = GetNoMissedSongs(week);
    std::erase(songs, songId);
    WriteIds(NoMissedSongsKey(week), songs);
}

Ids AchievementProgressStore::GetUnrewarded() const { return ReadIds(UnrewardedKey); }
void AchievementProgressStore::SetUnrewarded(const Ids& achievementIds) { WriteIds(UnrewardedKey, achievementIds); }

} // namespace rvx
