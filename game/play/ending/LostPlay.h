/// The steps after the health has run out: a revival, or the result of a lost song.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class LostPlay : public PlayPart {
public:
    using PlayPart::PlayPart;

    void StartPreGameOverAnimation();
    void FinishLoseSequence();
    void ResumeAfterRevival();

    bool IsLossUndecided() const { return play.State() == GameState::GAME_OVER && !isLossDecided; }
    bool DecideLoss();
    /// Returns true if the player can continue once more after a loss. Practice mode has no limit.
    static bool HasRevivalLeft();
    bool isLossDecided = false; ///< the player has chosen a revival or the end

private:
    void OnPreGameOverFinished();
};

} // namespace rvx
