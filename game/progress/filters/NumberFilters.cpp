/*
 * Compares one number of a play with a wanted value and puts both into words. The filters differ
 * mainly in What(), which names the field of the record, the wanted value, the word and the unit;
 * the template does the rest through it. Holds() is the bare comparison, and IsPassed() adds the
 * demand that a note could be missed.
 */
#include "game/progress/filters/NumberFilters.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"

#include <limits>

namespace rvx {

using namespace engine;

DESCRIBE(CoolFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(cool, compareModes)
}
DESCRIBE(GoodFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(good, compareModes)
}
DESCRIBE(PerfectFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(perfect, compareModes)
}
DESCRIBE(MissFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(totalMiss, compareModes)
}
DESCRIBE(ScoreFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(score, compareModes)
}
DESCRIBE(AccuracyFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(accuracy, compareModes)
}

template<class Number> bool NumberFilter<Number>::Holds(const FinishedGameActivity& record) const
{
    const Subject what = What();
    // what.value is a pointer to a member, so this line reads whichever field What() chose.
    return CommonUtils::Compare(compareModes, record.*what.value, what.wanted);
}

template<class Number> bool NumberFilter<Number>::IsPassed(const IFilterInput& condition)
{
    const FinishedGameActivity* play = SkilledPlayIn(condition);
    return play && Holds(*play);
}

template<class Number> std::string NumberFilter<Number>::Bound() const
{
    const std::string_view pattern = compareModes == CompareMode::LESS_THAN   ? "under {0}"
                                     : compareModes == CompareMode::MORE_THAN ? "over {0}"
                                                                              : "exactly {0}";
    return Format(Translated(pattern), TextUtil::InLanguage(Format("{0}{1}", What().wanted, What().unit)));
}

template<class Number> std::string NumberFilter<Number>::Description() const
{
    return Format(Translated("{0}: {1}"), Translated(What().word), Bound());
}

template<class Number> std::string NumberFilter<Number>::Line(bool isMet, const FinishedGameActivity& record) const
{
    const Subject what = What();
    const std::string reached =
        Format("{0}{1} ({2})", TextUtil::InLanguage(Format("{0}", record.*what.value)), what.unit, Bound());
    return Marked(isMet, Format(Translated("{0}: {1}"), Translated(what.word), reached));
}

template<class Number> std::string NumberFilter<Number>::GetResultLine(const FinishedGameActivity& matchRecorder) const
{
    // Asks Holds() alone, so a line for a score over 20000 stays red until the score passes it.
    // GetInputResultLine() asks IsPassed(), so its line is also red if no note could be missed.
    return Line(Holds(matchRecorder), matchRecorder);
}

template<class Number> std::string NumberFilter<Number>::GetInputResultLine(const FinishedGameFilterInput& context)
{
    return Line(IsPassed(context), *context.record);
}

template<class Number> bool NumberFilter<Number>::IsBroken(const FinishedGameActivity& matchRecorder) const
{
    // These numbers only grow.
    const Subject what = What();
    // With under 10, the tenth miss breaks the condition, because 10 is no longer below 10. With
    // exactly 0, the first miss does. MORE_THAN gives false, since a higher number can still come.
    return compareModes == CompareMode::LESS_THAN
               ? matchRecorder.*what.value >= what.wanted
               : compareModes == CompareMode::EQUALS && matchRecorder.*what.value > what.wanted;
}

// The bodies of the template are defined here and not in the header, so a filter on another number
// type needs its own line.
template class NumberFilter<int>;
template class NumberFilter<float>;

static constexpr int Unlimited = std::numeric_limits<int>::max();

std::string MissFilter::Description() const
{
    return totalMiss < 1 ? Translated("No miss") : NumberFilter::Description();
}

AssetRef<MissFilter> MissFilter::UnlimitMissFilter()
{
    auto filter = std::make_shared<MissFilter>();
    // Sets only the number, so IsUnlimited() recognises this filter only if compareModes starts as
    // LESS_THAN.
    filter->totalMiss = Unlimited;
    return filter;
}

bool MissFilter::IsUnlimited() const { return compareModes == CompareMode::LESS_THAN && totalMiss == Unlimited; }

} // namespace rvx
