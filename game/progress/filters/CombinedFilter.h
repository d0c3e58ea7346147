/// Several conditions as one: all of a group must hold, or one of several groups.
///
///     {OrFilter orCollection=[{filters=[{MissFilter totalMiss=5}]}  {filters=[{ScoreFilter ...} {AccuracyFilter
///     ...}]}]}
#pragma once

#include "game/progress/filters/FilterList.h"

namespace rvx {

/// Speaks for those of its members that look at the numbers of a play, a line for each.
class GroupFilter : public BaseAchievementFilter, public IPlayResultFilter {
public:
    std::string GetResultLine(const FinishedGameActivity& matchRecorder) const final;
    std::string GetInputResultLine(const FinishedGameFilterInput& context) final;

protected:
    virtual std::vector<IPlayResultFilter*> ResultFilters() const = 0;
    virtual std::string NextLine() const { return "\n"; } ///< what stands between two of them
};

/// All of them. Who comes after the first failing one isn't asked.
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

/// One of them. Who comes after the first passing one isn't asked.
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
