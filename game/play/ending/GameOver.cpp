// A lost song: shows the animations that the stage has for it, then the game over screen, and records the result.
#include "game/data/DebugLog.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/Scores.h"
#include "game/play/GameController.h"
#include "game/play/ending/Leaving.h"
#include "game/play/ending/LostPlay.h"
#include "game/play/ending/PreGameOverController.h"
#include "game/play/ending/SongEnd.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

void GameController::StartLoseSequence()
{
    healthBar->UpdateBar(false);
    songEnd.HideWords();
    // Reads and clears the flag in one step, so the tutorial dialog doesn't come again at the next
    // loss.
    if (std::exchange(PlayerDataPrefs::isFirstRunTutorial, false)) {
        songEnd.AddStageDialog("maps/TutorialLoseDialogCanvas", mapData->listLoseAnimation);
        songEnd.endsWithTutorialDialog = true;
    } else {
        songEnd.OfferToMeasureDelay(mapData->listLoseAnimation);
    }
    // Checked only now, because both branches above are handed the list and can add to it. With
    // nothing to play, the sequence ends at once.
    if (mapData->listLoseAnimation.empty())
        return lostPlay.FinishLoseSequence();
    if (Ref<PreGameOverController> failure = PreGameOverController::Instance())
        failure->BrightenStage(); // so that the animations can be seen
    // Stays false while the animations play; FinishLoseSequence sets it back.
    canStartGame = false;
    playingAnimations = mapData->listLoseAnimation;
    animationRoutine = Start(this, PlayLoseAnimations());
}

// The function passed here continues with FinishLoseSequence, the same step that a stage without
// animations reaches directly.
Routine GameController::PlayLoseAnimations()
{
    co_await songEnd.PlayClosingAnimations(mapData->listLoseAnimation, [this] { lostPlay.FinishLoseSequence(); });
}

void LostPlay::FinishLoseSequence()
{
    AudioManager2::Instance().StopBGM();
    play.canStartGame = true;
    // The loss may have been decided during the animations, for example because the player has
    // left the play. Then no screen may follow.
    if (!IsLossUndecided())
        return;
    // After the tutorial dialog there is no game over screen. The play returns to the home scene,
    // unless it is already being left.
    if (!play.songEnd.endsWithTutorialDialog)
        play.ShowGameOver();
    else if (play.leaving.BeginLeaving())
        play.LoadScene(std::string(SceneController::SCENE_HOME));
}

void GameController::ShowGameOver()
{
    DebugLog::Log("GameOver");
    FocusCharacter({});
    gameUI->ShowGameOverScreen(mapData->animCustomGameOver);
    SongEnd::ShowBanner();
}

void GameController::gameOver()
{
    // Guards against recording the same loss twice: the score is only added if this call decides
    // it.
    if (!lostPlay.DecideLoss())
        return;
    DataTransaction::Instance().songScore = score;
    Scores::ins->AddScore(score, isCustomSongPlay);
    GoToResultScreen(PlayResult::LOSE);
}

} // namespace rvx
