/// Conditions on the circumstances of a play: its mode and difficulty, the time of day, the lanes that were used. Also
/// on events that animations raise.
#pragma once

#include "game/progress/filters/BaseAchievementFilter.h"

namespace rvx {

class GameModeFilter final : public BaseAchievementFilter, public IKeywordFilter {
public:
    void Describe(engine::Describer&);
    rvx::GameMode gameMode{};
    bool playedInMode = true; ///< if false, the condition is met in all other modes

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    std::string ReplaceKeywords(std::string text) const override; ///< replaces ~mode~
};

class DifficultyModeFilter final : public BaseAchievementFilter {
public:
    void Describe(engine::Describer&);
    Difficulty difficultMode{};

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
};

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

/// Met if the play ended on this day of the week, from the first minute of `fromHour` to the last minute of `toHour`.
/// These hours can't extend past midnight.
class PlayAtDayOfWeekFilter final : public BaseAchievementFilter {
public:
    void Describe(engine::Describer&);
    DayOfWeek dayOfWeek{};
    float fromHour = 0, toHour = 0;

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
};

/// Met if the player pressed in exactly this number of lanes.
class LimitLaneFilter final : public BaseAchievementFilter, public IPlayResultFilter {
public:
    void Describe(engine::Describer&);
    int limitLane = 0;

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    /// Returns a green line until too many lanes were used.
    std::string GetResultLine(const FinishedGameActivity& matchRecorder) const override;
    std::string GetInputResultLine(const FinishedGameFilterInput& context) override;
    bool IsBroken(const FinishedGameActivity& matchRecorder) const override;

private:
    std::string Line(bool isMet, const FinishedGameActivity& record) const;
};

/// Met if an animation raised the event with this id.
class ActionEventFilter final : public BaseAchievementFilter {
public:
    void Describe(engine::Describer&);
    std::string eventId;

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
};

} // namespace rvx
