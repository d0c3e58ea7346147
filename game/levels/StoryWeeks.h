/// The weeks of the story. Other weeks exist only in free play, where they can't be finished.
#pragma once

#include "game/chart/Song.h"
#include "game/data/StoredValue.h"
#include "game/levels/WeekInfo.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

constexpr GameMode StoryModes[] = {GameMode::StoryMode, GameMode::StoryModeNoteUp};

/// Returns true if the song belongs to the story of this mode. The story with rising notes has fewer songs.
bool IsInStory(const Song& song, GameMode mode);
/// Returns all weeks of the story in their order.
std::vector<WeekInfo> StoryWeeks();
/// Returns the weeks that have songs in the story of the current mode.
std::vector<WeekInfo> WeeksOnTheWay();
/// Returns the last week that the player has reached in the current story. Weeks that are open from the start because
/// their group is large don't count: a new player who began there would miss the tutorial.
int NewestWeekReached();
/// Returns the week that was played last, or the one that it opened when it was finished. If neither can be played,
/// returns the newest week reached.
int WeekToGoOn();
void RememberWeekToGoOn(int week);
/// Returns the week that unlocks a mode: the configured one, or the last one if the story is shorter.
int WeekThatUnlocks(int configured);
bool IsFirstWeekFinished();
bool IsStoryFinished(); ///< true if its last week is finished; weeks from a server don't count
/// Returns the scene that follows the last week of the story, "End-<week id>". Returns "" if another week follows or if
/// there is no such scene. Weeks from a server don't count: they come after the end.
std::string EndOfStory();
/// The name of that scene, stored from the end of the last song until the player has seen it, because the program may
/// be closed before.
constexpr StoredTextValue PendingEndOfStory{"end-of-story-untold"};
/// Returns true for the tutorial in the story. It waits for the player and can't be lost.
bool IsLessonOfStory(std::string_view songId);

/// Opens everything that follows from the stored progress, because a newer list may have changed the weeks: the first
/// week, the weeks that follow finished ones, and the songs of finished weeks in all modes that sell songs.
void OpenWhatIsEarned();

} // namespace rvx
