/// For triggers that do only some of their things each time.
#pragma once

#include "engine/object/Managed.h"
#include "game/core/RandomListUtil.h"

#include <algorithm>
#include <vector>

namespace rvx {

/// So many different ones in random order. A count beyond the list shrinks to its length, for good.
template<class T> std::vector<engine::Ref<T>> TakeRandom(const std::vector<engine::Ref<T>>& list, int& count)
{
    count = std::min(count, int(list.size()));
    return RandomListUtil::TakeRandom(list, count);
}

} // namespace rvx
