/// What things cost in a list in which every so many have a price.
#pragma once

#include "engine/base/Numbers.h"

#include <algorithm>

namespace rvx {

struct RisingPrice {
    int every;       ///< things from one with a price to the next. The first one stands behind so many
    int first, rise; ///< each costs so much more than the one before
    int highest;     ///< below 1: as good as none

    /// Never below 0, which would hand out coins, whatever a server says.
    int At(int place) const
    {
        const double steps = double(place - every) / every;
        const double most = highest >= 1 ? highest : 99999999;
        return engine::ToInt(std::clamp(first + steps * rise, 0.0, most));
    }
};

} // namespace rvx
