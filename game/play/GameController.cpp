/*
 * Drives a play scene from its creation to its teardown and leaves the detailed work to the
 * subject objects that it owns. OnFirstFrame needs a SongCatalog with a current song and hands
 * that song to initGame. While the state is PLAYING, OnFrame advances the clocks and the notes;
 * then it handles touches and due events, and last asks whether the song has ended. OnLateFrame
 * adjusts the field and the camera after that. The subjects are all built on a reference to this
 * controller, and the game state decides which steps of a frame run.
 */
#include "game/play/GameController.h"

#include "engine/app/Console.h"
#include "engine/audio/SceneSound.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/scene/Scenes.h"
#include "engine/view/Camera.h"
#include "engine/view/ImageAnimate.h"
#include "game/ads/AdsManager.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/FrameOrder.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/online/PlayerPPManager.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/ending/Leaving.h"
#include "game/play/ending/LostPlay.h"
#include "game/play/ending/SongEnd.h"
#include "game/play/field/FieldLayout.h"
#include "game/play/field/FieldLooks.h"
#include "game/play/field/Movement.h"
#include "game/play/field/Spawning.h"
#include "game/play/flow/Pausing.h"
#include "game/play/flow/PlayState.h"
#include "game/play/flow/Seeking.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/judging/Feedback.h"
#include "game/play/judging/Touching.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/start/Countdown.h"
#include "game/play/start/StartUp.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/skills/SkillContainerController.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/ComboTextEffect.h"
#include "game/stage/MapData.h"
#include "game/ui/layout/BannerArea.h"

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(GameState, PREPARING, PLAYING, PAUSE, GAME_OVER, PRE_GAME_OVER, PAUSE_TUTORIAL, PAUSE_IN_HINT)

DESCRIBE(GameController)
{
    BASES(SceneController, IAutoPlaySkillObject)
    FIELDS(mainCamera, mapCamera, musicController, gameUI, healthBar, timeBar, gGameOver, mapData, background)
    FIELDS(worldGame, boxsContainer, defaulBoxPos, topTransform, bottom1Transform, boxSquarePrefab, boxSquareLongPrefab)
    FIELDS(boxSquareBonusPrefab, boxNumTxtPrefab, touchEffectPrefab, wrongPressPrefab, defaultTextScoreBonusEffect,
           gDefaultTapArea)
    FIELDS(gDefaultPerfectArea, onGameStart, isNoteDownToUp, isTwoJivlerMode, opNoteLooksLikePlayer, skillContainer)
    RUNTIME(gameState, songID, isMapReady, canStartGame, isGameStarted, timeUntilMusicStart, spawnHorizonTime)
    RUNTIME(boxSpeed, noteTimeDelay, timeMoving, distanceMoving, spawnedNoteCount, notesPassedCount)
    RUNTIME(playerNotesPassedCount)
    RUNTIME(score, combo, missCount, perfectCount, goodCount, coolCount, badCount, tTapArea, focusedCharacter)
    CALLABLE(DebugSkipToNextEvent, DebugSwapCharacter, DebugChangeCharacter, DebugNextGame, DebugFreePlayGame)
    CALLABLE(DebugLandscapeGame, DebugNoteUpGame, DebugShootingGame, DebugTwoJivlerGame)
    CALLABLE(PauseGame, ResumeGame, SkipTime, SeekToTime, SkipAnimation, AutoPlay, StopAutoPlay, EndSong, NextLevel)
    CALLABLE(PreviousLevel, NextLevelCorFinish, replay, OnBtnNextClick, OnBtnClearWeekClick, OnAudioOutputChanged,
             GoToHome, PreGameOver)
    ORDER(FrameOrder::PlayController)
}

struct GameController::Subjects {
    // Runs while the controller is still being constructed. A subject may keep the reference, but
    // its constructor must not reach other subjects through it: the controller's references to
    // them are bound only afterwards.
    explicit Subjects(GameController& play)
        : state(play), startUp(play), countdown(play), fieldLayout(play), fieldLooks(play), movement(play),
          spawning(play), touching(play), feedback(play), cameraWork(play), pausing(play), seeking(play),
          lostPlay(play), songEnd(play), leaving(play)
    {}
    PlayState state;
    StartUp startUp;
    Countdown countdown;
    FieldLayout fieldLayout;
    FieldLooks fieldLooks;
    Movement movement;
    Spawning spawning;
    Touching touching;
    Feedback feedback;
    CameraWork cameraWork;
    Pausing pausing;
    Seeking seeking;
    LostPlay lostPlay;
    SongEnd songEnd;
    Leaving leaving;
};

// Members are initialised in the order of their declaration, not of this list. The header has to
// declare subjects before the references, or they would be bound through a pointer that is not set
// yet.
GameController::GameController()
    : boxSquarePool(Spawning::NoteMaker(*this)), boxSquareLongPool(Spawning::NoteMaker(*this)),
      playerPPSystem(std::make_shared<PlayerPPManager>()), subjects(new Subjects(*this)), state(subjects->state),
      startUp(subjects->startUp), countdown(subjects->countdown), fieldLayout(subjects->fieldLayout),
      fieldLooks(subjects->fieldLooks), movement(subjects->movement), spawning(subjects->spawning),
      touching(subjects->touching), feedback(subjects->feedback), cameraWork(subjects->cameraWork),
      pausing(subjects->pausing), seeking(subjects->seeking), lostPlay(subjects->lostPlay), songEnd(subjects->songEnd),
      leaving(subjects->leaving)
{}

// Defined here because the unique_ptr can delete Subjects only where that type is complete; the
// header merely declares it.
GameController::~GameController() = default;

void GameController::OnCreated()
{
    SceneController::OnCreated();
    THIS = this;
    // Debug mode is looked at only here, so switching it on later adds no command to a scene that
    // already exists.
    if (PlayerDataPrefs::isDebugMode)
        Console::Add("dst", "Debug Skip Time", DebugSkipTimeStatic);
    if (ComingPlay::ins)
        DebugLog::Log("Time loaded scene game : {}", float(Time::RealNow()) - ComingPlay::ins->timeStartLoadGame);
}

/// Raises the line at which notes are removed, so that it is close to the tap area. Automatic play misses no note, so
/// no note has to move further.
static void RaiseBottomLine(GameController& play)
{
    Transform& line = play.bottom1Transform->transform;
    line.SetLocalPosition({line.LocalPosition().x, -2.85f, line.LocalPosition().z});
    // This field is a separate copy in world coordinates, so it has to be read again after the
    // line has moved.
    play.bottomLinePosition = line.Position();
}

void GameController::OnFirstFrame()
{
    if (!SongCatalog::ins)
        return LogError("The play can't start without a SongCatalog");
    SongRef song = SongCatalog::ins->GetCurrentSong();
    if (!song)
        return LogError("There is no song to play");
    songID = song->id;
    if (GameConfig::AUTO_PLAY) {
        RaiseBottomLine(*this);
        AutoPlay();
    }
    UnloadUnusedAssets();
    BoostEffectState::BeginPlay();
    initGame(song, "", 0);
    gameUI->UpdateScoreInfo();
    AudioManager2::Instance().StopBGM();
    AnalyticsHub::Instance().CustomGameEvents->ProgressionStart(SongEnd::ProgressionId());
    if (BannerArea::ins)
        BannerArea::ins->onSizeChanged.Add(this, [this] { RefreshTapAreaPosition(); });
    // The kind of change is dropped: OnAudioOutputChanged is told of a changed device each time.
    SceneSound::Get().onOutputChange.Add(this, [this](OutputChange) { OnAudioOutputChanged(true); });
    if (AdsManager::ins && AdsManager::ins->IsBannerNoRefreshInGameEnable())
        AdsManager::ins->showBannerView(false);
}

void GameController::OnFrame()
{
    pausing.playedFrame = Time::FrameCount();
    if (isPlaying())
        PlayFrame();
    // Comes after PlayFrame, so that touches meet the notes where this frame has put them. In
    // PAUSE_TUTORIAL touches are handled although PlayFrame is skipped.
    if (TakesTouches())
        HandleTouch();
    // Leaving here puts off both the due events and the check for the end of the song to a later
    // frame.
    if (!touching.KnowsAllTouches())
        return;
    touching.HandleDueEvents();
    // Checked last, because a long frame may contain the last notes and their presses.
    if (isPlaying() && currentTimeMusic > timeWaitBeforStart && musicController->CheckEndSong())
        EndSong();
}

void GameController::PlayFrame()
{
    fieldLayout.FindTapAreas();
    timeUntilMusicStart -= Time::Delta();
    currentTimeMusic += Time::Delta();
    timeSinceFocusChange += Time::Delta();
    // Nothing is spawned or moved up to and including 4 seconds. If currentTimeMusic begins at 4,
    // a first frame of 0.016 seconds makes it 4.016 and the notes start at once.
    if (currentTimeMusic > timeWaitBeforStart) {
        // The horizon has to be moved first, because notes are spawned up to it; with the old
        // value they would appear a frame late.
        movement.UpdateSpawnHorizon();
        spawning.SpawnNotes();
        MoveNoteContainer();
    }
    // The timer is not reset here. An override of FocusCharacter that doesn't restart it would
    // make the focus change again in the next frame. Any focus other than myPlayer, also null,
    // goes to myPlayer.
    if (timeSinceFocusChange > focusSwitchInterval)
        FocusCharacter(focusedCharacter == mapData->myPlayer ? mapData->opPlayer : mapData->myPlayer);
}

void GameController::OnLateFrame()
{
    // The layout is updated in every state, so a window resized during a pause is still followed;
    // the camera below moves only while playing or during a hint.
    fieldLayout.FollowWindow();
    fieldLayout.KeepFloorAboveTapArea();
    if (isPlaying() || gameState == GameState::PAUSE_TUTORIAL)
        cameraWork.FollowFocusedObject();
}

void GameController::OnSceneDestroyed()
{
    KillTweens(this);
    // The scene can be destroyed without a music controller, so this is checked, while the other
    // clean-up runs regardless.
    if (musicController)
        musicController->Dispose();
    StopAutoPlay();
}

void GameController::ReloadScene()
{
    AudioManager2::Instance().StopBGM();
    // The scene's name is asked for at this moment, which is how a newly chosen mode takes effect.
    // SongRun::ins must exist.
    LoadScene(SongRun::ins->GetSceneGameName());
}

} // namespace rvx
