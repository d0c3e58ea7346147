/// From the last of the health to another life, or to the result.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class LostPlay : public PlayPart {
public:
    using PlayPart::PlayPart;

    void StartPreGameOverAnimation();
    void FinishLoseSequence();
    void ResumeAfterRevival();

    bool IsDeathOpen() const { return play.State() == GameState::GAME_OVER && !isDeathAnswered; }
    bool AnswerDeath();
    /// Who practises goes on as often as he likes.
    static bool HasRevivalLeft();
    bool isDeathAnswered = false; ///< by a revival, or by giving up

private:
    void OnPreGameOverFinished();
};

} // namespace rvx
