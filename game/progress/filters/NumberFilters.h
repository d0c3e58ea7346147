/// Conditions on the numbers of a play: `{MissFilter totalMiss=3}` is met by fewer than three misses.
#pragma once

#include "game/progress/filters/BaseAchievementFilter.h"

namespace rvx {

template<class Number> class NumberFilter : public BaseAchievementFilter, public IPlayResultFilter {
public:
    CompareMode compareModes = CompareMode::LESS_THAN; ///< how the play's number must compare to the wanted one

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    std::string GetResultLine(const FinishedGameActivity& matchRecorder) const override;
    std::string GetInputResultLine(const FinishedGameFilterInput& context) override;
    bool IsBroken(const FinishedGameActivity& matchRecorder) const override;

protected:
    struct Subject {
        std::string_view word; ///< the number's English name, which is translated for players
        Number FinishedGameActivity::* value;
        Number wanted;
        std::string_view unit = "";
    };
    virtual Subject What() const = 0;

private:
    bool Holds(const FinishedGameActivity& record) const;
    std::string Bound() const; ///< the wanted number in words, such as "under 3"
    std::string Line(bool isMet, const FinishedGameActivity& record) const;
};

class CoolFilter final : public NumberFilter<int> {
public:
    void Describe(engine::Describer&);
    int cool = 0;

private:
    Subject What() const override { return {"Cool", &FinishedGameActivity::CoolCount, cool}; }
};

class GoodFilter final : public NumberFilter<int> {
public:
    void Describe(engine::Describer&);
    int good = 0;

private:
    Subject What() const override { return {"Good", &FinishedGameActivity::GoodCount, good}; }
};

class PerfectFilter final : public NumberFilter<int> {
public:
    void Describe(engine::Describer&);
    int perfect = 0;

private:
    Subject What() const override { return {"Perfect", &FinishedGameActivity::PerfectCount, perfect}; }
};

class MissFilter final : public NumberFilter<int> {
public:
    void Describe(engine::Describer&);
    int totalMiss = 0;

    std::string Description() const override;
    /// Returns a condition that allows any number of misses.
    static engine::AssetRef<MissFilter> UnlimitMissFilter();
    bool IsUnlimited() const;

private:
    Subject What() const override { return {"Miss", &FinishedGameActivity::MissCount, totalMiss}; }
};

class ScoreFilter final : public NumberFilter<int> {
public:
    void Describe(engine::Describer&);
    int score = 0;

private:
    Subject What() const override { return {"Score", &FinishedGameActivity::Score, score}; }
};

class AccuracyFilter final : public NumberFilter<float> {
public:
    void Describe(engine::Describer&);
    float accuracy = 0; ///< percent

    /// Returns false, because the accuracy can still rise and fall.
    bool IsBroken(const FinishedGameActivity&) const override { return false; }

private:
    Subject What() const override { return {"Accuracy", &FinishedGameActivity::Accuracy, accuracy, "%"}; }
};

} // namespace rvx
