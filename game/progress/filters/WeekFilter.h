/// Conditions on the week of the story to which a song belongs.
#pragma once

#include "game/chart/Song.h"
#include "game/progress/filters/NumberFilters.h"

namespace rvx {

class WeekFilter;
class StoryModeWeekFilter;
using WeekFilterRef = engine::AssetRef<WeekFilter>;
using StoryWeekRef = engine::AssetRef<StoryModeWeekFilter>;

/// Met by any song of this week, in any mode.
class WeekFilter final : public BaseAchievementFilter, public IKeywordFilter, public IAvatarAchievementFilter {
public:
    void Describe(engine::Describer&);
    int week = 0; ///< the number of the week in the list of songs
    std::string weekId;
    bool useWeekId = false; ///< uses `weekId` instead of `week`, because the id doesn't change when weeks are added

    int Week() const; ///< -1 if no song has the id
    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    bool HasSongs() const override { return FirstSongOfWeek() != nullptr; }
    std::string ReplaceKeywords(std::string text) const override; ///< replaces ~singer~ and ~week~
    engine::SpriteRef Icon() const override;                      ///< the icon of the opponent in the week's first song

    // Weeks that unlock game modes
    static WeekFilterRef TwoJivlerWeekFilter();
    static WeekFilterRef ChallengeWeekFilter();
    static WeekFilterRef ShootingWeekFilter();
    static WeekFilterRef BrindleWeekFilter();
    static WeekFilterRef NoteUpWeekFilter();

private:
    SongRef FirstSongOfWeek() const;
};

/// Met by the play that clears this week in the story, if each of its songs was played with few enough misses. The
/// songs may have been played on different days.
class StoryModeWeekFilter final : public BaseAchievementFilter, public IKeywordFilter, public IAvatarAchievementFilter {
public:
    void Describe(engine::Describer&);
    WeekFilterRef weekFilter;
    engine::AssetRef<MissFilter> missFilter; ///< for each song; null allows any number of misses

    bool IsPassed(const IFilterInput& condition) override;
    std::string Description() const override;
    bool HasSongs() const override { return weekFilter->HasSongs(); }
    std::string ReplaceKeywords(std::string text) const override
    {
        return weekFilter->ReplaceKeywords(std::move(text));
    }
    engine::SpriteRef Icon() const override { return weekFilter->Icon(); }

    // Clearing these weeks unlocks game modes, with any number of misses.
    static StoryWeekRef UnlockTwoJivlerFilter() { return Unlock(WeekFilter::TwoJivlerWeekFilter()); }
    static StoryWeekRef UnlockChallengeModeFilter() { return Unlock(WeekFilter::ChallengeWeekFilter()); }
    static StoryWeekRef UnlockShottingModeFilter() { return Unlock(WeekFilter::ShootingWeekFilter()); }
    static StoryWeekRef UnlockBrindleModeFilter() { return Unlock(WeekFilter::BrindleWeekFilter()); }
    static StoryWeekRef UnlockNoteUpModeFilter() { return Unlock(WeekFilter::NoteUpWeekFilter()); }

private:
    static StoryWeekRef Unlock(WeekFilterRef week);
};

} // namespace rvx
