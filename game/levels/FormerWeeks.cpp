#include "game/levels/FormerWeeks.h"

#include "game/levels/SongCatalog.h"

#include <algorithm>

namespace rvx {

FormerWeeks::FormerWeeks(const std::vector<SongRef>& former)
{
    for (const SongRef& song : former)
        songs.emplace_back(song->week, song->id);
}

/// Searches the mode's list first, because the songs of an event have week numbers of their own.
std::optional<int> FormerWeeks::WeekOf(const std::string& songId) const
{
    for (const auto* list : {&SongCatalog::ins->listSong, &SongCatalog::ins->listAllSongs})
        if (const auto found = std::ranges::find(*list, songId, &Song::id); found != list->end())
            return (*found)->week;
    return {};
}

int FormerWeeks::Now(int week, int gone) const
{
    int now = week;
    for (const auto& [number, songId] : songs)
        if (number == week) {
            if (const std::optional<int> found = WeekOf(songId))
                return *found;
            now = gone;
        }
    return now;
}

} // namespace rvx
