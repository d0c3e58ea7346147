// The health has run out: the play stands still, shows why, and may go on after a revival.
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

constexpr float BeforeCountdown = 0.5f; ///< seconds in which the revival is seen

void GameController::PreGameOver()
{
    if ((ModeChoice::ins && IsLessonOfStory(songID)) || !state.Lose())
        return;
    DebugLog::Log("PreGameOver");
    lostPlay.isDeathAnswered = false;
    SetShown(skillContainer, false); // health that they bring now would save nobody
    AnalyticsHub::Instance().CustomGameEvents->ProgressionFail(SongEnd::ProgressionId(), score);
    Haptics::Failure();
    if (PreGameOverController::Instance())
        Start(this, DelayedAction::Run(Time::Delta(), [this] { lostPlay.StartPreGameOverAnimation(); }));
    else
        StartLoseSequence();
}

void LostPlay::StartPreGameOverAnimation()
{
    play.songEnd.HideWords(); // they would be typed on in the dark
    if (Ref<PreGameOverController> failure = PreGameOverController::Instance())
        failure->PreGameOver([this] { OnPreGameOverFinished(); });
    else
        play.StartLoseSequence();
}

void LostPlay::OnPreGameOverFinished()
{
    if (IsDeathOpen())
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

/// One answer for each death: whatever comes first, another life or the end.
bool LostPlay::AnswerDeath() { return IsDeathOpen() && !std::exchange(isDeathAnswered, true); }

void GameController::Revival(bool half)
{
    if (!lostPlay.AnswerDeath())
        return;
    AudioManager2::Instance().StopBGM(); // of the question
    ++SongRun::ins->numRevival;
    SetShown(skillContainer, true);
    healthBar->SetPlayerHealth(GetRevivalHealth(half));
    if (PlayerHealth2::ins)
        PlayerHealth2::ins->RecoverFull();
    if (Ref<PreGameOverController> failure = PreGameOverController::Instance())
        failure->LightAgain();
    if (const CharacterRef singer = mapData->CurrentMyPlayer())
        singer->Idle(musicController->bpm); // the next beat, which would lift the head, is some seconds away
    seeking.RewindMusic();
    Start(this, DelayedAction::Run(BeforeCountdown, [this] { lostPlay.ResumeAfterRevival(); }));
}

float GameController::GetRevivalHealth(bool half) { return healthBar->MAX_HEALTH * (half ? 0.5f : 1); }

void LostPlay::ResumeAfterRevival()
{
    play.seeking.RewindNotesAfterRollback();
    if (play.gameUI)
        play.gameUI->ShowNotesAgain(); // for the countdown
    play.startGame(0);
    if (play.gameUI)
        play.gameUI->UpdateScoreInfo(); // the rating counts again
}

/// The player came back from a banner, to a play that was paused for it.
void GameController::ResumeGameAndGetReward()
{
    if (!IsPaused())
        return;
    if (!isGameStarted) { // it still loads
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
