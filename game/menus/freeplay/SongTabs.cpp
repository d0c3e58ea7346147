// Chooses the songs for each tab of the list, and searches for songs.
#include "engine/base/Unicode.h"
#include "game/core/TextUtil.h"
#include "game/core/language/Searching.h"
#include "game/data/GameConfig.h"
#include "game/data/GameRecords.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongOwnership.h"
#include "game/menus/freeplay/ListSongController.h"
#include "game/progress/SongUnlocking.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>

namespace rvx {

using Songs = ListSongController::Songs;

// Rebuilds listSongsSource, the pool that AllSongs, FavouriteSongs and SearchResult read. Promoted
// songs are appended to this copy and not to the catalog, so the tabs that read the catalog
// directly don't show them. Without a catalog, the previous pool stays as it was.
void ListSongController::PrepareListSong()
{
    lastSearchQuery.clear(); // the last result may contain songs of another mode
    if (!SongCatalog::ins)
        return;
    SongCatalog& songCatalog = *SongCatalog::ins;
    listSongsSource = songCatalog.listSong;
    if (gameMode == GameMode::PracticeFreePlay || !songCatalog.songDataAds)
        return;
    for (const SongRef& promoted : songCatalog.songDataAds->listSong)
        if (GetSongIndex(promoted->id) < 0)
            listSongsSource.push_back(promoted);
}

Songs ListSongController::SongsOfTab(int tab)
{
    switch (tab) {
    case ALL_SONGS:
        return AllSongs();
    case FAVOURITE_SONGS:
        return FavouriteSongs();
    case SEARCH_SONGS:
        return SearchResult();
    case YOUTUBE_SONGS:
        TellPlayer("The songs here need a network.");
        return listOnlineSongs;
    case NEWS_SONGS:
        return NewestSongs();
    case WEEK_SONGS:
        return SongCatalog::ins->GetWeekSong(weekNumber, gameMode);
    case MOD_SONGS: {
        // The filter below erases from this copy. Erasing from the catalog's own list would remove
        // the other songs for every tab.
        Songs songs = SongCatalog::ins->listSong;
        std::erase_if(songs, [this](const SongRef& song) { return song->ModOrWeekId() != modKey; });
        return songs;
    }
    default:
        return {};
    }
}

/// Returns all songs. Before the first song that needs an explanation (NeedsNotice), inserts the hint row, which says
/// how to unlock it.
Songs ListSongController::AllSongs()
{
    Songs songs;
    // Starts looking at index 1, because NeedsNotice also judges the song before. If song 3 is the
    // first that needs the hint, noticeRowIndex becomes 3, the hint takes row 3 and the song moves
    // to row 4. A later call inserts the hint only if noticeRowIndex is NoNotice again.
    for (size_t i = 0; i < listSongsSource.size(); ++i) {
        if (i > 0 && noticeRowIndex == NoNotice && NeedsNotice(*listSongsSource[i], *listSongsSource[i - 1])) {
            noticeRowIndex = int(i);
            songs.push_back(std::make_shared<Song>(NoticeId, "", "", "", false, false, true, true));
        }
        songs.push_back(listSongsSource[i]);
    }
    return songs;
}

bool ListSongController::NeedsNotice(const Song& song, const Song& before) const
{
    // Looks at both neighbours, so the hint stands only where the player has too few stars on the
    // locked song and on the one before it. If the limit were 3, stars of 2 and 3 would give no
    // hint.
    auto isUnfinished = [](const Song& other) {
        return GameRecords::getHighScoreStar(other.id) < GameConfig::NUMBER_STAR_TO_UNLOCK_SONG;
    };
    return GameConfig::CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE >= 1 && RemainingAdsToUnlock(gameMode, song) >= 1 &&
           !IsSongOpen(gameMode, song) && isUnfinished(song) && isUnfinished(before);
}

Songs ListSongController::FavouriteSongs() const
{
    Songs songs;
    // Keeps the order of the pool. The search compares references, so one song object listed twice
    // appears once.
    for (const SongRef& song : listSongsSource)
        if (PlayerDataPrefs::IsFavoriteSong(song->id) && std::ranges::find(songs, song) == songs.end())
            songs.push_back(song);
    return songs;
}

/// Returns the newest songs first. Songs of the same mod or week stay together, in their own order.
Songs ListSongController::NewestSongs()
{
    const Songs& all = SongCatalog::ins->listSong;
    // Sorts positions instead of songs, because the catalog order is needed again within each
    // group.
    std::vector<size_t> newest(all.size());
    for (size_t i = 0; i < all.size(); ++i)
        newest[i] = i;
    // The sort is stable, so songs with the same date keep their catalog order.
    std::ranges::stable_sort(newest, std::greater(), [&](size_t i) { return all[i]->CreatedDate(); });
    // A negative setting must become 0 before the cast, or it would turn into a huge size. The
    // minimum keeps resize from adding zeros, which would repeat the first song.
    newest.resize(std::min(newest.size(), size_t(std::max(0, GameConfig::NUM_SONGS_NEW_IN_LIST))));

    Songs songs;
    while (!newest.empty()) {
        const std::string group = all[newest.front()]->ModOrWeekId();
        // The newest remaining song names the group, so each pass removes at least that one and
        // the loop ends. With positions 7, 2, 5, 1 in groups A, B, A, B, the first pass gives 7,
        // 5, 2, 1 and adds 5, 7. The second adds 1, 2.
        auto rest = std::ranges::stable_partition(newest, [&](size_t i) { return all[i]->ModOrWeekId() == group; });
        std::sort(newest.begin(), rest.begin());
        for (auto i = newest.begin(); i != rest.begin(); ++i)
            songs.push_back(all[*i]);
        newest.erase(newest.begin(), rest.begin());
    }
    return songs;
}

/// Returns the songs whose names match the search first, then those whose singers match, then those whose ids match.
Songs ListSongController::SearchResult()
{
    const std::string query = TextUtil::RemoveDiacritics(searchText);
    // Typing on from "lov" to "love" searches only the last result, while going back to "lov"
    // searches the whole pool again. This relies on a longer query finding nothing that the
    // shorter one missed.
    const bool narrows = !lastSearchQuery.empty() && query.find(lastSearchQuery) != query.npos;
    const Songs& pool = narrows ? listSongsSearched : listSongsSource;
    const std::string wanted = engine::ToLower(query);
    Songs found;
    // The order of the fields is the ranking. A song that matches by name and by id is found in
    // the first pass and skipped in the later one.
    for (std::string Song::* field : {&Song::songName, &Song::singer, &Song::id})
        for (const SongRef& song : pool)
            if (IsFoundBy(wanted, (*song).*field) && std::ranges::find(found, song) == found.end())
                found.push_back(song);
    listSongsSearched = found;
    lastSearchQuery = query;
    return found;
}

} // namespace rvx
