#include "game/levels/StoryWeeks.h"

#include "engine/scene/Scenes.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/Weeks.h"

#include <algorithm>
#include <set>

namespace rvx {

bool IsInStory(const Song& song, GameMode mode)
{
    return !song.isFreePlayOnly && (song.hasNoteUpMode || RulesOf(mode).songs != ModeSongs::Upward);
}

std::vector<WeekInfo> StoryWeeks(const LevelController& levels)
{
    std::set<int> played;
    for (const SongRef& song : levels.listAllSongs)
        if (!song->isFreePlayOnly)
            played.insert(song->week);
    std::vector<WeekInfo> weeks = Weeks::ins->weeksInfo;
    std::erase_if(weeks, [&](const WeekInfo& week) { return !played.contains(week.week); });
    return weeks;
}

std::vector<WeekInfo> WeeksOnTheWay(const LevelController& levels)
{
    std::vector<WeekInfo> weeks = StoryWeeks(levels);
    std::erase_if(weeks, [&](const WeekInfo& week) { return levels.GetWeekSong(week.week).empty(); });
    return weeks;
}

int NewestWeekReached(const LevelController& levels)
{
    const std::vector<WeekInfo> weeks = WeeksOnTheWay(levels);
    for (size_t i = weeks.size(); i-- > 0;)
        if (PlayerDataPrefs::IsWeekUnlocked(levels.gameMode, weeks[i].weekId))
            return weeks[i].week;
    return weeks.empty() ? 0 : weeks.front().week;
}

int WeekThatUnlocks(const LevelController& levels, int configured)
{
    const std::vector<WeekInfo> story = StoryWeeks(levels);
    return std::min(configured, story.empty() ? 0 : story.back().week);
}

static bool IsFinished(const std::string& weekId)
{
    return std::ranges::any_of(StoryModes,
                               [&](GameMode mode) { return PlayerDataPrefs::IsWeekComplete(mode, weekId); });
}

bool IsFirstWeekFinished(const LevelController& levels)
{
    const std::vector<WeekInfo> story = StoryWeeks(levels);
    return !story.empty() && IsFinished(story.front().weekId);
}

std::string EndOfStory(const LevelController& levels)
{
    Weeks& weeks = *Weeks::ins;
    if (levels.IsTryWeek() || !weeks.GetNextWeeksCanUnlock(weeks.currentWeek).empty())
        return "";
    std::string scene = "End-" + weeks.GetWeekIdByWeek(weeks.currentWeek);
    return engine::SceneExists(scene) ? scene : "";
}

bool IsStoryFinished(const LevelController& levels)
{
    const std::vector<WeekInfo> story = StoryWeeks(levels);
    return !story.empty() && IsFinished(story.back().weekId);
}

bool IsLessonOfStory(const LevelController& levels, std::string_view songId)
{
    return songId == Song::TutorialId && levels.IsStoryMode();
}

/// Earlier versions had them for sale.
static void OpenSongsOfFinishedWeeks(const LevelController& levels)
{
    for (const SongRef& song : levels.listAllSongs)
        if (!song->isFreePlayOnly && IsFinished(song->weekId))
            OpenInFreePlay(*song);
}

/// New weeks may follow one that was finished long ago.
static void OpenWhatFollowsFinishedWeeks()
{
    for (const WeekRelationship& week : Weeks::ins->listWeekRelationships)
        for (GameMode mode : StoryModes)
            if (PlayerDataPrefs::IsWeekComplete(mode, week.weekId))
                for (const std::string& next : week.nextWeeksIdCanUnlock)
                    PlayerDataPrefs::SetWeekUnlocked(mode, next, 1);
}

void OpenWhatIsEarned(LevelController& levels)
{
    Weeks::ins->UnlockFirstWeek();
    OpenWhatFollowsFinishedWeeks();
    OpenSongsOfFinishedWeeks(levels);
}

} // namespace rvx
