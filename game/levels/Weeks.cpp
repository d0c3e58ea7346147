// The weeks of the level controller: which there are, which are open, which are done.

#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/IWeekBanners.h"
#include "game/levels/LevelController.h"
#include "game/levels/StoryWeeks.h"

#include <algorithm>

namespace rvx {

static PlayerSettingStorage& Stored() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

// The list

const WeekInfo* LevelController::FindWeek(int week) const
{
    auto found = std::ranges::find(weeksInfo, week, &WeekInfo::week);
    return found == weeksInfo.end() ? nullptr : &*found;
}

const WeekInfo* LevelController::FindWeek(View weekId) const
{
    auto found = std::ranges::find(weeksInfo, weekId, &WeekInfo::weekId);
    return found == weeksInfo.end() ? nullptr : &*found;
}

std::string LevelController::GetWeekIdByWeek(int week) const
{
    if (const WeekInfo* info = FindWeek(week))
        return info->weekId;
    DebugLog::LogError("Not found week: {}", week);
    return "";
}

int LevelController::GetWeekByWeekId(View weekId) const
{
    if (const WeekInfo* info = FindWeek(weekId))
        return info->week;
    DebugLog::LogError("Not found week id: {}", weekId);
    return 0;
}

int LevelController::GetMaxWeekLocal() const
{
    return listSong.empty() ? 0 : std::min(listSong.back()->week, GameConfig::MAX_WEEK_SHOW_IN_GAME);
}

int LevelController::GetMaxWeek() const
{
    const int banners = !listSong.empty() && IWeekBanners::current ? IWeekBanners::current->Count() : 0;
    return GetMaxWeekLocal() + banners;
}

int LevelController::GetWeekBannerIndex() const { return currentWeek - GetMaxWeekLocal() - 1; }

/// Modes are unlocked by them. Who teaches the first steps, or isn't in the story, names no week that has others.
std::vector<WeekInfo> LevelController::GetWeekInfos() const
{
    std::vector<WeekInfo> weeks;
    const Songs songs = Catalogue();
    for (auto song = songs.begin(); song != songs.end() && (*song)->week <= GameConfig::MAX_WEEK_SHOW_IN_GAME;) {
        const auto end =
            std::find_if(song, songs.end(), [&](const SongRef& other) { return other->week != (*song)->week; });
        weeks.emplace_back(**std::min_element(song, end, [](const SongRef& a, const SongRef& b) {
            auto distance = [](const Song& from) { return 2 * from.isFreePlayOnly + (from.id == Song::TutorialId); };
            return distance(*a) < distance(*b);
        }));
        song = end;
    }
    return weeks;
}

std::vector<std::string> LevelController::GetListWeekName() const
{
    std::vector<std::string> names;
    for (int week = 0; week < GetMaxWeekLocal(); ++week)
        if (Songs songs = GetWeekSong(week); !songs.empty())
            names.push_back(songs.front()->singer);
    return names;
}

// Open and done

/// The first week of a large enough group is always open.
static bool OpensItsGroup(const std::vector<WeekInfo>& weeks, const WeekInfo& week)
{
    const int enough = GameConfig::MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK;
    auto isInGroup = [&](const WeekInfo& other) { return other.modId == week.modId; };
    return enough > 0 && std::ranges::count_if(weeks, isInGroup) >= enough &&
           std::ranges::find_if(weeks, isInGroup)->week == week.week;
}

bool LevelController::IsWeekUnlocked(GameMode mode, int week) const
{
    const WeekInfo* info = FindWeek(week);
    return info && (OpensItsGroup(weeksInfo, *info) || PlayerDataPrefs::IsWeekUnlocked(mode, info->weekId));
}

void LevelController::SetWeekUnlockStatus(GameMode mode, int week, int value)
{
    if (const WeekInfo* info = FindWeek(week))
        PlayerDataPrefs::SetWeekUnlocked(mode, info->weekId, value);
}

bool LevelController::IsWeekCompleted(GameMode mode, int week) const
{
    const WeekInfo* info = FindWeek(week);
    return info && PlayerDataPrefs::IsWeekComplete(mode, info->weekId);
}

void LevelController::SetWeekCompleteStatus(GameMode mode, int week, int value)
{
    if (const WeekInfo* info = FindWeek(week))
        PlayerDataPrefs::SetWeekComplete(mode, info->weekId, value);
}

bool LevelController::IsWeekDownloaded(View weekId) const
{
    return std::ranges::all_of(GetWeekSong(weekId),
                               [](const SongRef& song) { return AssetDeliveryDownload::Instance().IsLoaded(*song); });
}

int LevelController::GetMaxWeekUnlocked(GameMode mode) const
{
    for (size_t i = weeksInfo.size(); i-- > 0;)
        if (IsWeekUnlocked(mode, weeksInfo[i].week))
            return weeksInfo[i].week;
    return 0;
}

int LevelController::GetCurrentWeekUnlock() const
{
    return gameMode == GameMode::StoryModeNoteUp ? Stored().GetNoteUpCurrentWeekUnlock()
                                                 : Stored().GetCurrentWeekUnlock();
}

void LevelController::SetCurrentWeekUnlock(int week)
{
    if (gameMode == GameMode::StoryModeNoteUp)
        Stored().SetNoteUpCurrentWeekUnlock(week);
    else
        Stored().SetCurrentWeekUnlock(week);
}

void LevelController::UnlockToWeek(int week)
{
    SetCurrentWeekUnlock(week);
    for (const WeekInfo& info : weeksInfo)
        if (info.week <= week)
            for (GameMode mode : StoryModes)
                PlayerDataPrefs::SetWeekUnlocked(mode, info.weekId, 1);
}

void LevelController::UnlockFirstWeek()
{
    const Songs songs = Catalogue();
    for (GameMode mode : StoryModes) {
        const auto first = std::ranges::find_if(songs, [mode](const SongRef& song) { return IsInStory(*song, mode); });
        if (first != songs.end())
            PlayerDataPrefs::SetWeekUnlocked(mode, (*first)->weekId, 1);
    }
}

bool LevelController::IsClearWeek() const
{
    if (isBotPlay || !IsStoryMode())
        return false;
    SongRef song = GetCurrentSong(), next = GetNextSong();
    return song && (!next || next->week != song->week);
}

bool LevelController::IsLastOfEventWeek() const
{
    const SongRef next = GetNextSong();
    return gameMode == GameMode::EventMode && (!next || next->week > currentWeek);
}

void LevelController::FinishWeek()
{
    if (IsLastOfEventWeek()) {
        SetCurrentWeekUnlock(currentWeek + 1);
        if (const SongRef song = GetCurrentSong(); song && eventService.currentEvent)
            RememberClearedWeek(*this, *eventService.currentEvent, song->weekId);
    }
    if (isTryWeek || !IsClearWeek())
        return;
    SetWeekCompleteStatus(gameMode, currentWeek, 1);
    for (int week : GetNextWeeksCanUnlock(currentWeek)) {
        if (!IsWeekUnlocked(gameMode, week))
            weeksJustOpened.push_back(week);
        UnlockWeek(week, gameMode); // also one that its group has opened: it is reached from now on
    }
    if (const std::string end = EndOfStory(*this); !end.empty())
        UntoldEndOfStory = end;
}

bool LevelController::IsWeekJustOpened(int week) const { return std::ranges::count(weeksJustOpened, week) > 0; }

} // namespace rvx
