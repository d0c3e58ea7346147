// Stops the play when the health has run out, shows the reason, and continues the play after a revival.
#include "engine/input/Haptics.h"
#include "engine/object/Time.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/DelayedAction.h"
#include "game/core/SetShown.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"
#include "game/play/GameController.h"
#include "game/play/ending/LostPlay.h"
#include "game/play/ending/PreGameOverController.h"
#include "game/play/ending/SongEnd.h"
#include "game/play/flow/PlayState.h"
#include "game/play/flow/Seeking.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/judging/PlayerHealth2.h"
#include "game/play/music/MusicController.h"
#include "game/play/start/Countdown.h"
#include "game/progress/LuckyItems.h"
#include "game/progress/skills/SkillContainerController.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

constexpr float BeforeCountdown = 0.5f; ///< seconds from the revival to the countdown

void GameController::PreGameOver()
{
    if ((ModeChoice::ins && IsLessonOfStory(songID)) || !state.Lose())
        return;
    DebugLog::Log("PreGameOver");
    lostPlay.isLossDecided = false;
    SetShown(skillContainer, false); // health that skills give now would have no effect
    AnalyticsHub::Instance().CustomGameEvents->ProgressionFail(SongEnd::ProgressionId(), score);
    Haptics::Failure();
    if (PreGameOverController::Instance())
        Start(this, DelayedAction::Run(Time::Delta(), [this] { lostPlay.StartPreGameOverAnimation(); }));
    else
        StartLoseSequence();
}

void LostPlay::StartPreGameOverAnimation()
{
    play.songEnd.HideWords(); // the lyrics would go on in the dark
    if (Ref<PreGameOverController> failure = PreGameOverController::Instance())
        failure->PreGameOver([this] { OnPreGameOverFinished(); });
    else
        play.StartLoseSequence();
}

void LostPlay::OnPreGameOverFinished()
{
    if (IsLossUndecided())
        play.StartLoseSequence();
}

bool LostPlay::HasRevivalLeft()
{
    return ModeChoice::ins->IsPracticeMode() || SongRun::ins->numRevival < GameConfig::NUMBER_REVIVAL_TIME;
}

void GameController::CheckAndShowRevivalPopup()
{
    if (LostPlay::HasRevivalLeft())
        gameUI->ShowReplayScreen();
    else
        gameOver();
}

/// Returns true for the first choice after the health has run out, whether it is a revival or the end. Returns false
/// for all later ones.
bool LostPlay::DecideLoss() { return IsLossUndecided() && !std::exchange(isLossDecided, true); }

void GameController::Revival(bool half)
{
    if (!lostPlay.DecideLoss())
        return;
    AudioManager2::Instance().StopBGM(); // the music of the game over screen
    ++SongRun::ins->numRevival;
    SetShown(skillContainer, true);
    healthBar->SetPlayerHealth(GetRevivalHealth(half));
    if (PlayerHealth2::ins)
        PlayerHealth2::ins->RecoverFull();
    if (Ref<PreGameOverController> failure = PreGameOverController::Instance())
        failure->BrightenStage();
    if (const CharacterRef singer = mapData->CurrentMyPlayer())
        // otherwise the singer would keep the losing pose until the next beat, some seconds later
        singer->Idle(musicController->bpm);
    seeking.RewindMusic();
    Start(this, DelayedAction::Run(BeforeCountdown, [this] { lostPlay.ResumeAfterRevival(); }));
}

float GameController::GetRevivalHealth(bool half) { return healthBar->MAX_HEALTH * (half ? 0.5f : 1); }

void LostPlay::ResumeAfterRevival()
{
    play.seeking.RewindNotesAfterRollback();
    if (play.gameUI)
        play.gameUI->ShowNotesAgain(); // the player should see them during the countdown
    play.startGame(0);
}

/// Continues a play that was paused because the player has opened a banner. As a reward, the player gets a lucky star.
void GameController::ResumeGameAndGetReward()
{
    if (!IsPaused())
        return;
    if (!isGameStarted) { // the play is still loading
        countdown.bringsStar = true;
        return ResumeGame();
    }
    if (ILuckyItems::current)
        ILuckyItems::current->GenerateLuckyItem(LuckyItemType::DuzorAvozItemBoost);
    if (IsHintWaiting())
        return ResumeGame();
    state.EndPause();
    seeking.RewindMusic();
    lostPlay.ResumeAfterRevival();
}

void GameController::DebugGameOver()
{
    if (PlayerDataPrefs::isDebugMode)
        healthBar->Decrease(999);
}

} // namespace rvx
