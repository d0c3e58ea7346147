/// Conditions that combine or count other conditions, their targets. Keywords and pictures come from the targets.
#pragma once

#include "game/progress/filters/FilterList.h"

namespace rvx {

class TargetFilter : public BaseAchievementFilter, public IKeywordFilter {
public:
    FilterList targets;

    std::string ReplaceKeywords(std::string text) const final { return rvx::ReplaceKeywords(targets, std::move(text)); }
    bool HasSongs() const override { return HaveSongs(targets); }
    bool IsAvatarAchievementFilter() const final { return FirstAvatarFilter(targets); }
    /// Returns the icon of the first target that has a picture. Null if this target itself only has the picture of
    /// another condition.
    engine::SpriteRef Icon() const;
};

enum class MultipleConditionMode { AND, OR };

/// Met if all targets are met, or one of them, depending on the mode. Has no description for players.
class MultipleFilter final : public TargetFilter {
public:
    void Describe(engine::Describer&);
    MultipleConditionMode ConditionMode = MultipleConditionMode::AND;

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override { return ""; }
    bool HasSongs() const override;
};

/// Counts how often all targets were met, and compares this count. Only works directly in an achievement, not inside of
/// other conditions, because the count belongs to an achievement.
class BaseCountableFilter : public TargetFilter {
public:
    void Describe(engine::Describer&);
    int count = 0;
    CompareMode compareModes = CompareMode::EQUALS;

    /// Increases the count whenever all targets are met, even if the comparison then fails.
    bool IsPassed(const IFilterInput& condition) final;
    FilterCheckResult Progress() const final { return {CurrentCount(), count}; }
    std::string Description() const final;

    virtual int CurrentCount() const = 0;

protected:
    virtual void IncreaseCount() = 0;
};

/// Counts until the program ends.
class VolatineCountableFilter final : public BaseCountableFilter {
public:
    void Describe(engine::Describer&);
    int CurrentCount() const override { return countedFor == progress ? currentCount : 0; }
    /// Resets the counts of all these conditions. Called when the progress was deleted or replaced from a backup.
    static void BeginAnew() { ++progress; }

private:
    void IncreaseCount() override;

    static inline int progress = 0;
    int currentCount = 0, countedFor = 0;
};

/// Counts for ever, in the stored progress.
class NoneVolatineCountableFilter final : public BaseCountableFilter {
public:
    void Describe(engine::Describer&);
    int CurrentCount() const override;

private:
    void IncreaseCount() override;
};

} // namespace rvx
