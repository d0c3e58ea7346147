/*
 * Combines the results of other conditions, either at once or by counting how often they were all
 * met. MultipleFilter only asks its targets, while a counting filter changes its state when it is
 * checked, so each further IsPassed call with the same play counts again. The subclasses decide
 * where the count lives: in the object itself or in the achievement store.
 */
#include "game/progress/filters/TargetFilters.h"

#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"

#include <algorithm>
#include <stdexcept>

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(MultipleConditionMode, AND, OR)

DESCRIBE(MultipleFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(ConditionMode, targets)
}
DESCRIBE(BaseCountableFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(count, compareModes, targets)
}
DESCRIBE(VolatineCountableFilter) { BASES(BaseCountableFilter) }
DESCRIBE(NoneVolatineCountableFilter) { BASES(BaseCountableFilter) }

SpriteRef TargetFilter::Icon() const
{
    auto* able = dynamic_cast<const IAvatarAchievementFilter*>(FirstAvatarFilter(targets));
    return able ? able->Icon() : nullptr;
}

bool MultipleFilter::IsPassed(const IFilterInput& condition)
{
    auto passes = [&](const FilterRef& target) { return target->IsPassed(condition); };
    if (ConditionMode == MultipleConditionMode::OR)
        return std::ranges::any_of(targets, passes);
    // all_of is true for an empty list, so without the check for targets a condition with nothing
    // to meet would pass at once.
    return ConditionMode == MultipleConditionMode::AND && !targets.empty() && std::ranges::all_of(targets, passes);
}

bool MultipleFilter::HasSongs() const
{
    return ConditionMode == MultipleConditionMode::OR
               ? std::ranges::any_of(targets, [](const FilterRef& target) { return target->HasSongs(); })
               : TargetFilter::HasSongs();
}

bool BaseCountableFilter::IsPassed(const IFilterInput& condition)
{
    if (achievementId.empty())
        throw std::logic_error("Achievement id is not assigned!");
    auto passes = [&](const FilterRef& target) { return target->IsPassed(condition); };
    if (targets.empty() || !std::ranges::all_of(targets, passes))
        return false;
    // The count rises before it is compared, so the current play is included. With count 3 and
    // EQUALS, the third matching play passes and the fourth doesn't.
    IncreaseCount();
    return CommonUtils::Compare(compareModes, CurrentCount(), count);
}

std::string BaseCountableFilter::Description() const
{
    throw std::logic_error("a counted condition has no description");
}

void VolatineCountableFilter::IncreaseCount()
{
    // CurrentCount must be read before countedFor is updated, because it gives 0 for a count from
    // before BeginAnew. An old count of 4 thus becomes 1, not 5.
    currentCount = CurrentCount() + 1;
    countedFor = progress;
}

static AchievementProgressStore& Store() { return ApplicationStorageFactory::Instance().AchievementStorage; }

// The counter is found by achievementId alone, so conditions with the same id share one count.
int NoneVolatineCountableFilter::CurrentCount() const { return Store().GetCounter(achievementId); }
void NoneVolatineCountableFilter::IncreaseCount() { Store().IncreaseCounter(achievementId); }

} // namespace rvx
