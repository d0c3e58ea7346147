#include "game/online/backup/JoinedProgress.h"

#include "engine/base/Dates.h"
#include "engine/base/Unicode.h"
#include "game/data/Ledger.h"
#include "game/data/OwnKeys.h"
#include "game/levels/KeptRun.h"

#include <algorithm>

namespace rvx {

using namespace engine;

/// Returns true if the larger of two values is right: for what the player has won, but not for choices.
static bool IsWon(std::string_view key)
{
    const KeyOwner owner = OwnerOf(key);
    return owner == KeyOwner::Game || owner == KeyOwner::Progress;
}

static bool IsList(std::string_view key)
{
    return key.starts_with("AchievementsUnrewarded") || key.starts_with("NoMissedSongsInWeekKey_");
}

static std::string Union(std::string all, std::string_view more)
{
    const std::vector<std::string> known = Split(all, ",");
    for (const std::string& id : Split(more, ","))
        if (!id.empty() && std::ranges::find(known, id) == known.end())
            all += (all.empty() ? "" : ",") + id;
    return all;
}

/// Returns true if `before` has the value that stays, although both have one.
static bool StaysAsBefore(const std::string& key, const Settings& before, const Settings& after)
{
    if (key == "last-time-login") // with an earlier day, today would count as a new day again
        return DateTime::Parse(before.ViewText(key)) > DateTime::Parse(after.ViewText(key));
    return before.GetInt(key) > after.GetInt(key) && IsWon(key);
}

/// A week that is finished in one of the two states has no run there, and counts as further than any run.
static void JoinRuns(Settings& all, const std::string& key, const Settings& before, const Settings& after)
{
    const std::string former = before.GetText(key), latter = after.GetText(key);
    if (!former.empty() && !latter.empty())
        all.SetText(key, IsFurther(former, latter) ? former : latter);
    else if (IsWeekOfRunFinished(key, former.empty() ? before : after))
        all.Erase(key);
}

Settings Joined(const Settings& before, const Settings& after)
{
    Settings all;
    all.AddMissing(after);
    for (const std::string& key : before.Keys())
        if (after.Has(key) && StaysAsBefore(key, before, after))
            all.Erase(key);
    all.AddMissing(before);
    for (const std::string& key : all.Keys())
        if (IsKeptRun(key))
            JoinRuns(all, key, before, after);
        else if (IsList(key))
            all.SetText(key, Union(before.GetText(key), after.GetText(key)));
    return all;
}

Settings JoinedAndCounted(const Settings& before, const Settings& after)
{
    Settings all = Joined(before, after);
    CountFromLedger(all);
    WriteLedger(all, BeforeLedger); // if two devices have spent the same coins, the sum was below 0
    return all;
}

} // namespace rvx
