/// Converts week numbers after the list of songs has changed, because a number may then mean another week.
#pragma once

#include "game/chart/Song.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace rvx {

class FormerWeeks {
public:
    explicit FormerWeeks(const std::vector<SongRef>& songs); ///< the list before the change

    /// Returns the new number of a week. If the new list has none of its songs, returns `gone`. If the old list had no
    /// such week, returns the number unchanged.
    int Now(int week, int gone) const;

private:
    std::optional<int> WeekOf(const std::string& songId) const;

    /// Week numbers and song ids. Copied, because the songs themselves get new week numbers.
    std::vector<std::pair<int, std::string>> songs;
};

} // namespace rvx
