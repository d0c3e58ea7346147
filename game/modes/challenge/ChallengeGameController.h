/// Challenges in the normal game mode.
#pragma once

#include "game/core/language/TextTranslatorUI.h"
#include "game/modes/challenge/ChallengePlay.h"

namespace rvx {

class ChallengeGameController : public ChallengePlay<GameController> {
public:
    void Describe(engine::Describer&);
};

/// Shows the progress of the conditions of the current challenge.
class ChallengeGameLiveUpdate : public InScriptTextTranslatorUI, public IGameActivityHandler {
public:
    void Describe(engine::Describer&);
    engine::Ref<engine::Label> txtChallengeGameInformation;

    void Handle(IGameActivity& activity) override;
    void OnStarted() override;
    void OnUpdateTextLanguage() override;

private:
    MatchRecord shown = std::make_shared<FinishedGameActivity>();
};

} // namespace rvx
