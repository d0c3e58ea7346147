/*
 * Checks whether a play belongs to a certain week, and whether it completes that week in the story
 * within a limit of misses. WeekFilter compares the play's week by number or id and takes texts
 * and picture from the week's first song. StoryModeWeekFilter asks a WeekFilter first, then keeps
 * a stored list of well-played songs that grows or shrinks with each play it judges.
 */
#include "game/progress/filters/WeekFilter.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(WeekFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(week, weekId, useWeekId)
}
DESCRIBE(StoryModeWeekFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(weekFilter, missFilter)
}

SongRef WeekFilter::FirstSongOfWeek() const
{
    const SongCatalog::Songs songs =
        useWeekId ? SongCatalog::ins->GetWeekSong(weekId) : SongCatalog::ins->GetWeekSong(week);
    return songs.empty() ? nullptr : songs.front();
}

int WeekFilter::Week() const
{
    // The configured number is returned even if that week has no songs. Only an id has to be
    // resolved through a song.
    if (!useWeekId)
        return week;
    const SongRef song = FirstSongOfWeek();
    return song ? song->week : Weeks::NoWeek;
}

bool WeekFilter::IsPassed(const IFilterInput& condition)
{
    const FinishedGameActivity* play = PlayIn(condition);
    // A week without songs is never met, even if the play carries the same number or id.
    if (!play || !FirstSongOfWeek())
        return false;
    return useWeekId ? play->WeekId == weekId : play->Week == week;
}

std::string WeekFilter::Description() const
{
    // Only positive numbers become ordinals, so week 0 is shown as plain 0.
    const std::string number = week > 0 ? CommonUtils::OrdinalText(week) : std::to_string(week);
    return Format(Translated("Play at {0} week"), useWeekId ? weekId : number);
}

std::string WeekFilter::ReplaceKeywords(std::string text) const
{
    if (const SongRef song = FirstSongOfWeek()) {
        ReplaceAll(text, "~singer~", song->singer);
        // The number comes from the song and not from the field week, so it is also right when the
        // week was chosen by id. Without a song the keywords stay in the text.
        ReplaceAll(text, "~week~", std::to_string(song->week));
    }
    return text;
}

SpriteRef WeekFilter::Icon() const
{
    const SongRef song = FirstSongOfWeek();
    return song ? song->opCharacterIcon : nullptr;
}

static WeekFilterRef UnlockWeek(int configured)
{
    auto filter = std::make_shared<WeekFilter>();
    // useWeekId stays false, so the filter made here compares week numbers.
    filter->week = WeekThatUnlocks(configured);
    return filter;
}

WeekFilterRef WeekFilter::TwoJivlerWeekFilter() { return UnlockWeek(GameConfig::TWO_JIVLER_MODE_UNLOCK_WEEK); }
WeekFilterRef WeekFilter::ChallengeWeekFilter() { return UnlockWeek(GameConfig::CHALLENGE_UNLOCK_WEEK); }
WeekFilterRef WeekFilter::ShootingWeekFilter() { return UnlockWeek(GameConfig::SHOTTING_GAME_MODE_UNLOCK_WEEK); }
WeekFilterRef WeekFilter::BrindleWeekFilter() { return UnlockWeek(GameConfig::BRINDLE_MODE_UNLOCK_WEEK); }
WeekFilterRef WeekFilter::NoteUpWeekFilter() { return UnlockWeek(GameConfig::NODE_UP_MODE_UNLOCK_WEEk); }

// The whole week

StoryWeekRef StoryModeWeekFilter::Unlock(WeekFilterRef week)
{
    auto filter = std::make_shared<StoryModeWeekFilter>();
    filter->weekFilter = std::move(week);
    // With this unlimited condition, IsPassed returns before it reaches the stored list, so
    // checking an unlock never changes the list.
    filter->missFilter = MissFilter::UnlimitMissFilter();
    return filter;
}

bool StoryModeWeekFilter::IsPassed(const IFilterInput& condition)
{
    const FinishedGameActivity* play = PlayIn(condition);
    // These checks come before any access to the store, so plays in other modes, plays with
    // TryWeek set and plays of other weeks leave the list alone.
    if (!play || play->GetGameMode() != GameMode::StoryMode || play->TryWeek || !weekFilter->IsPassed(condition))
        return false;
    // All conditions on a week share its list of well-played songs. A condition without a limit doesn't need the list,
    // and leaves it as the others have written it.
    if (!missFilter || missFilter->IsUnlimited())
        return play->ClearWeek;
    AchievementProgressStore& store = ApplicationStorageFactory::Instance().AchievementStorage;
    if (!missFilter->IsPassed(condition)) {
        // One play with too many misses takes the song off the list, even if an earlier play had
        // put it there. The song must then be played well again.
        store.RemoveNoMissedSong(play->Week, play->SongId);
        return false;
    }
    // The song is added before ClearWeek is checked, because earlier songs of the week have to be
    // remembered too. If A and B are listed and the play of C clears a week of these three, C
    // completes the list and the condition is met.
    const std::vector<std::string> played = store.AddNoMissedSong(play->Week, play->SongId);
    // The list may still contain songs that were removed from the week. It never contains the tutorial, because that
    // doesn't count for achievements.
    auto isPlayed = [&](const SongRef& song) {
        return song->id == Song::TutorialId || std::ranges::find(played, song->id) != played.end();
    };
    // The search goes from the week's present songs to the list, so leftover ids in the list don't
    // matter, but a song newly added to the week must be played as well.
    return play->ClearWeek && std::ranges::all_of(SongCatalog::ins->GetWeekSong(play->Week), isPlayed);
}

std::string StoryModeWeekFilter::Description() const
{
    return Format(Translated("{0} and unlock it in the Story Mode"), weekFilter->Description());
}

} // namespace rvx
