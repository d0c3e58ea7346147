/*
 * Lets a tree of conditions act as a single one. GroupFilter builds the result lines from the
 * members that ResultFilters() returns and the separator from NextLine(), so the groups share that
 * code and differ in how they combine answers. An OrFilter holds CombinedFilters, and a call runs
 * down through them to the single conditions.
 */
#include "game/progress/filters/CombinedFilter.h"

#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"

#include <algorithm>

namespace rvx {

DESCRIBE(CombinedFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(filters)
}
DESCRIBE(OrFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(orCollection)
}

std::string GroupFilter::GetResultLine(const FinishedGameActivity& matchRecorder) const
{
    return Joined(ResultFilters(), NextLine(), [&](auto& filter) { return filter.GetResultLine(matchRecorder); });
}
std::string GroupFilter::GetInputResultLine(const FinishedGameFilterInput& context)
{
    return Joined(ResultFilters(), NextLine(), [&](auto& filter) { return filter.GetInputResultLine(context); });
}

static auto Passes(const IFilterInput& condition)
{
    return [&condition](const auto& filter) { return filter->IsPassed(condition); };
}
static auto BrokenBy(const FinishedGameActivity& record)
{
    return [&record](const IPlayResultFilter* filter) { return filter->IsBroken(record); };
}

// Stops at the first failure, so a counting condition behind it doesn't see this play. A group
// without conditions is met.
bool CombinedFilter::IsPassed(const IFilterInput& condition) { return std::ranges::all_of(filters, Passes(condition)); }
std::string CombinedFilter::Description() const { return Joined(filters, " & ", &BaseAchievementFilter::Description); }
bool CombinedFilter::IsBroken(const FinishedGameActivity& matchRecorder) const
{
    return std::ranges::any_of(ResultFilters(), BrokenBy(matchRecorder));
}

bool OrFilter::IsPassed(const IFilterInput& condition) { return std::ranges::any_of(orCollection, Passes(condition)); }
std::string OrFilter::NextLine() const { return "\n" + Translated("or") + " "; }
std::string OrFilter::Description() const
{
    return Joined(orCollection, NextLine(), &BaseAchievementFilter::Description);
}
bool OrFilter::HasSongs() const
{
    return std::ranges::any_of(orCollection, [](const auto& group) { return group->HasSongs(); });
}
bool OrFilter::IsBroken(const FinishedGameActivity& matchRecorder) const
{
    // All groups must be out of reach. With one group for under 5 misses and one for a score over
    // 20000, the fifth miss breaks only the first, so the result stays false.
    return std::ranges::all_of(ResultFilters(), BrokenBy(matchRecorder));
}

} // namespace rvx
