/// Combines several conditions to a single one: all conditions of a group must be met, or one of several groups.
///
///     {OrFilter orCollection=[{filters=[{MissFilter totalMiss=5}]}
///                             {filters=[{ScoreFilter ...} {AccuracyFilter ...}]}]}
#pragma once

#include "game/progress/filters/FilterList.h"

namespace rvx {

/// Joins the result lines of those members that check the result of a play.
class GroupFilter : public BaseAchievementFilter, public IPlayResultFilter {
public:
    std::string GetResultLine(const FinishedGameActivity& matchRecorder) const final;
    std::string GetInputResultLine(const FinishedGameFilterInput& context) final;

protected:
    virtual std::vector<IPlayResultFilter*> ResultFilters() const = 0;
    virtual std::string NextLine() const { return "\n"; } ///< the separator between two result lines
};

/// Met if all conditions are met. Doesn't check those behind the first one that fails.
class CombinedFilter final : public GroupFilter {
public:
    void Describe(engine::Describer&);
    FilterList filters;

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    bool HasSongs() const override { return HaveSongs(filters); }
    bool IsBroken(const FinishedGameActivity& matchRecorder) const override;

private:
    std::vector<IPlayResultFilter*> ResultFilters() const override { return Select<IPlayResultFilter>(filters); }
};

/// Met if one group is met. Doesn't check those behind the first one that is met.
class OrFilter final : public GroupFilter {
public:
    void Describe(engine::Describer&);
    std::vector<engine::AssetRef<CombinedFilter>> orCollection;

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    bool HasSongs() const override;
    bool IsBroken(const FinishedGameActivity& matchRecorder) const override;

private:
    std::vector<IPlayResultFilter*> ResultFilters() const override { return Select<IPlayResultFilter>(orCollection); }
    std::string NextLine() const override;
};

} // namespace rvx
