/// Settings that come in four: `ByDifficulty(difficulty, "-easy", "", "-hard", "-hell")`.
#pragma once

#include "game/data/GameMode.h"

namespace rvx {

/// What is none of the four counts as normal.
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
