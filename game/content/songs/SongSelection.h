/// Taking songs out of a list.
#pragma once

#include "game/chart/Song.h"

#include <algorithm>
#include <iterator>
#include <vector>

namespace rvx {

/// Those for which the test holds, in order.
template<class Test> std::vector<SongRef> Select(const std::vector<SongRef>& songs, Test test)
{
    std::vector<SongRef> found;
    std::ranges::copy_if(songs, std::back_inserter(found), test);
    return found;
}

/// As many as are shown as new.
std::vector<SongRef> Newest(const std::vector<SongRef>& songs);

} // namespace rvx
