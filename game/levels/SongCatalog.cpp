
/*
 * Turns the loaded song data into the lists that the screens show. PrepareListSong orders the
 * whole catalogue into listAllSongs, then sets prices and week numbers. UpdateListSong derives
 * listSong from it for the current mode, drops songs that are hidden or don't fit the game
 * version, and moves currentSongId so that it still points to the same song where possible. A list
 * that arrives at a bad moment waits in newSongs until UpdateListSong runs outside a play.
 */
#include "game/levels/SongCatalog.h"

#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/content/songs/SongSelection.h"
#include "game/core/GameClock.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/FormerWeeks.h"
#include "game/levels/KeptRun.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongPrices.h"
#include "game/levels/StoryWeeks.h"
#include "game/ui/SceneNames.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;
using Songs = SongCatalog::Songs;

DESCRIBE(SongCatalog)
{
    FIELDS(songData, songDataAds, eventSongData)
    RUNTIME(listAllSongs, listSong, listSongsHtml5, currentSongId, needUpdateListSong)
    CALLABLE(SetGameMode, UpdateListSong, ChangeListSongWeek)
}

/// The first scene may be loaded again, with another catalogue in it. That one only hands over its lists.
void SongCatalog::OnCreated()
{
    // Only the first catalogue becomes the shared one. A later one leaves `ins` alone.
    if (!ins)
        ins = this;
}

// The catalogue

/// Returns all songs: first the configured groups, then the rest. Within a group they keep the catalogue's order.
Songs SongCatalog::SongsInOrder() const
{
    // Null entries are dropped here because the steps that follow dereference the songs of
    // listAllSongs without a check.
    Songs songs = Select(songData->listSong, [](const SongRef& song) { return song != nullptr; });
    // `place` is the end of the groups that are already sorted, and each partition works only on
    // the songs behind it. With the groups "b,a", the songs a1 b1 a2 c1 become b1 a1 a2 c1, then
    // `place` stands at a1 and the group "a" leaves a1 a2 before c1.
    auto place = songs.begin();
    for (const std::string& group : Split(GameConfig::LIST_MOD_ID_SORTED, ","))
        if (!group.empty())
            place = std::stable_partition(place, songs.end(),
                                          [&](const SongRef& song) { return song->ModOrWeekId() == group; });
    return songs;
}

/// Numbers the weeks. Neighbouring songs with the same week id belong to one week.
static void CountWeeks(const Songs& songs)
{
    int week = -1;
    // The first song always opens week 0. The week ids A A B A give 0 0 1 2: the last A isn't next
    // to the others, so it starts a week of its own.
    for (size_t i = 0; i < songs.size(); ++i)
        songs[i]->week = i && songs[i]->weekId == songs[i - 1]->weekId ? week : ++week;
}

void SongCatalog::PrepareListSong()
{
    if (!songData)
        return UpdateListSong();
    // Has to be taken before UpdateListSong replaces listSong, since listeners of onWeeksCounted
    // receive the weeks as they were.
    const FormerWeeks former(listSong);
    const Songs before = std::exchange(listAllSongs, SongsInOrder());
    FollowKeptRuns(before, listAllSongs);
    // SetPrices first looks at the songs of the old list with their old prices and then sets the
    // new ones, so it needs both lists. Both may hold the same song objects.
    SetPrices(listAllSongs, before);
    CountWeeks(listAllSongs);
    UpdateListSong();
    onWeeksCounted(former);

    const Songs newest = Newest(Catalogue());
    // Without new songs the date is the present, so only songs created from now on count as new.
    newSongCreatedDate = newest.empty() ? GameClock::Now() : newest.back()->CreatedDate();
    DebugLog::Log("Prepare list song done  new songs {}", newest.size());
}

void SongCatalog::PrepareListSong(AssetRef<SongData> newSongData)
{
    songData = std::move(newSongData);
    PrepareListSong();
}

void SongCatalog::UpdateSongDataAds(AssetRef<SongData> newSongData)
{
    songDataAds = std::move(newSongData);
    if (songDataAds)
        for (const SongRef& song : songDataAds->listSong)
            song->songType = SongType::ADS;
}

// The songs of the mode

/// Returns copies of the songs, because their week numbers count within the event.
Songs SongCatalog::SongsOfEvent() const
{
    Songs songs;
    const std::vector<EventWeekData> weeks = PlayableWeeks(*ModeChoice::ins->eventService.currentEvent);
    // The weeks form the outer loop, so the songs come out grouped by week. A song that is sung in
    // two weeks is listed twice, as two copies with different week numbers.
    for (size_t week = 0; week < weeks.size(); ++week)
        for (const SongRef& song : listAllSongs)
            if (IsSungIn(weeks[week], *song)) {
                songs.push_back(std::make_shared<Song>(*song));
                songs.back()->week = int(week);
            }
    return songs;
}

void SongCatalog::TakeSongsOfMode()
{
    const GameMode mode = ModeChoice::ins->gameMode;
    switch (ModeChoice::ins->Rules().songs) {
    case ModeSongs::OfStory:
    case ModeSongs::Upward:
        listSong = Select(listAllSongs, [mode](const SongRef& song) { return IsInStory(*song, mode); });
        break;
    case ModeSongs::OfEvent:
        // Without a current event listSong keeps its songs, and SongsOfEvent, which dereferences
        // the event, isn't called.
        if (ModeChoice::ins->eventService.currentEvent)
            listSong = SongsOfEvent();
        break;
    case ModeSongs::OfSingerTest:
        listSong = songDataCharacterTest ? songDataCharacterTest->listSong : Songs();
        break;
    case ModeSongs::WebGames:
        listSong = listSongsHtml5;
        break;
    case ModeSongs::All:
        listSong = Select(listAllSongs, [mode](const SongRef& song) { return song->IsGameModeAvailable(mode); });
    }
}

Songs SongCatalog::VisibleSongs(const Songs& songs)
{
    const int version = GameConfig::GAME_VERSION_INT();
    return Select(songs, [version](const SongRef& song) {
        // Both version limits are inclusive: a song with the limits 10 and 12 is visible in
        // version 12 and hidden in 13. Null entries are dropped here too, because the list of the
        // singer test arrives unfiltered.
        return song && song->isShow && song->minEngineVersion <= version && version <= song->maxEngineVersion;
    });
}

void SongCatalog::UpdateListSong()
{
    // Taking over a waiting list leads back here through PrepareListSong. The exchange empties
    // newSongs first, so the second call skips this branch and builds listSong.
    if (newSongs && !IsPlayOpen())
        return PrepareListSong(std::exchange(newSongs, nullptr));
    // currentSongId is an index in listSong, so the song must be fetched before the list is
    // replaced.
    SongRef song = GetCurrentSong();
    listedMode = ModeChoice::ins->gameMode;
    TakeSongsOfMode();
    listSong = VisibleSongs(listSong);
    KeepSong(song);
}

void SongCatalog::KeepSong(const SongRef& song)
{
    SongRef now = GetCurrentSong();
    // Compares ids and not pointers, because the lists of an event hold copies.
    if (song && now && now->id == song->id)
        return;
    int index = song ? IndexOf(song->id) : -1;
    // If the song is gone, the old index is kept as far as the list allows: index 7 in a list of 3
    // songs becomes 2, and an empty list gives 0.
    currentSongId = index >= 0 ? index : std::clamp(currentSongId, 0, std::max(int(listSong.size()) - 1, 0));
}

// New songs and modes

/// Returns true for plays of songs and for their results. The names of all these scenes contain "Game", and no others
/// do.
static bool IsPlayScene(std::string_view scene) { return scene.find("Game") != scene.npos; }
bool SongCatalog::IsPlayOpen() { return IsPlayScene(World::Get().ActiveScene()); }

/// Returns true for scenes that show songs or weeks. With a new list, their entries would open other songs than they
/// show.
static bool AreSongsListed(std::string_view scene)
{
    return scene == SceneNames::SCENE_MODE_SELECT() || scene == SceneNames::SCENE_EVENT_REGULAR;
}

void SongCatalog::TakeNewSongs(AssetRef<SongData> songs)
{
    newSongs = std::move(songs);
    // While this flag is set, the new list stays in newSongs and the old lists remain in use.
    // Otherwise it is taken over at once.
    needUpdateListSong = IsPlayOpen() || AreSongsListed(World::Get().ActiveScene());
    if (!needUpdateListSong)
        UpdateListSong();
}

// Passing songData again makes PrepareListSong sort and price the same songs by the new
// configuration. A list that is already waiting goes first, or the older one would overwrite it.
void SongCatalog::FollowConfiguration() { TakeNewSongs(newSongs ? newSongs : songData); }

bool SongCatalog::CanUpdateListSongInScene(View scene) const { return needUpdateListSong && !IsPlayScene(scene); }

void SongCatalog::SetGameMode(GameMode mode)
{
    // gameMode is public and may have been set without a rebuild, so the mode for which listSong
    // was made must match as well.
    if (mode == ModeChoice::ins->gameMode && mode == listedMode)
        return;
    ModeChoice::ins->gameMode = mode;
    UpdateListSong();
}

void SongCatalog::SetModeOfSong(GameMode mode)
{
    // SetGameMode may reach UpdateListSong, which takes over whatever waits in newSongs. The list
    // is hidden during the call and put back afterwards.
    AssetRef<SongData> waiting = std::exchange(newSongs, nullptr);
    SetGameMode(mode);
    newSongs = std::move(waiting);
}

/// Returns the songs of a list of ids, "a,b,c". Skips ids that the catalogue doesn't have.
Songs SongCatalog::CatalogSongs(View songIds) const
{
    Songs songs;
    if (!songData)
        return songs;
    for (const std::string& id : Split(songIds, ",")) {
        // Searches the unfiltered catalogue, so hidden songs are found too. The result follows the
        // order of the ids, and an id given twice yields its song twice.
        auto found =
            std::ranges::find_if(songData->listSong, [&](const SongRef& song) { return song && song->id == id; });
        if (found != songData->listSong.end())
            songs.push_back(*found);
    }
    return songs;
}

void SongCatalog::ChangeListSongWeek(View text)
{
    const size_t colon = text.find(':');
    const View weekId = text.substr(0, colon);
    auto isOfWeek = [&](const SongRef& song) { return song->weekId == weekId; };
    auto place = std::ranges::find_if(listSong, isOfWeek);
    if (colon == text.npos || (weekId != "all" && place == listSong.end()))
        return LogError("Can't change the songs of a week: \"{}\" names none of the listed weeks", text);

    Songs songs = CatalogSongs(text.substr(colon + 1));
    if (weekId == "all") {
        listSong = std::move(songs);
    } else {
        // Erasing invalidates iterators, so the place is kept as an index. It stays right because
        // no song before it belongs to the week. In A A B B C, "B:x" gives index 2, erasing leaves
        // A A C, and the result is A A x C. If the catalogue has none of the ids, the week
        // disappears from the list.
        size_t index = place - listSong.begin();
        std::erase_if(listSong, isOfWeek);
        listSong.insert(listSong.begin() + index, songs.begin(), songs.end());
    }
}

} // namespace rvx
