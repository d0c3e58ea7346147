/*
 * Answers questions about weeks from weeksInfo, which is rebuilt together with the relationships
 * whenever the song catalogue has counted its weeks. Callers pass week numbers, which are looked
 * up there and turned into ids before the player's open and finished weeks are read or written.
 * That way the stored state survives a renumbering. The remaining methods work out the last week,
 * the banner pages behind it and the weeks that are open from the start.
 */
#include "game/levels/Weeks.h"

#include "engine/object/Describe.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/FormerWeeks.h"
#include "game/levels/IWeekBanners.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/StoryWeeks.h"

#include <algorithm>

namespace rvx {

DESCRIBE(Weeks)
{
    RUNTIME(weeksInfo, listWeekRelationships, currentWeek)
    CALLABLE(UnlockToWeek)
}

using Songs = SongCatalog::Songs;

void Weeks::OnCreated()
{
    ins = this;
    // The chosen number belongs to the previous list, so it is translated to the new one.
    // Listeners that read weeksInfo need this handler to have run.
    SongCatalog::ins->onWeeksCounted.Add(this, [this](const FormerWeeks& former) {
        if (currentWeek > 0 || isWeekWanted) // otherwise no week is chosen yet
            currentWeek = former.Now(currentWeek, 0);
        BuildWeekRelationships();
    });
}

static PlayerSettingStorage& Stored() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

// The list

const WeekInfo* Weeks::FindWeek(int week) const
{
    // The result points into weeksInfo and is invalid once the list is rebuilt.
    auto found = std::ranges::find(weeksInfo, week, &WeekInfo::week);
    return found == weeksInfo.end() ? nullptr : &*found;
}

const WeekInfo* Weeks::FindWeek(View weekId) const
{
    auto found = std::ranges::find(weeksInfo, weekId, &WeekInfo::weekId);
    return found == weeksInfo.end() ? nullptr : &*found;
}

std::string Weeks::GetWeekIdByWeek(int week) const
{
    if (const WeekInfo* info = FindWeek(week))
        return info->weekId;
    DebugLog::LogError("Not found week: {}", week);
    return "";
}

// Returns 0 for an unknown id, which callers can't tell from a real week 0 except by the logged
// error.
int Weeks::GetWeekByWeekId(View weekId) const
{
    if (const WeekInfo* info = FindWeek(weekId))
        return info->week;
    DebugLog::LogError("Not found week id: {}", weekId);
    return 0;
}

// Takes the number from the last song, so listSong must be sorted by week.
int Weeks::GetMaxWeekLocal() const
{
    return SongCatalog::ins->listSong.empty()
               ? 0
               : std::min(SongCatalog::ins->listSong.back()->week, GameConfig::MAX_WEEK_SHOW_IN_GAME);
}

int Weeks::GetMaxWeek() const
{
    const int banners =
        !SongCatalog::ins->listSong.empty() && IWeekBanners::current ? IWeekBanners::current->Count() : 0;
    return GetMaxWeekLocal() + banners;
}

// If the last week is 8, page 9 gives 9 - 8 - 1 = 0, the first banner. Ordinary weeks give a
// negative index.
int Weeks::GetWeekBannerIndex() const { return currentWeek - GetMaxWeekLocal() - 1; }

/// Returns all weeks of the catalogue, whatever the current mode lists, because modes are unlocked by finished weeks.
/// Each week takes its name from one of its songs, if possible not from the tutorial or a song outside the story.
std::vector<WeekInfo> Weeks::GetWeekInfos() const
{
    std::vector<WeekInfo> weeks;
    const Songs songs = SongCatalog::ins->Catalogue();
    // Each pass handles one run of songs with the same week. This needs a catalogue sorted by
    // week: a scattered week would appear twice, and the loop ends at the first week above the
    // limit.
    for (auto song = songs.begin(); song != songs.end() && (*song)->week <= GameConfig::MAX_WEEK_SHOW_IN_GAME;) {
        const auto end =
            std::find_if(song, songs.end(), [&](const SongRef& other) { return other->week != (*song)->week; });
        // An ordinary story song scores 0, the tutorial 1, a free play song 2. A week with only
        // the tutorial and a free play song is therefore named after the tutorial. Among equals
        // the first song wins.
        weeks.emplace_back(**std::min_element(song, end, [](const SongRef& a, const SongRef& b) {
            auto distance = [](const Song& from) { return 2 * from.isFreePlayOnly + (from.id == Song::TutorialId); };
            return distance(*a) < distance(*b);
        }));
        song = end;
    }
    return weeks;
}

std::vector<std::string> Weeks::GetListWeekName() const
{
    std::vector<std::string> names;
    for (int week = 0; week < GetMaxWeekLocal(); ++week)
        if (Songs songs = SongCatalog::ins->GetWeekSong(week); !songs.empty())
            names.push_back(songs.front()->singer);
    return names;
}

// Open and finished weeks

/// The first week of a large enough group is always open.
static bool OpensItsGroup(const std::vector<WeekInfo>& weeks, const WeekInfo& week)
{
    // A limit of 0 or less turns the rule off. With a limit of 3, a mod with weeks 4, 5 and 6
    // opens week 4, while a mod with two weeks opens none this way.
    const int enough = GameConfig::MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK;
    auto isInGroup = [&](const WeekInfo& other) { return other.modId == week.modId; };
    return enough > 0 && std::ranges::count_if(weeks, isInGroup) >= enough &&
           std::ranges::find_if(weeks, isInGroup)->week == week.week;
}

// Unknown weeks count as locked. The group rule applies in every mode and is not written to the
// stored data.
bool Weeks::IsWeekUnlocked(GameMode mode, int week) const
{
    const WeekInfo* info = FindWeek(week);
    return info && (OpensItsGroup(weeksInfo, *info) || PlayerDataPrefs::IsWeekUnlocked(mode, info->weekId));
}

// Does nothing for unknown weeks.
void Weeks::SetWeekUnlockStatus(GameMode mode, int week, int value)
{
    if (const WeekInfo* info = FindWeek(week))
        PlayerDataPrefs::SetWeekUnlocked(mode, info->weekId, value);
}

bool Weeks::IsWeekCompleted(GameMode mode, int week) const
{
    const WeekInfo* info = FindWeek(week);
    return info && PlayerDataPrefs::IsWeekComplete(mode, info->weekId);
}

void Weeks::SetWeekCompleteStatus(GameMode mode, int week, int value)
{
    if (const WeekInfo* info = FindWeek(week))
        PlayerDataPrefs::SetWeekComplete(mode, info->weekId, value);
}

// A week without songs counts as downloaded, because all_of is true for an empty list.
bool Weeks::IsWeekDownloaded(View weekId) const
{
    return std::ranges::all_of(SongCatalog::ins->GetWeekSong(weekId),
                               [](const SongRef& song) { return AssetDeliveryDownload::Instance().IsLoaded(*song); });
}

// Searches from the end, as weeksInfo ascends by week. Earlier weeks may still be locked. Returns
// 0 if none is open.
int Weeks::GetMaxWeekUnlocked(GameMode mode) const
{
    for (size_t i = weeksInfo.size(); i-- > 0;)
        if (IsWeekUnlocked(mode, weeksInfo[i].week))
            return weeksInfo[i].week;
    return 0;
}

// StoryModeNoteUp has its own stored number; all other modes share one.
int Weeks::GetCurrentWeekUnlock() const
{
    return ModeChoice::ins->gameMode == GameMode::StoryModeNoteUp ? Stored().GetNoteUpCurrentWeekUnlock()
                                                                  : Stored().GetCurrentWeekUnlock();
}

void Weeks::SetCurrentWeekUnlock(int week)
{
    if (ModeChoice::ins->gameMode == GameMode::StoryModeNoteUp)
        Stored().SetNoteUpCurrentWeekUnlock(week);
    else
        Stored().SetCurrentWeekUnlock(week);
}

// Stores the number for the current mode only, but opens the weeks in all story modes.
void Weeks::UnlockToWeek(int week)
{
    SetCurrentWeekUnlock(week);
    for (const WeekInfo& info : weeksInfo)
        if (info.week <= week)
            for (GameMode mode : StoryModes)
                PlayerDataPrefs::SetWeekUnlocked(mode, info.weekId, 1);
}

// Each mode may begin at a different week, since its first story song decides. A mode without
// story songs is skipped.
void Weeks::UnlockFirstWeek()
{
    const Songs songs = SongCatalog::ins->Catalogue();
    for (GameMode mode : StoryModes) {
        const auto first = std::ranges::find_if(songs, [mode](const SongRef& song) { return IsInStory(*song, mode); });
        if (first != songs.end())
            PlayerDataPrefs::SetWeekUnlocked(mode, (*first)->weekId, 1);
    }
}

} // namespace rvx
