/// What a play was worth: goes into the player's lists, and to the rankings when it is new among the best songs. What
/// the server has not taken is offered again.
///
///     PlayPoints::Keep({song->id, pp, mostPP, difficulty, speed});
#pragma once

#include "game/data/GameMode.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct PlayPoints {
    void Describe(engine::Describer&);

    std::string songId;
    int pp = 0, difficultyMaxPP = 0;
    Difficulty difficulty = Difficulty::easy;
    float speed = 1; ///< of the notes, in parts of the usual one, with one decimal

    static void Keep(const PlayPoints& play);
    /// `answered` comes once the server has taken or refused each; at once when there is nothing to send.
    static void SendUnsent(std::function<void()> answered = [] {});
};

/// Stored, so that it outlives the program.
struct UnsentPoints {
    void Describe(engine::Describer&);

    std::vector<PlayPoints> plays;
};

} // namespace rvx
