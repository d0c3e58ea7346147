/// Conditions that ask others, their targets, and speak for them in texts and pictures.
#pragma once

#include "game/progress/filters/FilterList.h"

namespace rvx {

class TargetFilter : public BaseAchievementFilter, public IKeywordFilter {
public:
    FilterList targets;

    std::string ReplaceKeywords(std::string text) const final { return rvx::ReplaceKeywords(targets, std::move(text)); }
    bool HasSongs() const override { return HaveSongs(targets); }
    bool IsAvatarAchievementFilter() const final { return FirstAvatarFilter(targets); }
    /// That of the first target that offers one. None when it only knows somebody who has one.
    engine::SpriteRef Icon() const;
};

enum class MultipleConditionMode { AND, OR };

/// All targets, or one of them. Players are told nothing of it.
class MultipleFilter final : public TargetFilter {
public:
    void Describe(engine::Describer&);
    MultipleConditionMode ConditionMode = MultipleConditionMode::AND;

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override { return ""; }
    bool HasSongs() const override;
};

/// Counts how often all targets held, and compares that. Only for achievements themselves, not inside other conditions:
/// the count belongs to an achievement.
class BaseCountableFilter : public TargetFilter {
public:
    void Describe(engine::Describer&);
    int count = 0;
    CompareMode compareModes = CompareMode::EQUALS;

    /// Each time that it holds counts, whatever the answer is.
    bool IsPassed(const IFilterInput& condition) final;
    FilterCheckResult Progress() const final { return {CurrentCount(), count}; }
    std::string Description() const final;

    virtual int CurrentCount() const = 0;

protected:
    virtual void IncreaseCount() = 0;
};

/// In this run of the program.
class VolatineCountableFilter final : public BaseCountableFilter {
public:
    void Describe(engine::Describer&);
    int CurrentCount() const override { return countedFor == progress ? currentCount : 0; }
    /// The progress was deleted, or replaced from a backup: all of them count from nothing.
    static void BeginAnew() { ++progress; }

private:
    void IncreaseCount() override;

    static inline int progress = 0;
    int currentCount = 0, countedFor = 0;
};

/// For ever.
class NoneVolatineCountableFilter final : public BaseCountableFilter {
public:
    void Describe(engine::Describer&);
    int CurrentCount() const override;

private:
    void IncreaseCount() override;
};

} // namespace rvx
