/*
 * Checks a play's TopPercent and writes the lines that show the result. RankFilter does the shared
 * work, and its subclasses supply the bound for the texts and the test that decides, so these two
 * have to agree.
 */
#include "game/progress/filters/TopPercentFilters.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"

namespace rvx {

DESCRIBE(TopPercentFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(rating)
}
DESCRIBE(MaxTopPercentFilter) { BASES(BaseAchievementFilter) }

bool RankFilter::IsPassed(const IFilterInput& condition)
{
    const FinishedGameActivity* play = SkilledPlayIn(condition);
    // The tests treat their bounds differently: a rating of 10 accepts 9 but not 10, while
    // MaxTopPercentFilter accepts 1 itself.
    return play && IsReached(play->TopPercent) && !dynamic_cast<const TwoPlayerGameActivity*>(play);
}

std::string RankFilter::Description() const
{
    return engine::Format(Translated("Get into {0}% of top players"), Bound());
}

static std::string Line(bool isMet, float bound)
{
    return Marked(isMet, engine::Format(Translated("{0}% of top players"), bound));
}

std::string RankFilter::GetResultLine(const FinishedGameActivity&) const { return Line(false, Bound()); }
std::string RankFilter::GetInputResultLine(const FinishedGameFilterInput& context)
{
    return Line(IsPassed(context), Bound());
}

std::string TopPercentFilter::GetInputResultLine(const FinishedGameFilterInput& context)
{
    return Marked(IsPassed(context), engine::Format("{0}% of top players", rating));
}

} // namespace rvx
