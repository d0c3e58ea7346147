/*
 * Adds a random step from a table to a percentage.
 */
#include "game/ui/loading/LoadingProgress.h"

#include "engine/base/Random.h"

#include <algorithm>
#include <array>

namespace rvx {

// 13 of the 18 entries are 0, so most frames change nothing.
static constexpr std::array<int, 18> Steps{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 2, 3, 4, 5};

int LoadingProgress::Rise(int percent)
{
    // 97 plus 5 gives 99, while 99 and 100 come back unchanged.
    return percent > 98 ? percent : std::min(99, percent + Steps[engine::SharedRandom().Index(Steps.size())]);
}

} // namespace rvx
