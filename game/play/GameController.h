/// Runs the play of one song. Game modes derive from this class and change its fields and virtual functions. Each
/// heading names the source files of the functions below it. Most of the work is done by the classes at the end.
#pragma once

#include "engine/object/Event.h"
#include "engine/object/Routine.h"
#include "game/content/characters/SkillTargets.h"
#include "game/core/GameObjectPool.h"
#include "game/data/GameMode.h"
#include "game/data/PlayResult.h"
#include "game/levels/FilterInput.h"
#include "game/levels/SceneController.h"
#include "game/stage/TextScoreBonusEffect.h"

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class BoxCollider2D;
class Camera;
class ImageAnimate;
class SceneLoad;
struct Touch;
} // namespace engine

namespace rvx {

class BoxBase;
class CameraWork;
class Character;
class ComboTextEffect;
class Countdown;
class Feedback;
class FieldLayout;
class FieldLooks;
class GameUI;
class HealthBar;
class Leaving;
class LevelData;
class LostPlay;
class MapData;
class Movement;
class MusicController;
class MusicTimeBar;
class Pausing;
class PlayState;
class PlayerPPManager;
class Seeking;
class SkillContainerController;
class SongEnd;
class Spawning;
class StartUp;
class TapAreaController;
class Touching;

enum class GameState {
    PREPARING,
    PLAYING,
    PAUSE,
    GAME_OVER,      ///< the health has run out
    PRE_GAME_OVER,  ///< the song has ended, or the play is being left
    PAUSE_TUTORIAL, ///< a hint pauses the music, but touches count
    PAUSE_IN_HINT,  ///< the player has paused the play while such a hint waited; the hint comes back after the pause
};

/// The lane that a finger or a key plays. Hits are judged by this alone, not by the place of the touch.
struct PressedLane {
    int lane = -1;         ///< -1 if it plays none
    float x = 0;           ///< position of the touch; it also hits notes a little beside the lane
    bool isUpper = false;  ///< with two players: belongs to the upper or right one
    bool isInField = true; ///< if false, the touch can hold notes but can't hit any
};

enum class CameraType { MainCamera, MapCamera };

class GameController : public SceneController, public IAutoPlaySkillObject {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using Objects = std::vector<ObjectRef>;
    using NoteRef = engine::Ref<BoxBase>;
    using NoteList = std::vector<NoteRef>;
    using CharacterRef = engine::Ref<Character>;
    using MapRef = engine::Ref<MapData>;
    using JudgementKind = TextScoreBonusEffect::JudgementKind;
    static constexpr int LaneCount = 4; ///< left, down, up, right

    GameController();
    ~GameController() override;
    void Describe(engine::Describer&);

    static inline engine::Ref<GameController> THIS; ///< the controller of the current play scene

    // The frame: GameController.cpp

    GameState State() const { return gameState; } ///< changed only by PlayState
    bool isPreparing() const { return gameState == GameState::PREPARING; }
    bool isPlaying() const { return gameState == GameState::PLAYING; }
    bool IsOver() const { return gameState == GameState::GAME_OVER || gameState == GameState::PRE_GAME_OVER; }
    bool IsPaused() const { return gameState == GameState::PAUSE || gameState == GameState::PAUSE_IN_HINT; }
    /// Returns true while a hint pauses the music, also if the player has paused the play as well.
    bool IsHintWaiting() const
    {
        return gameState == GameState::PAUSE_TUTORIAL || gameState == GameState::PAUSE_IN_HINT;
    }
    bool TakesTouches() const { return isPlaying() || gameState == GameState::PAUSE_TUTORIAL; }

    void OnCreated() override;
    void OnStarted() override { OnFirstFrame(); }
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override { OnSceneDestroyed(); }
    virtual void OnFirstFrame();
    virtual void OnSceneDestroyed();
    void PlayFrame(); ///< spawns and moves the notes; called once in each frame while the play is running

    engine::Ref<engine::Camera> mainCamera; ///< lanes, notes and the display
    engine::Ref<engine::Camera> mapCamera;  ///< the stage, behind them
    engine::Ref<MusicController> musicController;
    engine::Ref<GameUI> gameUI;
    MapRef mapData;       ///< the stage
    ObjectRef background; ///< parent of the stage; moved to centre a singer
    ObjectRef worldGame;
    std::string songID;
    bool isTwoJivlerMode = false; ///< two players: one at the lower, one at the upper tap area

    engine::Event<NoteRef> onTouchBox;          ///< a note was hit
    engine::Event<NoteRef> onMissOrWrongTapBox; ///< a miss or a wrong press; the note is always null

    /// Loads the play scene again, with the song and mode that are chosen now.
    void ReloadScene() override;

    // Start-up: start/

    bool isMapReady = false;       ///< everything that the play needs is loaded
    bool canStartGame = false;     ///< the stage's start animations are over
    bool isUseCustomMap = false;   ///< the player has chosen another song's stage
    bool isCustomSongPlay = false; ///< only a part of the song, or other music or notes
    std::string customMapId;
    Objects startAnimations;
    float defaultBoxSpeed = 0;
    float noteTimeDelay = 0; ///< milliseconds; set by the player

    virtual void initGame(SongRef song, std::string, int);
    void LoadConfig();
    void LoadNoteTimeDelayConfig();
    virtual MatchRecord CreateGameActivity(std::string songId, int week, std::string weekId, Difficulty difficulty);
    virtual engine::Routine PrepareLevel(SongRef song);
    virtual void OnMapDataLoaded(MapRef) {}
    void PrepareNoteSortingOrder(engine::Ref<LevelData> levelData);
    virtual void ApplyCharacterSwap(SongRef song);
    virtual void ApplyDifficultyConfig(Difficulty difficulty);
    void PreloadPools();
    void UnloadUnusedAssets();
    virtual void OnLevelLoaded() {}

    virtual void SetUpStartAnimations();
    void ClearStoryAnimations();
    virtual engine::Routine PlayStartAnimations();
    virtual void OnStartAnimationsFinished();

    // Cameras and lines of the field: field/FieldLayout.cpp

    engine::Vec3 topLinePosition, bottomLinePosition;
    ObjectRef topTransform, bottom1Transform;
    float mainCameraBaseSize = 0, mapCameraBaseSize = 0;
    float mapCameraSize = 1;   ///< size to which short zooms return
    float cameraSizeRatio = 1; ///< relative to the size for which the scene was designed
    float distanceMoving = 0;  ///< from a note's start to the tap area

    virtual void FitCameras();
    virtual void OnCameraSizeChanged(float oldSize, float newSize);
    virtual void SetUpMapLayers();
    virtual bool HasSingersBesideLanes() { return true; } ///< if the window is wide enough
    /// Returns the aspect ratio of the part of the screen that belongs to one player.
    virtual float FieldAspect(float screenAspect) { return screenAspect; }
    /// Moves the tap area after the height of the banner has changed.
    void RefreshTapAreaPosition();

    // Looks that the player has chosen: start/Cosmetics.cpp

    engine::Ref<HealthBar> healthBar;
    engine::Ref<MusicTimeBar> timeBar; ///< null if the stage has one of its own
    engine::Ref<ComboTextEffect> comboTextEffectEachTurn;
    bool isCountDownIntroLoaded = false;

    engine::Routine LoadCountDownIntro(MapRef map);
    engine::Routine LoadCustomTouchEffect();
    virtual engine::Routine LoadCustomHealthBar(MapRef map);
    engine::Routine LoadCustomComboText(MapRef map);
    engine::Routine LoadComboTextEachTurn();
    virtual void SetUpTimeBar();
    virtual engine::Routine PreloadVideos();

    // The cast: start/Cast.cpp

    /// These load the characters that the player has chosen. If another song's stage is used, `songMap` is the stage of
    /// the song itself, else null.
    virtual engine::Routine LoadMyPlayer(MapRef songMap);
    virtual engine::Routine LoadGFPlayer(MapRef songMap);
    virtual engine::Routine LoadOPPlayer(MapRef songMap);
    virtual void AddTick(MapRef map);

    // The countdown: start/Countdown.cpp

    bool isGameStarted = false;
    engine::Event<> onGameStart;

    /// Starts the countdown. `mode` is 1 when the music has just been loaded, 0 to continue the play, and 2 if the
    /// music may still be loading.
    virtual void startGame(int mode);
    virtual engine::Routine PlayIntroZoom();
    void OnMusicStarted();

    // Where the notes are: field/Movement.cpp
    // Each frame calculates everything anew from the position of the song, so that errors can't add up.

    float boxSpeed = 0;            ///< units a second
    float timeMoving = 1;          ///< seconds from a note's start to the tap area
    float timeUntilMusicStart = 0; ///< seconds; the notes already move
    float spawnHorizonTime = 0;    ///< notes up to this position of the song are spawned
    float timeSinceNotesStart = 0; ///< the same, but 0 before the notes start
    float currentTimeMusic = 0;    ///< seconds of playing, counted from timeWaitBeforStart
    static constexpr int timeWaitBeforStart = 4;
    float gameSpeed = 1;
    bool isNoteDownToUp = false;
    ObjectRef boxsContainer;
    engine::Vec3 boxesContainerPosition;

    /// Returns the position of the music in seconds, or the position at which it will start.
    float GetSongPosition();
    virtual void MoveNoteContainer();
    void RelayoutNotes();
    virtual engine::Vec3 GetBoxesContainerPosition(bool isDownToUp);

    // New notes: field/Spawning.cpp, events/EventHandler.cpp

    GameObjectPool boxSquarePool, boxSquareLongPool;
    std::map<std::string, GameObjectPool, std::less<>> specialBoxPoolHash; ///< by tag; long notes: tag + "-long"
    ObjectRef boxSquarePrefab, boxSquareLongPrefab, boxSquareBonusPrefab, boxNumTxtPrefab;
    Objects defaulBoxPos; ///< one for each lane; only the first one's height is used
    bool isSongDataSwap = false;
    bool opNoteLooksLikePlayer = false;
    float minTimeBetweenTwoNote = 0, minTimeBetweenTwoSpecialNote = 0;
    int spawnedNoteCount = 0;
    int notesPassedCount = 0, playerNotesPassedCount = 0;
    NoteRef lastSpawnedBox;

    virtual float GetPlacementTimeOffset();
    virtual ObjectRef GetBoxsContainer(bool isDownToUp);
    virtual const Objects& GetDefaultBoxPos(bool isDownToUp, bool isOpponent);
    virtual bool IsHasNoteDownToUp();
    /// Returns true if notes move upwards. The argument is true for notes of the upper tap area.
    virtual bool DoNotesRise(bool) { return isNoteDownToUp; }
    virtual bool IsOpNoteSameWithPlayer() { return opNoteLooksLikePlayer; }
    void DisableTouchAndMissNoteEvents(); ///< leaves out notes that trigger events when hit or missed
    /// Calls `visit(GameObjectPool& pool, bool isLong)` for each pool: short notes, tagged notes in the order of their
    /// tags, long notes.
    template<class F> void ForEachPool(F visit)
    {
        visit(boxSquarePool, false);
        for (auto& [key, pool] : specialBoxPoolHash)
            visit(pool, key.ends_with("-long"));
        visit(boxSquareLongPool, true);
    }

    // Tap areas: field/TapAreas.cpp, field/NoteTheme.cpp

    ObjectRef tTapArea, tTapArea2; ///< the second one is for notes that move upwards
    engine::Vec3 tTapAreaPosition, tTapArea2Position;
    float tapAreaPositionY = 0, tapArea2PositionY = 0; ///< before scaling with cameraSizeRatio
    ObjectRef gDefaultTapArea, gDefaultPerfectArea, perfectArea;
    engine::Ref<TapAreaController> tapAreaController, tapAreaController2;
    using TouchAnimations = std::vector<engine::Ref<engine::ImageAnimate>>;
    TouchAnimations listTouchEffect, listNoteTargetEffect;

    virtual float CalculateTapAreaPositionY();
    virtual void LoadTapAreaPositionConfig();
    virtual void UpdateTapAreaPosition(float duration);
    virtual void ChangeTapArea(ObjectRef tapAreaTemplate);
    virtual void SetTapAreaTransparent();
    virtual void ResetTapAreaRenderLayer();
    virtual bool UsesSecondTapArea();
    virtual engine::Routine LoadNoteTheme();
    virtual void UseTapAreaAsPerfectArea();

    // Pause: flow/Pause.cpp

    virtual void PauseGame();
    virtual void ResumeGame();
    void OnAudioOutputChanged(bool deviceChanged);

    // Another place in the song: flow/Seeking.cpp

    /// Jumps ahead in the song. The notes follow.
    virtual void SkipTime(float seconds);

    // Touches: judging/

    static constexpr float PERFECT_AREA_RATIO = 0.5f, GOOD_AREA_RATIO = 0.75f, COOL_AREA_RATIO = 0.9f;

    using Colliders = std::vector<engine::Ref<engine::BoxCollider2D>>;

    Objects heldBoxes; ///< notes that fingers held in the last frame
    NoteRef lastHitPlayerBox;

    virtual void HandleTouch();
    /// Returns the lane that a finger at this position of the world plays.
    virtual PressedLane GetPressedLane(engine::Vec3 position);
    virtual int GetLanePress(float x, bool isOpponent);
    virtual bool IsPressLine(float x, float y);
    /// Returns a position at which a finger plays this lane.
    virtual engine::Vec3 GetPressPoint(int lane, bool isOpponent);
    virtual ObjectRef GetPerfectArea(bool isDownToUp);
    virtual engine::Vec3 GetPerfectAreaPosition(bool isDownToUp);
    /// Returns true if the note belongs to the player who touches the screen there.
    virtual bool IsForFinger(NoteRef note, const PressedLane& pressed);
    /// Returns the notes that the touch can hit, the next one to hit first. Valid until the next call.
    virtual const NoteList& FindBoxesAtTouch(const PressedLane& pressed, bool onlyLong, bool forRelease);
    virtual bool IsTouchOnBox(const PressedLane& pressed, NoteRef note, bool isLong, bool forRelease);
    virtual bool IsTouchNearBox(const PressedLane& pressed, NoteRef note, bool isLong, bool forRelease);
    virtual bool IsTouchBlocked(const Colliders& colliders, engine::Vec3 position);
    virtual bool CanSlideToNote() { return true; }
    virtual void PressBox(NoteRef note);
    void HoldBox(NoteRef note);
    void ReleaseBox(NoteRef note);
    virtual void HandleEmptyPress(const PressedLane& pressed, const Objects& touchedNotes, bool isSlide);
    bool HasPlayerNoteOnScreen();

    // Where a note is
    bool isTriggerPerfect(NoteRef note);
    JudgementKind GetBoxTouchedState(NoteRef note);
    virtual bool isTriggerExitBottom1(NoteRef note);
    bool isTriggerEnterBottom1(NoteRef note);
    bool isTriggerEnterTop(NoteRef note);
    bool IsBoxPassTouchArea(NoteRef note);
    bool IsBoxTouchLine(NoteRef note);
    bool IsBoxOverLine(NoteRef note, float offset);
    virtual void OnBoxReachedPerfectLine(NoteRef note);

    // Effects of hits and misses
    virtual void OnTouchedBox(NoteRef note);
    virtual void TruePressButton(bool isOpponent);
    virtual void HandleTouchSuccessNote(NoteRef note);
    virtual void HandleMissNote(NoteRef) {}
    /// Takes back a miss, because the missed note came once more and was hit.
    virtual void TakeMissBack(NoteRef note);
    virtual void MissNote(int lane, int damage, const std::string& tag);
    virtual void MissPressButton(int lane, bool isDownToUp);
    void ApplyMiss(int lane, int damage, const std::string& tag);

    void AutoPlay() override;
    void StopAutoPlay() override;

    // Points: judging/Scoring.cpp

    static inline int SCORE_TOUCHED_PERFECT = 3, SCORE_TOUCHED_GOOD = 2, SCORE_TOUCHED_COOL = 1;

    int score = 0, combo = 0;
    int missCount = 0, perfectCount = 0, goodCount = 0, coolCount = 0, badCount = 0;
    MatchRecord currentGameActivity; ///< the record of this play
    std::shared_ptr<PlayerPPManager> playerPPSystem;

    MatchRecord CurrentGameActivity() { return currentGameActivity; }
    virtual JudgementKind PlayBoxTouchedEffectText(NoteRef note);
    virtual void updateScore(int newScore);
    void OnUpdateAccuracy();

    // Health: judging/Health.cpp

    static inline bool notDie = false; ///< for testers
    float maxHealth = 0;
    float bfDamageReceivedRatio = 0;
    float damageReceivedWhenMissNote = 0, damageReceivedWhenPressWrongNote = 0;
    float hpBonusByLongNoteRatio = 1;
    float undyingUntilTime = 0; ///< position of the song until which the player can't die

    virtual bool IsUnDying();
    void ResetHpReduceWhenMissNote(Difficulty difficulty);
    void ResetHPReduceWhenPressWrongNote(Difficulty difficulty);
    virtual void OnUpdateHealthBar();
    void LoadCustomCharacterHealthBar(CharacterRef player, CharacterRef opponent);

    // The look of a hit: judging/Feedback.cpp, judging/TapFeedback.cpp

    ObjectRef touchEffectPrefab, wrongPressPrefab;
    engine::Ref<TextScoreBonusEffect> defaultTextScoreBonusEffect;
    engine::Vec3 scoreTextPosition, scoreTextScale{1, 1, 1};
    int textEffectSortingOrder = 120;

    void addTouchEffect(NoteRef note, engine::Vec3 position, int lane, ObjectRef effectTemplate, bool remember);
    virtual void StartLoopTouchEffect(int lane, bool isDownToUp);
    virtual void StopLoopTouchEffect(int lane, bool isDownToUp);
    virtual void PlayTouchAnim(int lane, bool isDownToUp);
    virtual void PlayTouchAnimMiss(int lane, bool isDownToUp);
    virtual void StartLoopTouchAnim(int lane, bool isDownToUp);
    virtual void StopLoopTouchAnime(int lane, bool isDownToUp);
    const TouchAnimations& GetListTouchEffect() { return listTouchEffect; }
    void CheckAndShowComboInTurn(NoteRef note);
    virtual engine::Ref<TextScoreBonusEffect> SpawnTextScoreBonusEffect(engine::Ref<TextScoreBonusEffect> source);
    virtual bool IsBoxDownToUp(NoteRef) { return false; }

    // Camera work: camera/

    static constexpr float DEFAULT_TIME_CAM_FOCUS_ANIMATION = 0.5f;

    float cameraFocusDuration = DEFAULT_TIME_CAM_FOCUS_ANIMATION;
    float timeSinceFocusChange = 0, focusSwitchInterval = 0, lastFocusChangeTime = 0;
    CharacterRef focusedCharacter;
    bool isFocusLocked = false, isFocusOnOpponent = true;

    virtual void FocusCharacter(CharacterRef character); ///< null: the middle of the stage
    /// Returns the point that is moved to the middle of the picture. If its height is 0, the stage keeps its own
    /// height.
    virtual engine::Vec3 GetFocusPoint(Character& character);
    virtual void CheckFocusCharacterChange(NoteRef note);
    void FocusObject(ObjectRef object);

    // Animations of the stage: flow/StageAnimations.cpp

    engine::RoutineRef animationRoutine; ///< plays several animations in a row
    Objects playingAnimations;
    std::function<void()> afterAnimationAction;

    virtual void SkipAnimation();

    // A lost play: ending/Revival.cpp, ending/GameOver.cpp

    ObjectRef gGameOver;

    void PreGameOver();
    virtual void Revival(bool half);
    virtual float GetRevivalHealth(bool half);
    void ResumeGameAndGetReward();

    void StartLoseSequence();
    virtual engine::Routine PlayLoseAnimations();
    virtual void ShowGameOver();
    virtual void gameOver();

    // The end of the song: ending/SongEnd.cpp

    virtual engine::Routine PlayEndAnimations();
    void FinishSongEnd();
    virtual void GoToWinResult();
    virtual void GoToResultScreen(PlayResult result);
    virtual void RecordGameResult(PlayResult result);
    virtual void PushFinishedGameActivity();
    virtual void RecordChallengeFailure();
    virtual void GrantSongCoins(PlayResult result);
    virtual int GetSongCoinBonus(PlayResult result);
    virtual int GetDefaultCoinBonus(Difficulty difficulty);
    void GrantSongItemRewards(PlayResult result);
    void SubmitPlayerPP(PlayResult result);

    // Other songs and scenes: ending/Leaving.cpp

    virtual void NextLevel();
    void StartLoadNextLevel();
    void AllowActiveScene() override;
    void GoToHome() override;
    virtual engine::Routine GoToHomeRoutine();
    virtual void DebugNextGame(int index); ///< wraps around: of 5 songs, index 5 is the first one
    void ResetPlay();
    virtual void ResetNoteState(bool destroy);
    float safePositionY = 1000;

    engine::Ref<SkillContainerController> skillContainer;

    // For other classes. These functions work the same way in all modes

    float GetAccuracy() const;
    float GetPerfectPercent() const;
    int GetTopPercent() const;
    std::string GetRatingFC() const;
    float GetSpeedRate() const;
    float HealthShare() const; ///< remaining health, 0 to 1
    float GetTouchAreaScale() const;
    int GetScoreTouchedBonus(JudgementKind state) const;
    int GetScoreBonusBySpeed() const;
    int GetScoreBonusByGameSpeed() const;
    bool IsMapReady() const { return isMapReady; }

    void AddScore(int points);
    void DecreaseHP(float amount, int minRemain);
    void PlayBoxTouchedEffectTextByState(JudgementKind state);
    void countBoxPass(bool isPlayerNote);
    void RemoveTick(MapRef map);

    void PauseTutorial();
    void ResumeTutorial();
    void SeekToTime(float time);
    engine::Routine PlayAnimationObject(ObjectRef item);
    void SkipAnimationOld();
    void CheckAndShowRevivalPopup();
    void EndSong();
    void FillGameResult();
    void RecordFinishedGame();

    void replay();
    void ReplayLevel();
    void PreviousLevel();
    void NextLevelCorFinish() { AllowActiveScene(); }
    void OnBtnNextClick();
    void OnBtnClearWeekClick();

    void DebugSkipTime(float seconds);
    static void DebugSkipTimeStatic(float seconds);
    /// Skips to the moment before the next event of the song or the stage.
    void DebugSkipToNextEvent();
    void DebugGameOver();
    void DebugSwapCharacter();
    /// Restarts the play with random characters, and the next time with those of the stage.
    void DebugChangeCharacter();
    void DebugFreePlayGame();
    void DebugLandscapeGame();
    void DebugNoteUpGame();
    void DebugShootingGame();
    void DebugTwoJivlerGame();

    // The classes that do the work. Each of them has its own header.

private:
    friend PlayState;
    GameState gameState = GameState::PREPARING;

    struct Subjects;
    const std::unique_ptr<Subjects> subjects;

public:
    PlayState& state;
    StartUp& startUp;
    Countdown& countdown;
    FieldLayout& fieldLayout;
    FieldLooks& fieldLooks;
    Movement& movement;
    Spawning& spawning;
    Touching& touching;
    Feedback& feedback;
    CameraWork& cameraWork;
    Pausing& pausing;
    Seeking& seeking;
    LostPlay& lostPlay;
    SongEnd& songEnd;
    Leaving& leaving;
    using SceneController::ShowAdBefore;
};

} // namespace rvx
