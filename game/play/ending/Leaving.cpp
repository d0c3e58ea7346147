// Leaves the play: for the next song, for the same song again, or for the menus. Only the first request counts.
#include "game/play/ending/Leaving.h"

#include "engine/base/Settings.h"
#include "engine/scene/Scenes.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/ReturnScene.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"
#include "game/play/GameController.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/ending/LostPlay.h"
#include "game/play/ending/SongEnd.h"
#include "game/play/field/Movement.h"
#include "game/play/field/Spawning.h"
#include "game/play/flow/PlayState.h"
#include "game/play/hud/GameUI.h"
#include "game/play/music/MusicController.h"
#include "game/progress/GameActivityCenter.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"

namespace rvx {

using namespace engine;

bool Leaving::BeginLeaving()
{
    play.state.End();
    return !std::exchange(isLeaving, true);
}

/// Leaves the play without a result screen. If the health has run out, the play still counts as lost.
static bool LeaveWithoutResult(GameController& play)
{
    const bool isLost = play.lostPlay.DecideLoss();
    if (!play.leaving.BeginLeaving())
        return false;
    if (isLost) {
        play.RecordChallengeFailure();
        GameActivityCenter::Instance().HandOut();
        StoredSettings().Save();
    }
    return true;
}

// Another song

void GameController::NextLevel()
{
    if (!leaving.BeginLeaving())
        return;
    songEnd.LogSongCompleteEvent();
    const SongRef song = SongRun::ins->NextSong();
    if (IsLessonOfStory(songID))
        SongRun::ins->KeepRun(song); // a player who has skipped the lesson doesn't return to it
    AudioManager2::Instance().PlaySFX("confirmMenu");
    leaving.EnterSong(song);
}

/// Starts another song as the lists of songs do: downloads it if necessary, then loads the play scene. If `song` is
/// null, there is nothing more to play, and the play returns to the menus.
void Leaving::EnterSong(SongRef song)
{
    if (!song)
        return LeaveForHome();
    ModeChoice& modeChoice = *ModeChoice::ins;
    if (modeChoice.gameMode == GameMode::FreePlayNoteUp && !song->IsNoteUpUnlocked(GameMode::FreePlay))
        modeChoice.gameMode = GameMode::FreePlay;
    if (SongRun::ins->CanUnlockSong())
        PlayerDataPrefs::SetSongUnlocked(modeChoice.gameMode, song->id, 1);
    Start(&play, EnterSongRoutine(song));
}

Routine Leaving::EnterSongRoutine(SongRef song)
{
    ModeChoice& modeChoice = *ModeChoice::ins;
    const bool isStory = modeChoice.IsStoryMode();
    co_await play.EnterGameCor(song, modeChoice.gameMode, SongRun::ins->DifficultyOf(*song),
                               isStory && SongRun::ins->IsTryWeek(), isStory, true, {}, true);
    // the next song isn't loading, for example because the player has cancelled it, and this play is already over
    if (!play.isChangingScene)
        LeaveForHome();
}

void GameController::PreviousLevel()
{
    if (leaving.isLeaving)
        return;
    StartLoadNextLevel();
    leaving.RestartWith(SongRun::ins->PreviousSong());
}

void GameController::ReplayLevel()
{
    if (!leaving.isLeaving)
        leaving.RestartWith(SongRun::ins->ReplaySong());
}

void Leaving::RestartWith(const SongRef& song)
{
    if (song)
        play.StartLoadNextLevel(); // does nothing if it is already loading
    LeaveWithoutResult(play);
    if (song)
        Start(&play, ReloadPlaySceneRoutine());
    else
        LeaveForHome();
}

/// Starts to load the play scene in advance. Does nothing if the play is already being left, because this would replace
/// the scene that is loading.
void GameController::StartLoadNextLevel()
{
    if (leaving.isLeaving)
        return;
    if (!leaving.nextSceneLoad || leaving.nextSceneLoad->IsCancelled())
        leaving.nextSceneLoad = LoadSceneAsync(SongRun::ins->GetSceneGameName(), false);
}

void GameController::AllowActiveScene()
{
    if (isChangingScene) // a change to another screen by LoadScene
        SceneController::AllowActiveScene();
    else if (leaving.nextSceneLoad)
        leaving.nextSceneLoad->allowActivation = true;
}

Routine Leaving::ReloadPlaySceneRoutine()
{
    SceneLoading::Instance()->StartLoading();
    co_await SecondsReal(GameConfig::ANIM_TIME);
    AudioManager2::Instance().StopBGM();
    play.ShowAdBefore(true, [this] { play.AllowActiveScene(); });
}

// For testers

void GameController::DebugNextGame(int index)
{
    if (!leaving.BeginLeaving())
        return;
    AudioManager2::Instance().PlaySFX("confirmMenu");
    leaving.EnterSong(SongCatalog::ins->GetSongByIndex(index));
}

void Leaving::DebugPlayIn(GameMode mode)
{
    if (isLeaving)
        return;
    SongRun::ins->StartGame(mode, play.songID, false);
    play.StartLoadNextLevel();
    play.ReplayLevel();
}

void GameController::DebugFreePlayGame() { leaving.DebugPlayIn(GameMode::FreePlay); }
void GameController::DebugLandscapeGame() { leaving.DebugPlayIn(GameMode::FreePlayLandscape); }
void GameController::DebugNoteUpGame() { leaving.DebugPlayIn(GameMode::FreePlayNoteUp); }
void GameController::DebugShootingGame() { leaving.DebugPlayIn(GameMode::FreePlayShottingGame); }
void GameController::DebugTwoJivlerGame() { leaving.DebugPlayIn(GameMode::TwoJivler); }

// Back to the menus

void GameController::GoToHome()
{
    if (LeaveWithoutResult(*this))
        leaving.LeaveForHome();
}

void Leaving::LeaveForHome()
{
    AudioManager2::Instance().StopBGM();
    SceneLoadingIcon::Instance()->StartLoading();
    SongEnd::ShowBanner();
    Start(&play, play.GoToHomeRoutine());
}

Routine GameController::GoToHomeRoutine()
{
    co_await SecondsReal(SceneLoadingIcon::Instance()->AnimTime());
    const std::string target = SceneAfterPlay(ModeChoice::ins->gameMode);
    ShowAdBefore(true, [target] { engine::LoadScene(target); });
}

// Buttons of the result panel

void GameController::OnBtnNextClick()
{
    if (SongRun::ins->IsClearWeek())
        gameUI->ShowWeekClearScreen();
    else
        NextLevel();
}

void GameController::OnBtnClearWeekClick()
{
    if (leaving.isLeaving)
        return;
    Scores::ins->ClearWeek();
    NextLevel();
}

// Restart of the same play

void GameController::replay()
{
    ResetPlay();
    musicController->SetCanStartGame(true);
}

void GameController::ResetPlay()
{
    movement.resetSpeed();
    cameraWork.ForgetZoom();
    ResetNoteState(true);
    score = combo = playerNotesPassedCount = 0;
    missCount = perfectCount = goodCount = coolCount = badCount = 0;
    safePositionY = 1000;
    isFocusLocked = songEnd.isRecorded = false;
    PlayerDataPrefs::IncreaseNumberTimePlaySong();
    DataTransaction::Instance().songScore = 0;
}

void GameController::ResetNoteState(bool destroy)
{
    ForEachPool([destroy](GameObjectPool& pool, bool) { destroy ? pool.DestroyAll() : pool.ReleaseAll(); });
    currentTimeMusic = timeSinceNotesStart = 0;
    boxsContainer->transform.SetPosition({});
    spawning.ForgetLastNotes();
}

} // namespace rvx
