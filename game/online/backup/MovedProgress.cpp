#include "game/online/backup/MovedProgress.h"

#include "engine/base/Dates.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "game/data/GameConfig.h"
#include "game/data/OwnKeys.h"
#include "game/data/StoredKey.h"
#include "game/levels/KeptRun.h"

#include <algorithm>
#include <limits>

namespace rvx {

using namespace engine;

namespace {

bool BeginsWithAny(std::string_view key, std::initializer_list<std::string_view> beginnings)
{
    return std::ranges::any_of(beginnings, [key](std::string_view beginning) { return key.starts_with(beginning); });
}

/// Returns true if two values have to be added up. The others are best scores and what is unlocked, where the larger
/// value is right.
bool AddsUp(std::string_view key)
{
    return BeginsWithAny(
        key, {"PlayerCoin", "num_", "gachaItem_", "ads_song_", "AchievementCounterKey_", "number_time_play_song"});
}

bool IsList(std::string_view key) { return BeginsWithAny(key, {"AchievementsUnrewarded", "NoMissedSongsInWeekKey_"}); }

/// Returns the value of a new player. A device that starts from the beginning gets the first coins again, so they must
/// not be counted.
int AtBeginning(std::string_view key) { return key == "PlayerCoin" ? GameConfig::DEFAULT_PLAYER_COIN : 0; }

std::string Sum(std::string_view key, std::string_view moved, std::string_view here)
{
    const int64_t won = int64_t(ParseInt(here).value_or(0)) - AtBeginning(key);
    const int64_t sum = ParseInt(moved).value_or(0) + std::max<int64_t>(won, 0);
    return std::to_string(std::min<int64_t>(sum, std::numeric_limits<int>::max()));
}

std::string Union(std::string_view before, std::string_view after)
{
    std::string all(before);
    const std::vector<std::string> known = Split(before, ",");
    for (const std::string& id : Split(after, ","))
        if (!id.empty() && std::ranges::find(known, id) == known.end())
            all += (all.empty() ? "" : ",") + id;
    return all;
}

} // namespace

std::string Joined(std::string_view key, std::string_view before, std::string_view after)
{
    if (IsList(key))
        return Union(before, after);
    if (key == "last-time-login") // with an earlier day, today would count as a new day again
        return std::string(DateTime::Parse(before) > DateTime::Parse(after) ? before : after);
    return std::string(IsKeptRun(key) && IsFurther(before, after) ? before : after);
}

std::string WithMoved(std::string_view key, std::string_view here)
{
    const std::string moved = StoredText(StoredKey(MovedToBackupPrefix, key));
    if (moved.empty())
        return std::string(here);
    return AddsUp(key) ? Sum(key, moved, here) : Joined(key, moved, here);
}

void RememberMoved(const BackupData& sent)
{
    if (AddsUp(sent.key) || IsList(sent.key) || IsKeptRun(sent.key))
        Store(StoredKey(MovedToBackupPrefix, sent.key), sent.data);
}

static std::vector<std::string> MovedKeys()
{
    std::vector<std::string> keys = StoredSettings().Keys();
    std::erase_if(keys, [](const std::string& key) { return !key.starts_with(MovedToBackupPrefix); });
    return keys;
}

void TakeBackMoved()
{
    for (const std::string& moved : MovedKeys())
        if (const std::string key = moved.substr(MovedToBackupPrefix.size()); AddsUp(key))
            Store(key, ParseInt(WithMoved(key, std::to_string(StoredInt(key, AtBeginning(key))))).value_or(0));
}

void ForgetMoved()
{
    for (const std::string& moved : MovedKeys())
        StoredSettings().Erase(moved);
}

} // namespace rvx
