/// The play of a challenge: a usual one that tells how it goes after each hit and miss, and ends at once when the
/// challenge is broken.
#pragma once

#include "game/play/GameController.h"
#include "game/progress/GameActivityCenter.h"

namespace rvx {

class ChallengeGameController : public GameController, public IGameActivityHandler {
public:
    void Describe(engine::Describer&);

    void Handle(IGameActivity& activity) override;

    void OnFirstFrame() override;
    void updateScore(int newScore) override;
    void MissNote(int lane, int damage, const std::string& tag) override;
    void MissPressButton(int lane, bool isDownToUp) override;
    JudgementKind PlayBoxTouchedEffectText(NoteRef note) override;

    void gameOver() override;
    void GoToWinResult() override;
    void GoToResultScreen(PlayResult result) override;
    void RecordGameResult(PlayResult result) override;
    int GetSongCoinBonus(PlayResult result) override;
    int GetDefaultCoinBonus(Difficulty difficulty) override;

private:
    void PushChallengeProgress();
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
