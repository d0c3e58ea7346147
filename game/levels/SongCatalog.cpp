// The songs of the level controller: all of them, those of the mode, and questions about them.

#include "engine/base/Unicode.h"
#include "engine/scene/Resources.h"
#include "game/content/characters/CharacterConfig.h"
#include "game/core/GameClock.h"
#include "game/core/RandomListUtil.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/GameRecords.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/KeptRun.h"
#include "game/levels/LevelController.h"
#include "game/levels/Scores.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/SongPrices.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace rvx {

using namespace engine;
using Songs = LevelController::Songs;

template<class Test> static Songs Select(const Songs& songs, Test test)
{
    Songs found;
    std::ranges::copy_if(songs, std::back_inserter(found), test);
    return found;
}

// The catalogue

/// The configured groups first, each in the catalogue's order, then the rest.
Songs LevelController::SongsInOrder() const
{
    Songs songs = Select(songData->listSong, [](const SongRef& song) { return song != nullptr; });
    auto place = songs.begin();
    for (const std::string& group : Split(GameConfig::LIST_MOD_ID_SORTED, ","))
        if (!group.empty())
            place = std::stable_partition(place, songs.end(),
                                          [&](const SongRef& song) { return song->ModOrWeekId() == group; });
    return songs;
}

/// Neighbours with the same id are one week.
static void CountWeeks(const Songs& songs)
{
    int week = -1;
    for (size_t i = 0; i < songs.size(); ++i)
        songs[i]->week = i && songs[i]->weekId == songs[i - 1]->weekId ? week : ++week;
}

static Songs Newest(const Songs& songs)
{
    std::vector<std::pair<DateTime, SongRef>> dated;
    for (const SongRef& song : songs)
        dated.emplace_back(song->CreatedDate(), song);
    std::ranges::stable_sort(dated, std::greater(), &std::pair<DateTime, SongRef>::first);
    dated.resize(std::min(dated.size(), size_t(std::max(GameConfig::NUM_SONGS_NEW_IN_LIST, 0))));
    Songs newest;
    for (auto& [date, song] : dated)
        newest.push_back(std::move(song));
    return newest;
}

/// Where the first of them that is still there stands.
static std::optional<int> WeekOfAny(const Songs& songs, const LevelController& levels)
{
    for (const SongRef& song : songs)
        for (const Songs* list : {&levels.listSong, &levels.listAllSongs})
            if (const auto found = std::ranges::find(*list, song->id, &Song::id); found != list->end())
                return (*found)->week;
    return {};
}

void LevelController::PrepareListSong()
{
    if (!songData)
        return UpdateListSong();
    const Songs ofWeek = GetWeekSong(Weeks::ins->currentWeek), ofScore = GetWeekSong(Scores::ins->weekScoreWeek);
    const Songs before = std::exchange(listAllSongs, SongsInOrder());
    FollowKeptRuns(before, listAllSongs);
    SetPrices(listAllSongs, before);
    CountWeeks(listAllSongs);
    UpdateListSong();

    // The weeks may have got other numbers, and lost songs.
    if (!ofWeek.empty() && (Weeks::ins->currentWeek > 0 || Weeks::ins->isWeekWanted)) // else none is chosen yet
        Weeks::ins->currentWeek = WeekOfAny(ofWeek, *this).value_or(0);
    if (!ofScore.empty())
        Scores::ins->weekScoreWeek = WeekOfAny(ofScore, *this).value_or(Weeks::NoWeek);

    const Songs newest = Newest(Catalogue());
    newSongCreatedDate = newest.empty() ? GameClock::Now() : newest.back()->CreatedDate();
    DebugLog::Log("Prepare list song done  new songs {}", newest.size());
}

void LevelController::PrepareListSong(AssetRef<SongData> newSongData)
{
    songData = std::move(newSongData);
    PrepareListSong();
    Weeks::ins->BuildWeekRelationships();
}

void LevelController::UpdateSongDataAds(AssetRef<SongData> newSongData)
{
    songDataAds = std::move(newSongData);
    if (songDataAds)
        for (const SongRef& song : songDataAds->listSong)
            song->songType = SongType::ADS;
}

// The songs of the mode

/// Copies, since their weeks count within the event.
Songs LevelController::SongsOfEvent() const
{
    Songs songs;
    const std::vector<EventWeekData> weeks = PlayableWeeks(*this, *eventService.currentEvent);
    for (size_t week = 0; week < weeks.size(); ++week)
        for (const SongRef& song : listAllSongs)
            if (IsSungIn(weeks[week], *song)) {
                songs.push_back(std::make_shared<Song>(*song));
                songs.back()->week = int(week);
            }
    return songs;
}

void LevelController::TakeSongsOfMode()
{
    switch (Rules().songs) {
    case ModeSongs::OfStory:
    case ModeSongs::Upward:
        listSong = Select(listAllSongs, [this](const SongRef& song) { return IsInStory(*song, gameMode); });
        break;
    case ModeSongs::OfEvent:
        if (eventService.currentEvent)
            listSong = SongsOfEvent();
        break;
    case ModeSongs::OfSingerTest:
        listSong = songDataCharacterTest ? songDataCharacterTest->listSong : Songs();
        break;
    case ModeSongs::WebGames:
        listSong = listSongsHtml5;
        break;
    case ModeSongs::All:
        listSong = Select(listAllSongs, [this](const SongRef& song) { return song->IsGameModeAvailable(gameMode); });
    }
}

Songs LevelController::VisibleSongs(const Songs& songs)
{
    const int version = GameConfig::GAME_VERSION_INT();
    return Select(songs, [version](const SongRef& song) {
        return song && song->isShow && song->minEngineVersion <= version && version <= song->maxEngineVersion;
    });
}

void LevelController::UpdateListSong()
{
    if (newSongs && !IsPlayOpen())
        return PrepareListSong(std::exchange(newSongs, nullptr));
    SongRef song = GetCurrentSong();
    listedMode = gameMode;
    TakeSongsOfMode();
    listSong = VisibleSongs(listSong);
    KeepSong(song);
}

void LevelController::KeepSong(const SongRef& song)
{
    SongRef now = GetCurrentSong();
    if (song && now && now->id == song->id)
        return;
    int index = song ? IndexOf(song->id) : -1;
    currentSongId = index >= 0 ? index : std::clamp(currentSongId, 0, std::max(int(listSong.size()) - 1, 0));
}

// Questions

int LevelController::IndexOf(View songId) const
{
    auto found = std::ranges::find(listSong, songId, &Song::id);
    return found == listSong.end() ? -1 : int(found - listSong.begin());
}

/// The shown list comes first: an event's songs count their weeks within it.
SongRef LevelController::GetSong(View songId) const
{
    const Songs none;
    for (const Songs& songs : {std::cref(listSong), std::cref(listAllSongs), std::cref(listSongsHtml5),
                               std::cref(songDataCharacterTest ? songDataCharacterTest->listSong : none)}) {
        const auto found = std::ranges::find(songs, songId, &Song::id);
        if (found != songs.end())
            return *found;
    }
    return nullptr;
}

SongRef LevelController::GetCurrentSong() const
{
    return size_t(currentSongId) < listSong.size() ? listSong[currentSongId] : nullptr;
}

SongRef LevelController::GetSongByIndex(int index) const
{
    const int count = int(listSong.size());
    return count ? listSong[(index % count + count) % count] : nullptr;
}

/// Of those that the singer knows. None behind the last one: then another singer is chosen.
static SongRef NextSongOfSinger(const LevelController& levels)
{
    const auto catalogue = Resources::Load<CharacterConfig>("CharacterConfig");
    const SongRef song = levels.GetCurrentSong();
    if (!song || !catalogue || size_t(levels.currentCharacterIndex) >= catalogue->characterData.size())
        return nullptr;
    const CharacterData& singer = catalogue->characterData[size_t(levels.currentCharacterIndex)];
    const auto sung = std::ranges::find(singer.songIds, song->id);
    for (auto id = sung; id != singer.songIds.end(); ++id)
        if (const SongRef next = levels.GetSong(*id); next && id != sung && IsSongOpenTo(singer.characterID, *next))
            return next;
    return nullptr;
}

SongRef LevelController::GetNextSong() const
{
    if (Rules().songs == ModeSongs::OfSingerTest)
        return NextSongOfSinger(*this);
    return currentSongId >= 0 && size_t(currentSongId) + 1 < listSong.size() ? listSong[currentSongId + 1] : nullptr;
}

int LevelController::GetCurrentSongIndex(View songId) const
{
    auto found =
        std::ranges::find_if(listSong, [&](const SongRef& song) { return song->id.find(songId) != song->id.npos; });
    return found == listSong.end() ? -1 : int(found - listSong.begin());
}

Songs LevelController::GetWeekSong(int week) const
{
    return Select(listSong, [week](const SongRef& song) { return song->week == week; });
}

Songs LevelController::GetWeekSong(int week, GameMode mode) const
{
    return Select(listSong, [&](const SongRef& song) {
        return song->week == week && (mode != GameMode::CharacterTestV2 || song->hasVocal);
    });
}

Songs LevelController::GetWeekSong(View weekId) const
{
    return Select(listSong, [&](const SongRef& song) { return song->weekId == weekId; });
}

std::string LevelController::GetSongIdKey(View songId) const
{
    switch (gameMode) {
    case GameMode::FreePlayShottingGame:
        return GameRecords::MakeKeyForShottingGameMode(songId);
    case GameMode::BrindleFreePlay:
        return GameRecords::MakeKeyForBrindleMode(songId);
    default:
        return std::string(songId);
    }
}

Songs LevelController::NewestSongs() const { return Newest(listSong); }

Songs LevelController::GetListSongRecommend(const Song& currentSong) const
{
    constexpr int wanted = 10, newOnes = 3, hotOnes = 3;
    auto isOther = [&](const SongRef& song) { return song->id != currentSong.id; };
    auto isHot = [&](const SongRef& song) {
        return isOther(song) && songData && std::ranges::count(songData->listHotSongsID, song->id);
    };
    Songs songs =
        Select(listSong, [&](const SongRef& song) { return song->weekId == currentSong.weekId && isOther(song); });
    std::ranges::copy(RandomListUtil::TakeRandom(NewestSongs(), newOnes), std::back_inserter(songs));
    std::ranges::copy(RandomListUtil::TakeRandom(Select(listSong, isHot), hotOnes), std::back_inserter(songs));
    Songs missing =
        Select(listSong, [&](const SongRef& song) { return isOther(song) && !std::ranges::count(songs, song); });
    std::ranges::copy(RandomListUtil::TakeRandom(missing, std::max(wanted - int(songs.size()), 0)),
                      std::back_inserter(songs));
    if (SongRef next = GetNextSong()) {
        if (auto found = std::ranges::find(songs, next); found != songs.end())
            songs.erase(found);
        songs.insert(songs.begin(), next);
    }
    return songs;
}

} // namespace rvx
