// A lost play: what the stage shows of it, and the way to its result.
#include "game/data/DebugLog.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/LevelController.h"
#include "game/play/GameController.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/progress/BoostEffectState.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

void GameController::StartLoseSequence()
{
    healthBar->UpdateBar(false);
    if (std::exchange(PlayerDataPrefs::isFirstRunTutorial, false)) {
        AddStageDialog("maps/TutorialLoseDialogCanvas", mapData->listLoseAnimation);
        endsWithTutorialDialog = true;
    }
    if (mapData->listLoseAnimation.empty())
        return FinishLoseSequence();
    canStartGame = false;
    playingAnimations = mapData->listLoseAnimation;
    animationRoutine = Start(this, PlayLoseAnimations());
}

Routine GameController::PlayLoseAnimations()
{
    co_await PlayClosingAnimations(mapData->listLoseAnimation, [this] { FinishLoseSequence(); });
}

void GameController::FinishLoseSequence()
{
    AudioManager2::Instance().StopBGM();
    canStartGame = true;
    if (!IsDeathOpen())
        return;
    if (!endsWithTutorialDialog)
        ShowGameOver();
    else if (BeginLeaving())
        LoadScene(std::string(SCENE_HOME));
}

void GameController::ShowGameOver()
{
    DebugLog::Log("GameOver");
    gameState = GameState::GAME_OVER;
    FocusCharacter({});
    gameUI->ShowGameOverScreen(mapData->animCustomGameOver);
    ShowBanner();
}

void GameController::gameOver()
{
    if (!AnswerDeath())
        return;
    DataTransaction::Instance().songScore = score;
    LevelController::ins->AddScore(score, isCustomSongPlay);
    BoostEffectState::ResetBoosts();
    GoToResultScreen(PlayResult::LOSE);
}

} // namespace rvx
