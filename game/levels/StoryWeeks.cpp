/*
 * Works out the story from the catalogue, the table of weeks and the stored progress. StoryWeeks
 * finds the weeks that have story songs, and WeeksOnTheWay narrows them to those in the current
 * mode's list; the questions about where to go on build on these. The order is that of
 * Weeks::weeksInfo, so front() and back() are the start and the end of the story. Progress is
 * stored by week id, while the running game uses week numbers.
 */
#include "game/levels/StoryWeeks.h"

#include "engine/scene/Scenes.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/StoredKey.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/SongRun.h"
#include "game/levels/Weeks.h"

#include <algorithm>
#include <set>

namespace rvx {

bool IsInStory(const Song& song, GameMode mode)
{
    // Only the story with rising notes demands a chart for them; a song for free play alone is in
    // neither story.
    return !song.isFreePlayOnly && (song.hasNoteUpMode || RulesOf(mode).songs != ModeSongs::Upward);
}

std::vector<WeekInfo> StoryWeeks()
{
    // One song that isn't limited to free play is enough to make its week part of the story.
    std::set<int> played;
    for (const SongRef& song : SongCatalog::ins->listAllSongs)
        if (!song->isFreePlayOnly)
            played.insert(song->week);
    std::vector<WeekInfo> weeks = Weeks::ins->weeksInfo;
    std::erase_if(weeks, [&](const WeekInfo& week) { return !played.contains(week.week); });
    return weeks;
}

std::vector<WeekInfo> WeeksOnTheWay()
{
    std::vector<WeekInfo> weeks = StoryWeeks();
    // GetWeekSong searches the list of the current mode, so the result changes with the mode.
    std::erase_if(weeks, [&](const WeekInfo& week) { return SongCatalog::ins->GetWeekSong(week.week).empty(); });
    return weeks;
}

int NewestWeekReached()
{
    const std::vector<WeekInfo> weeks = WeeksOnTheWay();
    // The search runs from the end, and the test before the decrement also suits an empty list
    // with an unsigned index. It asks for the stored unlock, because Weeks may also call a week
    // open on account of its group.
    for (size_t i = weeks.size(); i-- > 0;)
        if (PlayerDataPrefs::IsWeekUnlocked(ModeChoice::ins->gameMode, weeks[i].weekId))
            return weeks[i].week;
    return weeks.empty() ? 0 : weeks.front().week;
}

// Each mode has its own key, so the two stories continue independently.
static StoredKey WeekToGoOnKey() { return StoredKey("last-week-", ModeChoice::ins->gameMode); }

void RememberWeekToGoOn(int week) { Store(WeekToGoOnKey(), Weeks::ins->GetWeekIdByWeek(week)); }

int WeekToGoOn()
{
    const std::string last = StoredText(WeekToGoOnKey());
    // A stored week that has left the list, or is no longer open, is passed over.
    for (const WeekInfo& week : WeeksOnTheWay())
        if (week.weekId == last && Weeks::ins->IsWeekUnlocked(ModeChoice::ins->gameMode, week.week))
            return week.week;
    return NewestWeekReached();
}

int WeekThatUnlocks(int configured)
{
    const std::vector<WeekInfo> story = StoryWeeks();
    // If 8 is configured and the story ends with week 5, the result is 5. Without a story, 0 is
    // the upper limit.
    return std::min(configured, story.empty() ? 0 : story.back().week);
}

static bool IsFinished(const std::string& weekId)
{
    // Finishing the week in either story is enough.
    return std::ranges::any_of(StoryModes,
                               [&](GameMode mode) { return PlayerDataPrefs::IsWeekComplete(mode, weekId); });
}

bool IsFirstWeekFinished()
{
    const std::vector<WeekInfo> story = StoryWeeks();
    return !story.empty() && IsFinished(story.front().weekId);
}

/// Returns true if the week has a song that is delivered with the game. Servers may add weeks, but these have no part
/// in the story that the game tells.
static bool IsToldByGame(int week)
{
    return std::ranges::any_of(SongCatalog::ins->listAllSongs, [week](const SongRef& song) {
        return song->week == week && song->isIncludeInBuild && !song->isFreePlayOnly;
    });
}

std::string EndOfStory()
{
    Weeks& weeks = *Weeks::ins;
    // The current week must still be the one just finished, as it is when FinishWeek calls this.
    if (SongRun::ins->IsTryWeek() || std::ranges::any_of(weeks.GetNextWeeksCanUnlock(weeks.currentWeek), IsToldByGame))
        return "";
    std::string scene = "End-" + weeks.GetWeekIdByWeek(weeks.currentWeek);
    return engine::SceneExists(scene) ? scene : "";
}

bool IsStoryFinished()
{
    std::vector<WeekInfo> story = StoryWeeks();
    // Without the weeks from servers, back() is the last week that the game itself tells.
    std::erase_if(story, [](const WeekInfo& week) { return !IsToldByGame(week.week); });
    return !story.empty() && IsFinished(story.back().weekId);
}

bool IsLessonOfStory(std::string_view songId) { return songId == Song::TutorialId && ModeChoice::ins->IsStoryMode(); }

/// Opens the songs of finished weeks in free play, because earlier versions still sold them there.
static void OpenSongsOfFinishedWeeks()
{
    for (const SongRef& song : SongCatalog::ins->listAllSongs)
        if (!song->isFreePlayOnly && IsFinished(song->weekId))
            OpenInFreePlay(*song);
}

/// Opens the weeks that follow finished ones, because a newer list may have added them later.
static void OpenWhatFollowsFinishedWeeks()
{
    for (const WeekRelationship& week : Weeks::ins->listWeekRelationships)
        for (GameMode mode : StoryModes)
            if (PlayerDataPrefs::IsWeekComplete(mode, week.weekId))
                for (const std::string& next : week.nextWeeksIdCanUnlock)
                    PlayerDataPrefs::SetWeekUnlocked(mode, next, 1);
}

void OpenWhatIsEarned()
{
    Weeks::ins->UnlockFirstWeek();
    OpenWhatFollowsFinishedWeeks();
    OpenSongsOfFinishedWeeks();
}

} // namespace rvx
