/*
 * Runs the exits of the result scene and makes sure that one choice wins. Buttons pass CanLeave or
 * BeginLeaving, which share isLeaving. The next song goes through NextLevel and EnterSong. A
 * replay loads the play scene in the background, shows an advertisement and perhaps a boost offer,
 * and then activates the scene in AllowActiveScene. If loading fails, isLeaving is reset and the
 * buttons work again.
 */
#include "game/menus/results/GameResultSceneController.h"

#include "engine/base/Random.h"
#include "engine/object/Describe.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/play/ending/GameOverController.h"
#include "game/progress/BoostEffectState.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"
#include "game/ui/loading/ScreenReady.h"

namespace rvx {

using namespace engine;

DESCRIBE(GameResultSceneController)
{
    BASES(SceneController)
    FIELDS(gGameResult, gGameOver, gWeekClear, gWeekClearXmas)
    FIELDS(itemBoostUseAutoPopup, itemGhostTappingBoostUseAutoPopup, itemDuzorAvozBoostUseAutoPopup)
    RUNTIME(isReplayPress, loadingSceneName, isLeaving)
    CALLABLE(NextLevel, ReplayLevel, NextLevelCorFinish, AllowActiveScene, ShowGameOverScreen)
    CALLABLE(OnBtnHomeClick, OnBtnNextClick, OnBtnClearWeekClick, OnBtnReplayClick)
}

void GameResultSceneController::OnCreated()
{
    SceneController::OnCreated();
    ins = this;
}

void GameResultSceneController::OnStarted()
{
    SceneController::OnStarted();
    if (DataTransaction::Instance().IsWin())
        SongRun::ins->FinishWeek();
    ScreenReady();
    PresentResult();
}

/// Only shows the result. The play has already stored and reported everything.
void GameResultSceneController::PresentResult() { ShowResultScreen(); }

// Screens

void GameResultSceneController::ShowResultScreen() { gGameResult->SetActive(true); }

void GameResultSceneController::ShowWeekClearScreen()
{
    auto hasLockedCharacter = [] {
        auto singers = SelectedCharacterResource::Instance().boyfriends;
        return singers && singers->HasLockedAdCharacter("");
    };
    // The Christmas panel is optional, so it is tested before use, and the normal panel is the
    // fallback. OnBtnNextClick comes here only if that one exists.
    const bool isXmas =
        GameConfig::EVENT_XMAS >= 1 && gWeekClearXmas && Weeks::ins->currentWeek >= 1 && hasLockedCharacter();
    (isXmas ? gWeekClearXmas : gWeekClear)->SetActive(true);
    gGameResult->SetActive(false);
}

void GameResultSceneController::ShowGameOverScreen(Ref<Animator> animator)
{
    // The animator is handed over before gGameOver is activated, so that it is in place when the
    // controller wakes up. With null, the controller keeps the one it has.
    if (animator) {
        gGameOver->Get<GameOverController>()->animator = animator;
        animator->GetObject().SetActive(true);
    }
    gGameOver->SetActive(true);
}

void GameResultSceneController::ShowBoostItemAutoUse(BoostItemType type)
{
    if (type == BoostItemType::DuzorAvoz)
        itemDuzorAvozBoostUseAutoPopup->SetActive(true);
    else if (type == BoostItemType::GhostTap)
        itemGhostTappingBoostUseAutoPopup->SetActive(true);
    else if (type == BoostItemType::Health)
        itemBoostUseAutoPopup->SetActive(true);
}

// The next song

void GameResultSceneController::OnBtnNextClick()
{
    if (!CanLeave())
        return;
    // Remembered for LeaveWeek, which clears the points of the week later, when the player really
    // leaves.
    isWeekCleared = SongRun::ins->IsClearWeek();
    if (isWeekCleared && OpenEndOfStory())
        return;
    // Doesn't call BeginLeaving. The player is still in this scene, and the buttons of the week
    // panel must get past CanLeave.
    if (isWeekCleared && gWeekClear)
        return ShowWeekClearScreen();
    LeaveWeek();
    NextLevel();
}

/// Opens the scene for the end of the story. Returns false if the story continues.
bool GameResultSceneController::OpenEndOfStory()
{
    std::string scene = EndOfStory();
    if (scene.empty())
        return false;
    // The result can be ignored, because both callers have checked CanLeave.
    BeginLeaving();
    LoadScene(std::move(scene));
    return true;
}

void GameResultSceneController::OnBtnClearWeekClick()
{
    if (!CanLeave())
        return;
    LeaveWeek();
    NextLevel();
}

/// Resets the points of the week, so that the next one starts at 0. Called by each button that leaves the panel of the
/// finished week.
void GameResultSceneController::LeaveWeek()
{
    // The exchange lets the points be cleared once for a finished week. In other cases this does
    // nothing, so callers needn't check.
    if (std::exchange(isWeekCleared, false))
        Scores::ins->ClearWeek();
}

void GameResultSceneController::NextLevel()
{
    if (!BeginLeaving())
        return;
    AudioManager2::Instance().PlaySFX("confirmMenu");
    // Tested before NextSong, so that winning or leaving practice leads back to the lost play and
    // not on to another song.
    if (ComingPlay::ins->practisedFor) {
        Start(this, ReturnFromPractice());
        return;
    }
    const SongRef next = SongRun::ins->NextSong();
    // GoHome and not OnBtnHomeClick: isLeaving is already true here, so LeaveFor would refuse.
    if (!next)
        return GoHome();
    // A next song that is still locked in FreePlayNoteUp is entered in FreePlay instead. Other
    // modes are kept.
    const bool isNoteUpLocked =
        ModeChoice::ins->gameMode == GameMode::FreePlayNoteUp && !next->IsNoteUpUnlocked(GameMode::FreePlay);
    if (SongRun::ins->CanUnlockSong())
        PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, next->id, 1);
    Start(this, EnterSong(next, isNoteUpLocked ? GameMode::FreePlay : ModeChoice::ins->gameMode));
}

/// Returns from practice to the play that was lost, with the choices that were made for it. The song still has to be
/// won there.
Routine GameResultSceneController::ReturnFromPractice()
{
    // Works on a copy. The practice mark is taken out of the copy alone, so ComingPlay keeps it
    // until `choose` writes the copy back. The dereference needs practisedFor to be set, which
    // NextLevel has checked.
    PlayChoices chosen = *ComingPlay::ins;
    const GameMode mode = *std::exchange(chosen.practisedFor, {});
    OwnedCall choose{this, [chosen] { static_cast<PlayChoices&>(*ComingPlay::ins) = chosen; }};
    co_await EnterGameCor(SongCatalog::ins->GetCurrentSong(), mode, ModeChoice::ins->gameDifficultMode, false, false,
                          true, choose, true);
    isLeaving = false; // reached only if the song couldn't be loaded
}

/// Keeps the result on the screen until the next song is downloaded, because the player may cancel the download.
Routine GameResultSceneController::EnterSong(SongRef song, GameMode mode)
{
    const bool isStory = ModeChoice::ins->IsStoryMode();
    const Difficulty difficulty = SongRun::ins->DifficultyOf(*song);
    co_await EnterGameCor(song, mode, difficulty, isStory && SongRun::ins->IsTryWeek(), isStory, true, {}, true);
    isLeaving = false; // reached only if the song couldn't be loaded
}

// The same song again

void GameResultSceneController::OnBtnReplayClick()
{
    if (BeginLeaving())
        Start(this, ReplayCor());
}

Routine GameResultSceneController::ReplayCor()
{
    AudioManager2::Instance().StopBGM();
    SceneLoadingIcon::Instance()->StartLoading();
    // Loading starts before the wait, so that the time of the icon's animation is used for it. The
    // scene stays inactive until AllowActiveScene.
    StartLoadNextLevel();
    co_await Seconds(SceneLoadingIcon::Instance()->AnimTime());
    ReplayLevel();
}

void GameResultSceneController::StartLoadNextLevel()
{
    // A load that is under way is kept. CancelLeaving drops a failed one, so that a later replay
    // can request the scene again.
    if (sceneLoadOperation)
        return;
    loadingSceneName = SongRun::ins->GetSceneGameName();
    sceneLoadOperation = LoadSceneAsync(loadingSceneName, false);
}

void GameResultSceneController::ReplayLevel()
{
    if (SongRun::ins->ReplaySong())
        Start(this, NextLevelCor());
    else
        GoHome();
}

Routine GameResultSceneController::NextLevelCor()
{
    SceneLoading::Instance()->StartLoading();
    co_await Seconds(GameConfig::ANIM_TIME);
    AudioManager2::Instance().StopBGM();
    ShowAdBefore(true, [this] { NextLevelCorFinish(); });
}

void GameResultSceneController::NextLevelCorFinish()
{
    const bool isWin = DataTransaction::Instance().IsWin();
    auto word = [](bool value) { return value ? "True" : "False"; };
    DebugLog::Log("NextLevelCorFinish :: isWin = {} -- isReplayPress = {}", word(isWin), word(isReplayPress));
    // Offers are for a lost song with isReplayPress set. Otherwise the play scene is activated at
    // once.
    if (isWin || !isReplayPress)
        return AllowActiveScene();

    std::vector<BoostItemType> offers;
    // Collects the boosts that help in this mode and aren't chosen yet; one of them is picked at
    // random below. If Health is chosen and the other two help, the pick is between GhostTap and
    // DuzorAvoz.
    for (BoostItemType type : {BoostItemType::Health, BoostItemType::GhostTap, BoostItemType::DuzorAvoz})
        if (BoostEffectState::HelpsInMode(type) && !BoostEffectState::IsChosen(type))
            offers.push_back(type);
    if (offers.empty())
        return AllowActiveScene();
    // Removes the loading screen, which would cover the offer. The offer calls AllowActiveScene
    // when it is answered.
    ScreenReady();
    ShowBoostItemAutoUse(offers[SharedRandom().Index(offers.size())]);
}

void GameResultSceneController::AllowActiveScene()
{
    if (!sceneLoadOperation) // the next scene was requested with LoadScene
        return SceneController::AllowActiveScene();
    // WaitForScene is there for the failure: if the scene doesn't exist, it gives the player the
    // choice back.
    Start(this, WaitForScene(sceneLoadOperation));
    sceneLoadOperation->allowActivation = true;
}

} // namespace rvx
