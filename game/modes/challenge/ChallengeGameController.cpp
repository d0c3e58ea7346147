#include "game/modes/challenge/ChallengeGameController.h"

#include "engine/object/Describe.h"
#include "game/data/ByDifficulty.h"
#include "game/data/GameConfig.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/LevelController.h"
#include "game/modes/challenge/ChallengeEventHandler.h"
#include "game/play/ending/Leaving.h"
#include "game/play/ending/LostPlay.h"

namespace rvx {

using namespace engine;

DESCRIBE(ChallengeGameController) { BASES(GameController, IGameActivityHandler) }
DESCRIBE(ChallengeGameLiveUpdate)
{
    BASES(IGameActivityHandler)
    FIELDS(txtChallengeGameInformation)
}

static const bool handles =
    HandledActivities::Set<ChallengeGameController, ChallengeEventCommand, FinishedSongActivity>() &&
    HandledActivities::Set<ChallengeGameLiveUpdate, ChallengeGameActivity>();

void ChallengeGameController::OnFirstFrame()
{
    GameController::OnFirstFrame();
    GameActivityCenter::Instance().Register(this);
}

// How it goes

void ChallengeGameController::PushChallengeProgress()
{
    FillGameResult();
    GameActivityCenter::Instance().PushActivity(std::make_shared<ChallengeGameActivity>(CurrentGameActivity()));
}

void ChallengeGameController::updateScore(int newScore)
{
    GameController::updateScore(newScore);
    PushChallengeProgress();
}

void ChallengeGameController::MissNote(int lane, int damage, const std::string& tag)
{
    GameController::MissNote(lane, damage, tag);
    PushChallengeProgress();
}

void ChallengeGameController::MissPressButton(int lane, bool isDownToUp)
{
    GameController::MissPressButton(lane, isDownToUp);
    PushChallengeProgress();
}

GameController::JudgementKind ChallengeGameController::PlayBoxTouchedEffectText(NoteRef note)
{
    const JudgementKind judgement = GameController::PlayBoxTouchedEffectText(note);
    PushChallengeProgress();
    return judgement;
}

// How it ends

void ChallengeGameController::Handle(IGameActivity& activity)
{
    DataTransaction& handed = DataTransaction::Instance();
    if (auto* broken = dynamic_cast<ChallengeEventCommand*>(&activity)) {
        if (!IsOfPresentPlay(broken->record))
            return;
        PauseGame();
        handed.onBrokeChallengeContext =
            std::make_shared<FinishedGameContextFilterInput>(broken->record, broken->challenge);
        GoToResultScreen(PlayResult::CHALLENGE_BROKEN);
    } else if (auto* finished = dynamic_cast<FinishedSongActivity*>(&activity)) {
        if (!IsOfPresentPlay(finished->record))
            return;
        handed.onFinishedSongActivity = std::make_shared<FinishedSongActivity>(*finished);
        GoToResultScreen(finished->record->Passed ? PlayResult::WIN : PlayResult::LOSE);
    }
}

/// The result follows when everybody has heard that the song is over.
void ChallengeGameController::GoToWinResult() { RecordFinishedGame(); }

void ChallengeGameController::gameOver()
{
    if (!lostPlay.IsDeathOpen())
        return;
    RecordChallengeFailure();
    DataTransaction::Instance().onFinishedSongActivity = std::make_shared<FinishedSongActivity>(CurrentGameActivity());
    GameController::gameOver();
}

void ChallengeGameController::GoToResultScreen(PlayResult result)
{
    if (!leaving.BeginLeaving())
        return;
    RecordGameResult(result);
    LoadScene(std::string(SCENE_CHALLENGE_GAME_RESULT));
}

void ChallengeGameController::RecordGameResult(PlayResult result)
{
    DataTransaction::Instance().gameResult = result;
    GrantSongCoins(result);
}

/// Only for a challenge that was met. Singers don't multiply these.
int ChallengeGameController::GetSongCoinBonus(PlayResult result)
{
    DataTransaction& handed = DataTransaction::Instance();
    handed.xCoinTimes = 1;
    if (result != PlayResult::WIN || !BaseChallenge::PlayingChallengeAchievement->Check(*handed.onFinishedSongActivity))
        return 0;
    const Difficulty difficulty = LevelController::ins->gameDifficultMode;
    const SongRef song = LevelController::ins->GetCurrentSong();
    const int ofSong = song ? song->GetCoinBonus(difficulty) : -1;
    return ofSong == -1 ? GetDefaultCoinBonus(difficulty) : ofSong;
}

int ChallengeGameController::GetDefaultCoinBonus(Difficulty difficulty)
{
    return ByDifficulty(
        difficulty, GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE_EASY, GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE,
        GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HARD, GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HELL);
}

// What the player sees of it

void ChallengeGameLiveUpdate::Show(const FinishedGameActivity& record)
{
    if (const ChallengeAchievementRef& task = BaseChallenge::PlayingChallengeAchievement)
        txtChallengeGameInformation->SetText(task->GetResultLine(record));
}

void ChallengeGameLiveUpdate::OnStarted()
{
    GameActivityCenter::Instance().Register(this);
    Show(FinishedGameActivity());
}

void ChallengeGameLiveUpdate::Handle(IGameActivity& activity)
{
    auto& live = dynamic_cast<ChallengeGameActivity&>(activity);
    if (IsOfPresentPlay(live.record))
        Show(*live.record);
}

} // namespace rvx
