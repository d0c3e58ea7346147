/// Chooses pictures and sounds for the loading overlays.
#pragma once

#include "engine/base/Random.h"

#include <vector>

namespace rvx {

/// Returns a random entry, but never the last one if there are several. Returns null for an empty list.
template<class T> const T* RandomPick(const std::vector<T>& list)
{
    if (list.empty())
        return nullptr;
    return &list[size_t(engine::SharedRandom().Int(0, int(list.size()) - 1))];
}

} // namespace rvx
