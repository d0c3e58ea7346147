/// The prices in a list in which every Nth item costs something.
#pragma once

#include "engine/base/Numbers.h"

#include <algorithm>

namespace rvx {

struct RisingPrice {
    int every;       ///< N; the item with this index is the first that has a price
    int first, rise; ///< the first price, and the increase for each further one
    int highest;     ///< highest price; below 1: no limit

    /// Returns the price of the item with this index. It is never negative, whatever a server sends, because the player
    /// would get coins for buying it.
    int At(int place) const
    {
        const double steps = double(place - every) / every;
        const double most = highest >= 1 ? highest : 99999999;
        return engine::ToInt(std::clamp(first + steps * rise, 0.0, most));
    }
};

} // namespace rvx
