/*
 * Checks the circumstances of a play, or an event, against the values of a condition. Each
 * IsPassed first looks for its kind of input and returns false for others, so one list can receive
 * both kinds. The lookup it uses decides which plays count: mode and weekday take any finished
 * play, lanes only one in which a note could be missed, and difficulty also demands the song's own
 * notes.
 */
#include "game/progress/filters/ContextFilters.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/GameModes.h"

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)

DESCRIBE(GameModeFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(gameMode, playedInMode)
}
DESCRIBE(DifficultyModeFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(difficultMode)
}
DESCRIBE(PlayAtDayOfWeekFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(dayOfWeek, fromHour, toHour)
}
DESCRIBE(LimitLaneFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(limitLane)
}
DESCRIBE(ActionEventFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(eventId)
}

static std::string ModeText(GameMode mode) { return Translated(CommonUtils::GetEnumDescription(mode)); }

bool GameModeFilter::IsPassed(const IFilterInput& condition)
{
    const FinishedGameActivity* play = PlayIn(condition);
    // Compares two bools: with playedInMode false, a play in gameMode gives true == false and
    // fails, while a play in another mode passes. Without a play the condition fails in both
    // settings.
    return play && (play->GetGameMode() == gameMode) == playedInMode;
}

std::string GameModeFilter::Description() const
{
    return Format(Translated("Finish song in <color=#00FF00>{0}</color> mode"), ModeText(gameMode));
}

std::string GameModeFilter::ReplaceKeywords(std::string text) const
{
    // Green is only a highlight here and says nothing about whether the condition is met.
    ReplaceAll(text, "~mode~", Marked(true, ModeText(gameMode)));
    return text;
}

/// Returns false for modes without hearts: their songs can't be lost, so the difficulty says nothing.
static bool CanBeLost(const FinishedGameActivity& play)
{
    return !RulesOf(play.GetGameMode()).Has(GameModeRules::NoHearts);
}

bool DifficultyModeFilter::IsPassed(const IFilterInput& condition)
{
    const FinishedGameActivity* play = SkilledPlayOfSongIn(condition);
    return play && play->Difficulty == difficultMode && CanBeLost(*play);
}

std::string DifficultyModeFilter::Description() const
{
    return Format(Translated("Play in {0} mode"), EnumOf<Difficulty>().Text(int64_t(difficultMode)));
}

bool PlayAtDayOfWeekFilter::IsPassed(const IFilterInput& condition)
{
    const FinishedGameActivity* play = PlayIn(condition);
    // Compares plain numbers, so the order of the values in DayOfWeek matters.
    if (!play || play->Date.Weekday() != int(dayOfWeek))
        return false;
    // Drops the minutes: with 18 to 20, a play at 20:59 counts as 20 and passes, one at 21:00
    // fails. A fromHour of 18.5 lets plays in only from 19:00.
    const float hour = float(play->Date.Split().hour);
    return fromHour <= hour && hour <= toHour;
}

std::string PlayAtDayOfWeekFilter::Description() const
{
    return Format(Translated("Playing from {0} to {1} on {2}"), fromHour, toHour,
                  EnumOf<DayOfWeek>().Text(int64_t(dayOfWeek)));
}

bool LimitLaneFilter::IsPassed(const IFilterInput& condition)
{
    const FinishedGameActivity* play = SkilledPlayIn(condition);
    return play && play->PressedLaneCount() == limitLane;
}

std::string LimitLaneFilter::Description() const { return Format(Translated("Only use {0} lanes"), limitLane); }

std::string LimitLaneFilter::Line(bool isMet, const FinishedGameActivity& record) const
{
    return Marked(isMet, Format(Translated("Lanes used: {0} (must be {1})"), record.PressedLaneCount(), limitLane));
}

std::string LimitLaneFilter::GetResultLine(const FinishedGameActivity& matchRecorder) const
{
    // Asks IsBroken() because the count may still grow: with limitLane 3, two lanes give a green
    // line during the play, but a red one in GetInputResultLine(), which asks IsPassed().
    return Line(!IsBroken(matchRecorder), matchRecorder);
}

std::string LimitLaneFilter::GetInputResultLine(const FinishedGameFilterInput& context)
{
    return Line(IsPassed(context), *context.record);
}

bool LimitLaneFilter::IsBroken(const FinishedGameActivity& matchRecorder) const
{
    return matchRecorder.PressedLaneCount() > limitLane;
}

bool ActionEventFilter::IsPassed(const IFilterInput& condition)
{
    auto* input = dynamic_cast<const ActionEventFilterInput*>(&condition);
    // Another kind of input or a missing event fails before the ids are compared.
    return input && input->event && input->event->eventId == eventId;
}

std::string ActionEventFilter::Description() const { return Translated("Hit") + " " + eventId; }

} // namespace rvx
