/// For triggers that run only some of their actions each time.
#pragma once

#include "engine/object/Managed.h"
#include "game/core/RandomListUtil.h"

#include <algorithm>
#include <vector>

namespace rvx {

/// Returns `count` different elements in random order. If the list has fewer, reduces `count` to its length.
template<class T> std::vector<engine::Ref<T>> TakeRandom(const std::vector<engine::Ref<T>>& list, int& count)
{
    count = std::min(count, int(list.size()));
    return RandomListUtil::TakeRandom(list, count);
}

} // namespace rvx
