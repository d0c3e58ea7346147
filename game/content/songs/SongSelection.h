/// Selects songs from a list.
#pragma once

#include "game/chart/Song.h"

#include <algorithm>
#include <iterator>
#include <vector>

namespace rvx {

/// Returns the songs for which the test is true, in the same order.
template<class Test> std::vector<SongRef> Select(const std::vector<SongRef>& songs, Test test)
{
    std::vector<SongRef> found;
    std::ranges::copy_if(songs, std::back_inserter(found), test);
    return found;
}

/// Returns the newest songs, as many as the configuration counts as new. The newest one comes first.
std::vector<SongRef> Newest(const std::vector<SongRef>& songs);

} // namespace rvx
