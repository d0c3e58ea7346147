/// Conditions on the week of the story to which a song belongs.
#pragma once

#include "game/chart/Song.h"
#include "game/progress/filters/NumberFilters.h"

namespace rvx {

class WeekFilter;
class StoryModeWeekFilter;
using WeekFilterRef = engine::AssetRef<WeekFilter>;
using StoryWeekRef = engine::AssetRef<StoryModeWeekFilter>;

/// A song of this week, in any mode.
class WeekFilter final : public BaseAchievementFilter, public IKeywordFilter, public IAvatarAchievementFilter {
public:
    void Describe(engine::Describer&);
    int week = 0; ///< as the list of songs counts them
    std::string weekId;
    bool useWeekId = false; ///< goes by the id, which stays when weeks are added

    int Week() const; ///< -1 when no song has the id
    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    bool HasSongs() const override { return FirstSongOfWeek() != nullptr; }
    std::string ReplaceKeywords(std::string text) const override; ///< ~singer~ and ~week~
    engine::SpriteRef Icon() const override;                      ///< whom one sings against in its first song

    // The weeks that open modes
    static WeekFilterRef TwoJivlerWeekFilter();
    static WeekFilterRef ChallengeWeekFilter();
    static WeekFilterRef ShootingWeekFilter();
    static WeekFilterRef BrindleWeekFilter();
    static WeekFilterRef NoteUpWeekFilter();

private:
    SongRef FirstSongOfWeek() const;
};

/// The play that clears this week in the story, with each of its songs played well enough, be it on different days.
class StoryModeWeekFilter final : public BaseAchievementFilter, public IKeywordFilter, public IAvatarAchievementFilter {
public:
    void Describe(engine::Describer&);
    WeekFilterRef weekFilter;
    engine::AssetRef<MissFilter> missFilter; ///< for each single song; none: miss as often as you like

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    bool HasSongs() const override { return weekFilter->HasSongs(); }
    std::string ReplaceKeywords(std::string text) const override
    {
        return weekFilter->ReplaceKeywords(std::move(text));
    }
    engine::SpriteRef Icon() const override { return weekFilter->Icon(); }

    // Clearing these opens modes, however often one missed.
    static StoryWeekRef UnlockTwoJivlerFilter() { return Unlock(WeekFilter::TwoJivlerWeekFilter()); }
    static StoryWeekRef UnlockChallengeModeFilter() { return Unlock(WeekFilter::ChallengeWeekFilter()); }
    static StoryWeekRef UnlockShottingModeFilter() { return Unlock(WeekFilter::ShootingWeekFilter()); }
    static StoryWeekRef UnlockBrindleModeFilter() { return Unlock(WeekFilter::BrindleWeekFilter()); }
    static StoryWeekRef UnlockNoteUpModeFilter() { return Unlock(WeekFilter::NoteUpWeekFilter()); }

private:
    static StoryWeekRef Unlock(WeekFilterRef week);
};

} // namespace rvx
