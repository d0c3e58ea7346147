/// The performance points of one play. They are added to the player's lists and, if the song is newly among the best,
/// sent to the rankings. If the player has no name yet, or the server doesn't accept them, they are sent later.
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
    float speed = 1; ///< of the notes, relative to the usual speed, with one decimal

    static void Keep(const PlayPoints& play);
    /// Sends the points that the server hasn't accepted yet. Calls `answered` once each of them was accepted or has
    /// failed, or at once if there is nothing to send.
    static void SendUnsent(std::function<void()> answered = [] {});
};

/// The points that the server hasn't accepted yet. They are stored, so that they can be sent after the next start.
struct UnsentPoints {
    void Describe(engine::Describer&);

    std::vector<PlayPoints> plays;
};

} // namespace rvx
