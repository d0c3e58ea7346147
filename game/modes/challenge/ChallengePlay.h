/// The play of a challenge, for any mode of play: it tells how it goes after each hit and miss, and ends at once when
/// the challenge is broken. A challenge in a mode is a class of two lines:
///
///     class DTUChallengeGameController : public ChallengePlay<DTUGameController> { ... Describe ... };
///     static const bool handles = HandledActivities::Set<DTUChallengeGameController, ChallengeEventCommand,
///                                                        FinishedSongActivity>();
#pragma once

#include "game/play/GameController.h"
#include "game/progress/GameActivityCenter.h"

namespace rvx {

/// What is the same in all modes.
class ChallengeRun : public IGameActivityHandler {
public:
    explicit ChallengeRun(GameController& play) : play(play) {}

    void Handle(IGameActivity& activity) override;

protected:
    void PushChallengeProgress();
    bool BeginGameOver();
    void GoToChallengeResult(PlayResult result);
    void Record(PlayResult result);
    int CoinBonus(PlayResult result);
    static int DefaultCoinBonus(Difficulty difficulty);
    void LeaveForModeSelect();

private:
    engine::Routine LeaveRoutine();

    GameController& play;
};

template<class Play> class ChallengePlay : public Play, public ChallengeRun {
public:
    using NoteRef = GameController::NoteRef;
    using JudgementKind = GameController::JudgementKind;

    ChallengePlay() : ChallengeRun(static_cast<GameController&>(*this)) {}

    void OnFirstFrame() override
    {
        Play::OnFirstFrame();
        GameActivityCenter::Instance().Register(this);
    }

    // How it goes
    void updateScore(int newScore) override
    {
        Play::updateScore(newScore);
        PushChallengeProgress();
    }
    void MissNote(int lane, int damage, const std::string& tag) override
    {
        Play::MissNote(lane, damage, tag);
        PushChallengeProgress();
    }
    void MissPressButton(int lane, bool isDownToUp) override
    {
        Play::MissPressButton(lane, isDownToUp);
        PushChallengeProgress();
    }
    JudgementKind PlayBoxTouchedEffectText(NoteRef note) override
    {
        const JudgementKind judgement = Play::PlayBoxTouchedEffectText(note);
        PushChallengeProgress();
        return judgement;
    }

    // How it ends
    void gameOver() override
    {
        if (BeginGameOver())
            Play::gameOver();
    }
    void GoToResultScreen(PlayResult result) override { GoToChallengeResult(result); }
    void RecordGameResult(PlayResult result) override { Record(result); }
    int GetSongCoinBonus(PlayResult result) override { return CoinBonus(result); }
    int GetDefaultCoinBonus(Difficulty difficulty) override { return DefaultCoinBonus(difficulty); }

    /// Back to where the challenge was begun: an event, or the choice of modes.
    void GoToModeSelect() { LeaveForModeSelect(); }
};

} // namespace rvx
