/// Tells where the weeks of a list of songs stand after the list has changed.
#pragma once

#include "game/chart/Song.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace rvx {

class FormerWeeks {
public:
    explicit FormerWeeks(const std::vector<SongRef>& songs); ///< before the change

    /// The number that a former week has now. Without any of its songs it has `gone`; a number that was no week stays.
    int Now(int week, int gone) const;

private:
    std::optional<int> WeekOf(const std::string& songId) const;

    std::vector<std::pair<int, std::string>> songs; ///< weeks and ids, since the songs themselves are counted anew
};

} // namespace rvx
