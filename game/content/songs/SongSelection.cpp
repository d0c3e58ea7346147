/*
 * Picks the most recently created songs, newest first, up to a configured number. Songs with equal
 * dates keep their given order, because the sort is stable.
 */
#include "game/content/songs/SongSelection.h"

#include "game/data/GameConfig.h"

#include <functional>
#include <utility>

namespace rvx {

std::vector<SongRef> Newest(const std::vector<SongRef>& songs)
{
    std::vector<std::pair<engine::DateTime, SongRef>> dated;
    for (const SongRef& song : songs)
        dated.emplace_back(song->CreatedDate(), song);
    std::ranges::stable_sort(dated, std::greater(), &std::pair<engine::DateTime, SongRef>::first);
    // A negative limit counts as 0, and a limit of 8 leaves 5 songs at 5.
    dated.resize(std::min(dated.size(), size_t(std::max(GameConfig::NUM_SONGS_NEW_IN_LIST, 0))));
    std::vector<SongRef> newest;
    for (auto& [date, song] : dated)
        newest.push_back(std::move(song));
    return newest;
}

} // namespace rvx
