/// Adds challenges to any game mode: reports the progress after each hit and miss, and ends the play as soon as the
/// challenge is broken. For each mode, this takes a class and a line that registers it:
///
///     class DTUChallengeGameController : public ChallengePlay<DTUGameController> { ... Describe ... };
///     static const bool handles = HandledActivities::Set<DTUChallengeGameController, ChallengeEventCommand,
///                                                        FinishedSongActivity>();
#pragma once

#include "game/play/GameController.h"
#include "game/progress/GameActivityCenter.h"

namespace rvx {

/// The part of a challenge that is the same in all game modes.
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

    // Progress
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

    // End of the play
    void gameOver() override
    {
        if (BeginGameOver())
            Play::gameOver();
    }
    void GoToResultScreen(PlayResult result) override { GoToChallengeResult(result); }
    void RecordGameResult(PlayResult result) override { Record(result); }
    int GetSongCoinBonus(PlayResult result) override { return CoinBonus(result); }
    int GetDefaultCoinBonus(Difficulty difficulty) override { return DefaultCoinBonus(difficulty); }

    /// Goes back to the screen where the challenge was started: that of an event, or the mode selection.
    void GoToModeSelect() { LeaveForModeSelect(); }
};

} // namespace rvx
