// The songs of the level controller: all of them, those of the mode, and questions about them.

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/object/RecordJson.h"
#include "engine/scene/Resources.h"
#include "game/content/CachedFilePath.h"
#include "game/content/Html5GameData.h"
#include "game/content/songs/SongDataFile.h"
#include "game/core/GameClock.h"
#include "game/core/RandomListUtil.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/GameRecords.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/WebSongs.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"

#include <algorithm>
#include <map>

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

/// Every so many songs one costs coins, each more than the one before; the others cost advertisements.
static void SetPrices(const Songs& songs)
{
    for (const SongRef& song : songs)
        if (std::exchange(song->NumCoinUnlockRuntime, 0) != 0)
            song->unlockType = SongUnlockType::BY_ADS; // it had a price in another order, or while there were coins
    const int distance = GameConfig::NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN;
    if (GameConfig::IS_COIN_SYSTEM_ENABLED <= 0 || distance < 1)
        return;
    const int highest = GameConfig::MAX_COIN_NEED_TO_UNLOCK_SONG;
    for (int i = 1; i < int(songs.size()); ++i) {
        bool costsCoins = i % distance == 0;
        const int64_t rise = int64_t(i - distance) * GameConfig::NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK / distance;
        const int price = ToInt(
            double(std::min<int64_t>(GameConfig::NUM_COIN_UNLOCK_EACH_SONG + rise, highest >= 1 ? highest : 99999999)));
        songs[i]->unlockType = costsCoins ? SongUnlockType::BY_COIN : SongUnlockType::BY_ADS;
        songs[i]->NumCoinUnlockRuntime = costsCoins ? price : -1;
    }
}

/// Prices go by a song's place, so another order would take away what the player has sung for nothing.
static std::vector<std::string> SungForNothing(const Songs& songs)
{
    std::vector<std::string> ids;
    for (const SongRef& song : songs)
        if (song->unlockType != SongUnlockType::BY_COIN && IsSongOpen(GameMode::FreePlay, *song) &&
            PlayerDataPrefs::GetHighScore(GameMode::FreePlay, song->id) > 0)
            ids.push_back(song->id);
    return ids;
}

static void KeepOpen(const std::vector<std::string>& songIds, const Songs& songs)
{
    for (const SongRef& song : songs)
        if (song->unlockType == SongUnlockType::BY_COIN && std::ranges::count(songIds, song->id))
            OpenInFreePlay(*song);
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

void LevelController::PrepareListSong()
{
    if (!songData)
        return UpdateListSong();
    const Songs ofWeek = GetWeekSong(currentWeek), ofScore = GetWeekSong(weekScoreWeek);
    const std::vector<std::string> sungForNothing = SungForNothing(listAllSongs);
    const Songs before = std::exchange(listAllSongs, SongsInOrder());
    FollowKeptRuns(before, listAllSongs);
    SetPrices(listAllSongs);
    KeepOpen(sungForNothing, listAllSongs);
    CountWeeks(listAllSongs);
    UpdateListSong();

    // The weeks may have got other numbers, and lost songs.
    auto follow = [this](int& week, const Songs& before, int whenGone) {
        for (const SongRef& known : before)
            for (const Songs* songs : {&listSong, &listAllSongs})
                if (const auto song = std::ranges::find(*songs, known->id, &Song::id); song != songs->end()) {
                    week = (*song)->week;
                    return;
                }
        if (!before.empty())
            week = whenGone;
    };
    if (currentWeek > 0 || isWeekWanted) // else none is chosen yet
        follow(currentWeek, ofWeek, 0);
    follow(weekScoreWeek, ofScore, NoWeek);

    const Songs newest = Newest(Catalogue());
    newSongCreatedDate = newest.empty() ? GameClock::Now() : newest.back()->CreatedDate();
    DebugLog::Log("Prepare list song done  new songs {}", newest.size());
}

void LevelController::PrepareListSong(AssetRef<SongData> newSongData)
{
    songData = std::move(newSongData);
    PrepareListSong();
    BuildWeekRelationships();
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
            if (song->weekId == weeks[week].weekId && song->IsGameModeAvailable(GameMode::EventMode)) {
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

SongRef LevelController::GetNextSong() const
{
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

// Web games and downloads

static std::map<std::string, std::string> orientationsOfWebSongs;

std::string OrientationOfWebSong(const std::string& songId)
{
    const auto found = orientationsOfWebSongs.find(songId);
    return found == orientationsOfWebSongs.end() ? "" : found->second;
}

static SongRef ToSong(const Html5GameData& game)
{
    auto song = std::make_shared<Song>();
    song->id = song->weekId = song->modId = game.bannerId;
    song->songName = song->singer = game.bannerText;
    song->gameType = SongGameType::TUVO_HTML;
    song->songUrlCollection->SetAssetUrl(game.fileUrl, Difficulty::normal);
    song->backgroundAssetUrl = game.bannerUrl;
    song->isIncludeInBuild = game.isStreamming;
    song->createdDate = game.createdDate;
    return song;
}

bool LevelController::MakeListSongHtml5FromText(View text)
{
    Result<Json> games = Json::Parse(text);
    if (!games || !games->IsList()) {
        LogError("the list of web games can't be read: {}", games ? "it is no list" : games.Message());
        return false;
    }
    listSongsHtml5.clear();
    orientationsOfWebSongs.clear();
    for (const Json& entry : *games) {
        Html5GameData game;
        FromJson(entry, game);
        orientationsOfWebSongs[game.bannerId] = game.preferredOrientation;
        listSongsHtml5.push_back(ToSong(game));
    }
    return true;
}

void LevelController::LoadCachedSongData()
{
    if (const Result<BundleRef> list = Bundles::Open(SongData::AbsoluteCachedSongDataAssetPath())) {
        songData = TakeSongData(*list);
        DebugLog::Log("Load list song from cache");
    }
    if (!GameConfig::HTML5_GAME_URL.empty()) {
        Result<std::string> text = ReadTextFile(CachedFilePath(GameConfig::HTML5_GAME_URL));
        if (text && MakeListSongHtml5FromText(*text))
            return;
    }
    if (auto builtIn = Resources::Load<TextAsset>("tuvon_list"))
        MakeListSongHtml5FromText(builtIn->text);
}

void LevelController::ClearAllCachedSongAssets()
{
    for (const std::string& path :
         {SongData::AbsoluteCachedSongDataAssetPath(), SongData::AbsoluteCachedSongDataAdsAssetPath()})
        if (Outcome deleted = DeleteFile(path); !deleted)
            LogError("{}", deleted.Message());
    for (const AssetRef<SongData>& songs : {songData, songDataAds})
        if (songs)
            songs->ClearAllSongAssets();
    DeleteDownloadedFile(GameConfig::HTML5_GAME_URL);
    for (const SongRef& song : listSongsHtml5) {
        song->ClearCachedAsset();
        DeleteDownloadedPage(song->AssetUrl());
        DeleteDownloadedPage(song->BackupAssetUrl());
    }
}

// The stage of the chosen week

void LevelController::LoadMapData(Ref<Component> listener, std::function<void(bool)> done)
{
    Songs songs = GetWeekSong(currentWeek);
    if (songs.empty())
        return done(true);
    if (mapPreload && mapPreloadId == songs.front()->id) {
        PlayMapMusic(listener);
        return done(true);
    }
    Stop(mapPreloadRoutine);
    mapPreload.Reset();
    mapPreloadId.clear();
    mapPreloadRoutine = Start(this, PreloadMap(songs.front(), listener, std::move(done)));
}

Routine LevelController::PreloadMap(SongRef song, Ref<Component> listener, std::function<void(bool)> done)
{
    co_await Seconds(1); // weeks that are only passed by load nothing
    if (song->isIncludeInBuild) {
        auto request = Resources::LoadAsync<Object>("maps/" + song->id);
        co_await request;
        mapPreload = request->Get();
        mapPreloadId = mapPreload ? song->id : "";
        PlayMapMusic(listener);
    }
    done(bool(mapPreload));
}

void LevelController::PlayMapMusic(Ref<Component> listener) const
{
    Ref<MapData> map = mapPreload ? mapPreload->Get<MapData>() : nullptr;
    if (map && map->musicInst && listener && listener->IsRunning())
        AudioManager2::Instance().PlayBGMusicTemp(map->musicInst, true);
}

} // namespace rvx
