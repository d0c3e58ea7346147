/// Random orders and random selections.
#pragma once

#include "engine/base/Random.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>
#include <vector>

namespace rvx::RandomListUtil {

using engine::Shuffle;

/// Returns `count` different elements in random order, or all of them if there are fewer. The source doesn't change.
template<std::ranges::input_range Sequence>
auto TakeRandom(const Sequence& source, int count, engine::Random& random = engine::ShuffleRandom())
{
    if (count < 0)
        throw std::out_of_range("can't take a negative number of elements");
    std::vector<std::ranges::range_value_t<Sequence>> chosen(std::ranges::begin(source), std::ranges::end(source));
    Shuffle(chosen, random);
    chosen.resize(std::min(chosen.size(), size_t(count)));
    return chosen;
}

} // namespace rvx::RandomListUtil
