/// Conditions on what surrounds a play: its mode and difficulty, the hour, the lanes. And on what happens in it.
#pragma once

#include "game/progress/filters/BaseAchievementFilter.h"

namespace rvx {

class GameModeFilter final : public BaseAchievementFilter, public IKeywordFilter {
public:
    void Describe(engine::Describer&);
    rvx::GameMode gameMode{};
    bool playedInMode = true; ///< no: in any other mode

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    std::string ReplaceKeywords(std::string text) const override; ///< ~mode~
};

class DifficultyModeFilter final : public BaseAchievementFilter {
public:
    void Describe(engine::Describer&);
    Difficulty difficultMode{};

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
};

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

/// Ended on this day, from the first minute of one hour to the last of the other. Never across midnight.
class PlayAtDayOfWeekFilter final : public BaseAchievementFilter {
public:
    void Describe(engine::Describer&);
    DayOfWeek dayOfWeek{};
    float fromHour = 0, toHour = 0;

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
};

/// The player pressed in exactly so many lanes.
class LimitLaneFilter final : public BaseAchievementFilter, public IPlayResultFilter {
public:
    void Describe(engine::Describer&);
    int limitLane = 0;

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    std::string GetResultLine(const FinishedGameActivity& matchRecorder) const override; ///< green until one too many
    std::string GetInputResultLine(const FinishedGameFilterInput& context) override;
    bool IsBroken(const FinishedGameActivity& matchRecorder) const override;

private:
    std::string Line(bool isMet, const FinishedGameActivity& record) const;
};

/// An animation has sent the event with this id.
class ActionEventFilter final : public BaseAchievementFilter {
public:
    void Describe(engine::Describer&);
    std::string eventId;

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
};

} // namespace rvx
