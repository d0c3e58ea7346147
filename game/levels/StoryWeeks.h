/// The weeks that the story has. Others are only played free, so nobody can finish them.
#pragma once

#include "game/chart/Song.h"
#include "game/data/StoredValue.h"
#include "game/levels/WeekInfo.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

constexpr GameMode StoryModes[] = {GameMode::StoryMode, GameMode::StoryModeNoteUp};

/// Stories with rising notes have fewer songs.
bool IsInStory(const Song& song, GameMode mode);
/// In their order.
std::vector<WeekInfo> StoryWeeks();
/// Those with songs for the present story.
std::vector<WeekInfo> WeeksOnTheWay();
/// Where the present story goes on by itself. Weeks that a large group opens from the start don't count: whoever begins
/// there would miss the lesson.
int NewestWeekReached();
/// The week that was sung last, or that it has opened by its end. Else the newest one reached.
int WeekToGoOn();
void RememberWeekToGoOn(int week);
/// The week behind which a mode opens: the configured one, or the last of a shorter story.
int WeekThatUnlocks(int configured);
bool IsFirstWeekFinished();
bool IsStoryFinished(); ///< its last week is
/// The scene behind the current week, "End-<week id>". None while another week follows.
std::string EndOfStory();
/// That scene, from the week's last song on until it is seen: the program may be closed before.
constexpr StoredTextValue UntoldEndOfStory{"end-of-story-untold"};
/// Which waits for the player, and can't be lost.
bool IsLessonOfStory(std::string_view songId);

/// Whatever list the progress was made with: the first week, those behind finished ones, and the songs of these
/// wherever songs are sold.
void OpenWhatIsEarned();

} // namespace rvx
