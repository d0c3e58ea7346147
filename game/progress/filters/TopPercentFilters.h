/// Conditions on the player's estimated rank among all players, in percent: smaller is better. Plays of two players
/// don't count.
#pragma once

#include "game/progress/filters/BaseAchievementFilter.h"

namespace rvx {

class RankFilter : public BaseAchievementFilter, public IPlayResultFilter {
public:
    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    /// Returns a red line, because the rank is only known at the end.
    std::string GetResultLine(const FinishedGameActivity& matchRecorder) const override;
    std::string GetInputResultLine(const FinishedGameFilterInput& context) override;
    bool IsBroken(const FinishedGameActivity&) const override { return false; }

protected:
    virtual float Bound() const = 0;
    virtual bool IsReached(int topPercent) const = 0;
};

/// Met if the rank is smaller than `rating`.
class TopPercentFilter final : public RankFilter {
public:
    void Describe(engine::Describer&);
    float rating = 0;

    /// Returns the line in English, not in the player's language.
    std::string GetInputResultLine(const FinishedGameFilterInput& context) override;

private:
    float Bound() const override { return rating; }
    bool IsReached(int topPercent) const override { return rating > float(topPercent); }
};

/// Met by the best possible rank.
class MaxTopPercentFilter final : public RankFilter {
public:
    void Describe(engine::Describer&);

private:
    float Bound() const override { return 1; }
    bool IsReached(int topPercent) const override { return topPercent <= 1; }
};

} // namespace rvx
