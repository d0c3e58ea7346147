// The ways out of a play: to the next song, the same one again, or home. The first one that is taken counts.
#include "game/play/ending/Leaving.h"

#include "engine/base/Settings.h"
#include "engine/scene/Scenes.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/WayOut.h"
#include "game/play/GameController.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/ending/LostPlay.h"
#include "game/play/ending/SongEnd.h"
#include "game/play/field/Movement.h"
#include "game/play/field/Spawning.h"
#include "game/play/flow/PlayState.h"
#include "game/play/hud/GameUI.h"
#include "game/play/music/MusicController.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/GameActivityCenter.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"

namespace rvx {

using namespace engine;

bool Leaving::BeginLeaving()
{
    play.state.End();
    if (std::exchange(isLeaving, true))
        return false;
    BoostEffectState::ResetBoosts(); // they were for this play
    return true;
}

/// By a way that shows no result. Who takes it from LOSE has lost all the same.
static bool LeaveWithoutResult(GameController& play)
{
    const bool isLost = play.lostPlay.AnswerDeath();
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
        SongRun::ins->KeepRun(song); // whoever has skipped it isn't sent back to it
    AudioManager2::Instance().PlaySFX("confirmMenu");
    leaving.EnterSong(song);
}

/// With everything that the way to a song brings along. None: there is nothing more to play.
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
    if (!play.isChangingScene) // the player didn't want to wait for the song, and this play is over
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
        play.StartLoadNextLevel(); // unless it is under way
    LeaveWithoutResult(play);
    if (song)
        Start(&play, ReloadPlaySceneRoutine());
    else
        LeaveForHome();
}

/// Ahead of time. It would take the place of a scene that is on its way already.
void GameController::StartLoadNextLevel()
{
    if (leaving.isLeaving)
        return;
    if (!leaving.nextSceneLoad || leaving.nextSceneLoad->IsCancelled())
        leaving.nextSceneLoad = LoadSceneAsync(SongRun::ins->GetSceneGameName(), false);
}

void GameController::AllowActiveScene()
{
    if (isChangingScene) // the usual way to another screen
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

// Home, which is the choice of modes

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
    const std::string target = SceneBehindPlay(ModeChoice::ins->gameMode);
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

// The same play from its start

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
