/// Pictures and sounds of the overlays.
#pragma once

#include "engine/base/Random.h"

#include <vector>

namespace rvx {

/// One of the entries, never the last of several. Null for an empty list.
template<class T> const T* RandomPick(const std::vector<T>& list)
{
    if (list.empty())
        return nullptr;
    return &list[size_t(engine::SharedRandom().Int(0, int(list.size()) - 1))];
}

} // namespace rvx
