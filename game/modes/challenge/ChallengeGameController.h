/// Challenges in the usual way to play.
#pragma once

#include "game/modes/challenge/ChallengePlay.h"

namespace rvx {

class ChallengeGameController : public ChallengePlay<GameController> {
public:
    void Describe(engine::Describer&);
};

/// How the conditions of a running challenge stand.
class ChallengeGameLiveUpdate : public engine::Component, public IGameActivityHandler {
public:
    void Describe(engine::Describer&);
    engine::Ref<engine::Label> txtChallengeGameInformation;

    void Handle(IGameActivity& activity) override;
    void OnStarted() override;

private:
    void Show(const FinishedGameActivity& record);
};

} // namespace rvx
