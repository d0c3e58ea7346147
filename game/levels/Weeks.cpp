// The weeks of the level controller: which follow which, which are open, which are done.

#include "engine/scene/Scenes.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/IWeekBanners.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/StoryWeeks.h"

#include <algorithm>
#include <set>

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
    std::vector<WeekInfo> weeks = levels.weeksInfo;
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
    if (levels.IsTryWeek() || !levels.GetNextWeeksCanUnlock(levels.currentWeek).empty())
        return "";
    std::string scene = "End-" + levels.GetWeekIdByWeek(levels.currentWeek);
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

void OpenSongsOfFinishedWeeks(const LevelController& levels)
{
    for (const SongRef& song : levels.listAllSongs)
        if (!song->isFreePlayOnly && IsFinished(song->weekId))
            OpenInFreePlay(*song);
}

std::vector<std::string> LevelController::GetListWeekName() const
{
    std::vector<std::string> names;
    for (int week = 0; week < GetMaxWeekLocal(); ++week)
        if (Songs songs = GetWeekSong(week); !songs.empty())
            names.push_back(songs.front()->singer);
    return names;
}

// What follows what

static WeekRelationship InLine(const std::vector<WeekInfo>& story, const WeekInfo& info)
{
    WeekRelationship week;
    week.weekId = info.weekId;
    const auto place = std::ranges::equal_range(story, info.week, {}, &WeekInfo::week);
    if (place.end() != story.end())
        week.nextWeeksId = week.nextWeeksIdCanUnlock = {place.end()->weekId};
    if (place.begin() != story.begin())
        week.previousWeeksId = {std::prev(place.begin())->weekId};
    return week;
}

void OpenWhatFollowsFinishedWeeks(const LevelController& levels)
{
    for (const WeekRelationship& week : levels.listWeekRelationships)
        for (GameMode mode : StoryModes)
            if (PlayerDataPrefs::IsWeekComplete(mode, week.weekId))
                for (const std::string& next : week.nextWeeksIdCanUnlock)
                    PlayerDataPrefs::SetWeekUnlocked(mode, next, 1);
}

/// As the catalogue says, else one after the other.
void LevelController::BuildWeekRelationships()
{
    weeksInfo = GetWeekInfos();
    listWeekRelationships.clear();
    const std::vector<WeekInfo> story = StoryWeeks(*this);
    for (size_t i = 0; i < weeksInfo.size(); ++i) {
        const WeekRelationship* authored = nullptr;
        if (songData)
            for (const WeekRelationship& week : songData->weeksRelationships)
                if (!authored && week.weekId == weeksInfo[i].weekId)
                    authored = &week;
        WeekRelationship week = authored ? *authored : InLine(story, weeksInfo[i]);
        std::ranges::stable_sort(week.nextWeeksId, {}, [this](const std::string& id) {
            const WeekInfo* info = FindWeek(id);
            return info ? info->week : 0;
        });
        listWeekRelationships.push_back(std::move(week));
    }
    UnlockFirstWeek(); // that of a served list may be another one than before
    OpenWhatFollowsFinishedWeeks(*this);
}

const WeekRelationship* LevelController::FindRelationship(int week) const
{
    const WeekInfo* info = FindWeek(week);
    return info ? &listWeekRelationships[info - weeksInfo.data()] : nullptr;
}

/// Only weeks that there are. A story leads on past those without songs for it.
std::vector<std::string> LevelController::Following(int week, std::vector<std::string> WeekRelationship::* ids) const
{
    std::vector<std::string> reached, following;
    if (const WeekRelationship* relationship = FindRelationship(week))
        reached = relationship->*ids;
    else if (const WeekInfo* next = FindWeek(week + 1))
        reached = {next->weekId};
    for (size_t i = 0; i < reached.size(); ++i) {
        const WeekInfo* next = FindWeek(reached[i]);
        if (next && IsStoryMode() && GetWeekSong(next->week).empty())
            std::ranges::copy_if(FindRelationship(next->week)->*ids, std::back_inserter(reached),
                                 [&](const std::string& id) { return !std::ranges::count(reached, id); });
        else if (next)
            following.push_back(next->weekId);
    }
    return following;
}

std::vector<int> LevelController::Numbers(const std::vector<std::string>& weekIds) const
{
    std::vector<int> numbers;
    for (const std::string& id : weekIds)
        numbers.push_back(FindWeek(id)->week);
    return numbers;
}

template<class T> static T FirstOr(const std::vector<T>& list, T fallback)
{
    return list.empty() ? fallback : list.front();
}

std::vector<std::string> LevelController::GetNextWeeksId(int week) const
{
    return Following(week, &WeekRelationship::nextWeeksId);
}

std::vector<std::string> LevelController::GetNextWeeksIdCanUnlock(int week) const
{
    return Following(week, &WeekRelationship::nextWeeksIdCanUnlock);
}

std::vector<int> LevelController::GetNextWeeks(int week) const { return Numbers(GetNextWeeksId(week)); }
std::vector<int> LevelController::GetNextWeeksCanUnlock(int week) const
{
    return Numbers(GetNextWeeksIdCanUnlock(week));
}
int LevelController::GetNextWeek(int week) const { return FirstOr(GetNextWeeks(week), NoWeek); }
int LevelController::GetNextWeekCanUnlock(int week) const { return FirstOr(GetNextWeeksCanUnlock(week), NoWeek); }
std::string LevelController::GetNextWeekId(int week) const { return FirstOr(GetNextWeeksId(week), std::string()); }
std::string LevelController::GetNextWeekIdCanUnlock(int week) const
{
    return FirstOr(GetNextWeeksIdCanUnlock(week), std::string());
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
            RememberClearedWeek(*eventService.currentEvent, song->weekId);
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
