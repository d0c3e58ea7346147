/// How a play ended, and how well it was played.
#pragma once

namespace rvx {

enum class PlayResult { WIN, LOSE, CHALLENGE_BROKEN };

enum class Rating { None, Bad, Good, Great, Excellent, Perfect, PerfectGold };

} // namespace rvx
