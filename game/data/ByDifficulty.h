/// Selects one of four values by the difficulty: `ByDifficulty(difficulty, "-easy", "", "-hard", "-hell")`.
#pragma once

#include "game/data/GameMode.h"

namespace rvx {

/// Returns the value for `normal` if the difficulty is none of the four.
template<class T> T ByDifficulty(Difficulty difficulty, T easy, T normal, T hard, T hell)
{
    switch (difficulty) {
    case Difficulty::easy:
        return easy;
    case Difficulty::hard:
        return hard;
    case Difficulty::hell:
        return hell;
    default:
        return normal;
    }
}

} // namespace rvx
