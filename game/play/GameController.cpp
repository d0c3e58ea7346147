#include "game/play/GameController.h"

#include "engine/audio/SceneSound.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/scene/Scenes.h"
#include "game/ads/AdsManager.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/FrameOrder.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/levels/LevelController.h"
#include "game/online/PlayerPPManager.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/notes/BoxBase.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"
#include "game/ui/layout/BannerArea.h"

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(GameState, PREPARING, PLAYING, PAUSE, GAME_OVER, PRE_GAME_OVER, PAUSE_TUTORIAL)

DESCRIBE(GameController)
{
    BASES(SceneController)
    FIELDS(mainCamera, mapCamera, musicController, gameUI, healthBar, timeBar, gGameOver, mapData, background)
    FIELDS(worldGame, boxsContainer, defaulBoxPos, topTransform, bottom1Transform, boxSquarePrefab, boxSquareLongPrefab)
    FIELDS(boxSquareBonusPrefab, boxNumTxtPrefab, touchEffectPrefab, defaultTextScoreBonusEffect, gDefaultTapArea)
    FIELDS(gDefaultPerfectArea, onGameStart, isNoteDownToUp, isTwoJivlerMode, opNoteLooksLikePlayer)
    RUNTIME(gameState, songID, isMapReady, canStartGame, isGameStarted, timeUntilMusicStart, spawnHorizonTime)
    RUNTIME(boxSpeed, timeMoving, distanceMoving, spawnedNoteCount, notesPassedCount, playerNotesPassedCount)
    RUNTIME(score, combo, missCount, perfectCount, goodCount, coolCount, badCount, tTapArea, focusedCharacter)
    CALLABLE(PauseGame, ResumeGame, SkipTime, SeekToTime, SkipAnimation, AutoPlay, StopAutoPlay, EndSong, NextLevel)
    CALLABLE(PreviousLevel, NextLevelCorFinish, replay, OnBtnNextClick, OnBtnClearWeekClick, OnAudioOutputChanged,
             GoToHome)
    ORDER(FrameOrder::PlayController)
}

GameController::GameController()
    : boxSquarePool(NoteMaker()), boxSquareLongPool(NoteMaker()), playerPPSystem(std::make_shared<PlayerPPManager>())
{
    lastLaneByFinger.fill(-1);
}

GameController::~GameController() = default;

void GameController::OnCreated()
{
    SceneController::OnCreated();
    THIS = this;
    if (LevelController::ins)
        DebugLog::Log("Time loaded scene game : {}", float(Time::RealNow()) - LevelController::ins->timeStartLoadGame);
}

/// What plays itself is met for sure, and needn't go on below the tap area.
static void RaiseBottomLine(GameController& play)
{
    Transform& line = play.bottom1Transform->transform;
    line.SetLocalPosition({line.LocalPosition().x, -2.85f, line.LocalPosition().z});
    play.bottomLinePosition = line.Position();
}

void GameController::OnFirstFrame()
{
    if (!LevelController::ins)
        return LogError("Nobody has chosen a song to play");
    SongRef song = LevelController::ins->GetCurrentSong();
    if (!song)
        return LogError("There is no song to play");
    songID = song->id;
    if (GameConfig::AUTO_PLAY) {
        RaiseBottomLine(*this);
        AutoPlay();
    }
    UnloadUnusedAssets();
    initGame(song, "", 0);
    gameUI->UpdateScoreInfo();
    AudioManager2::Instance().StopBGM();
    AnalyticsHub::Instance().CustomGameEvents->ProgressionStart(ProgressionId());
    if (BannerArea::ins)
        BannerArea::ins->onSizeChanged.Add(this, [this] { RefreshTapAreaPosition(); });
    SceneSound::Get().onOutputChange.Add(this, [this](OutputChange) { OnAudioOutputChanged(true); });
    if (AdsManager::ins && AdsManager::ins->IsBannerNoRefreshInGameEnable())
        AdsManager::ins->showBannerView(false);
}

void GameController::OnFrame()
{
    if (isPlaying())
        PlayFrame();
    if (TakesTouches())
        HandleTouch();
    if (KnowsAllTouches())
        LetNotesPlay();
}

void GameController::PlayFrame()
{
    if (tTapArea)
        tTapAreaPosition = tTapArea->transform.Position();
    if (tTapArea2)
        tTapArea2Position = tTapArea2->transform.Position();
    timeUntilMusicStart -= Time::Delta();
    currentTimeMusic += Time::Delta();
    timeSinceFocusChange += Time::Delta();
    if (currentTimeMusic > timeWaitBeforStart) {
        UpdateSpawnHorizon();
        SpawnNotes();
        MoveNoteContainer();
        if (musicController->CheckEndSong())
            EndSong();
    }
    if (timeSinceFocusChange > focusSwitchInterval)
        FocusCharacter(focusedCharacter == mapData->myPlayer ? mapData->opPlayer : mapData->myPlayer);
}

void GameController::OnLateFrame()
{
    FollowWindow();
    if (isPlaying() || gameState == GameState::PAUSE_TUTORIAL)
        FollowFocusedObject();
}

void GameController::OnSceneDestroyed()
{
    KillTweens(this);
    if (musicController)
        musicController->Dispose();
    StopAutoPlay();
}

void GameController::ReloadScene()
{
    AudioManager2::Instance().StopBGM();
    LoadScene(LevelController::ins->GetSceneGameName());
}

} // namespace rvx
