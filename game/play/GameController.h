/// Runs the play of one song. The frame loop stands in GameController.cpp; every other subject has a file of its own,
/// named at its heading below. Other modes of play derive from this class and override single steps.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/object/Event.h"
#include "engine/object/Routine.h"
#include "engine/view/Camera.h"
#include "engine/view/ImageAnimate.h"
#include "game/core/GameObjectPool.h"
#include "game/data/GameMode.h"
#include "game/data/PlayResult.h"
#include "game/levels/FilterInput.h"
#include "game/levels/SceneController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/stage/ComboTextEffect.h"
#include "game/stage/TextScoreBonusEffect.h"

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class BoxCollider2D;
class SceneLoad;
struct Touch;
} // namespace engine

namespace rvx {

class BoxBase;
class DataTransaction;
class GameOverController;
class GameUI;
class IStageVideo;
class MusicTimeBar;
class NoteThemeData;
class PlayerPPManager;
class SkillContainerController;
class TapAreaController;
class TouchEffect;
struct GachaItemData;

enum class GameState {
    PREPARING,
    PLAYING,
    PAUSE,
    GAME_OVER,      ///< the health has run out
    PRE_GAME_OVER,  ///< the song has ended, or the play is being left
    PAUSE_TUTORIAL, ///< the music waits, touches count
};

enum class CameraType { MainCamera, MapCamera };

class GameController : public SceneController {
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

    static inline engine::Ref<GameController> THIS; ///< of the present play scene

    // The frame: GameController.cpp

    GameState gameState = GameState::PREPARING;
    bool isPreparing() const { return gameState == GameState::PREPARING; }
    bool isPlaying() const { return gameState == GameState::PLAYING; }
    bool TakesTouches() const { return canTouchedNote && (isPlaying() || gameState == GameState::PAUSE_TUTORIAL); }

    void OnCreated() override;
    void OnStarted() override { OnFirstFrame(); }
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override { OnSceneDestroyed(); }
    virtual void OnFirstFrame();
    virtual void OnSceneDestroyed();

    engine::Ref<engine::Camera> mainCamera; ///< lanes, notes and the display
    engine::Ref<engine::Camera> mapCamera;  ///< the stage, behind them
    engine::Ref<MusicController> musicController;
    engine::Ref<GameUI> gameUI;
    MapRef mapData;       ///< the stage
    ObjectRef background; ///< holds the stage; to look at somebody, it is moved
    ObjectRef worldGame;
    std::string songID;
    bool isTwoJivlerMode = false; ///< two players: one at the lower, one at the upper tap area

    engine::Event<NoteRef> onTouchBox;          ///< a note was hit
    engine::Event<NoteRef> onMissOrWrongTapBox; ///< hands on no note
    virtual void OnTouchedBox(NoteRef note);

    /// Restarts the scene, with the level controller's present choice.
    void ReloadScene() override;
    virtual void UnloadUnusedAssets();

    // Start-up: start/

    bool isMapReady = false;       ///< all that a play needs is there
    bool canStartGame = false;     ///< no animations of the stage are to be watched first
    bool isUseCustomMap = false;   ///< another song's stage, by the player's choice
    bool isCustomSongPlay = false; ///< a part of a song, or another one's music
    std::string customMapId;
    Objects startAnimations;
    float defaultBoxSpeed = 0;
    float noteTimeDelay = 0; ///< milliseconds, as the player has adjusted them

    virtual void initGame(SongRef song, std::string text, int number);
    virtual void LoadConfig();
    virtual void LoadNoteTimeDelayConfig();
    virtual MatchRecord CreateGameActivity(std::string songId, int week, std::string weekId, Difficulty difficulty);
    virtual engine::Routine PrepareLevel(SongRef song);
    /// The song can't be played: its stage or its music is missing.
    virtual void OnMapNotFound(const SongRef& song);
    virtual void OnMapDataLoaded(MapRef) {}
    virtual void PrepareNoteSortingOrder(engine::Ref<LevelData> levelData);
    virtual void ApplyCharacterSwap(SongRef song);
    virtual void ApplyDifficultyConfig(Difficulty difficulty);
    virtual void PreloadPools();
    virtual void OnLevelLoaded() {}

    virtual void SetUpStartAnimations();
    virtual void ClearStoryAnimations();
    virtual engine::Routine PlayStartAnimations();
    virtual void OnStartAnimationsFinished();
    void DestroyStartAnimations();

    // Cameras and lines of the field: field/Layout.cpp

    engine::Vec3 topLinePosition, bottomLinePosition;
    ObjectRef topTransform, bottom1Transform;
    float mainCameraBaseSize = 0, mapCameraBaseSize = 0;
    float mapCameraSize = 1;   ///< at rest
    float cameraSizeRatio = 1; ///< against the size that the scene is laid out for
    float fittedAspect = 0;    ///< of the screen; 0: the cameras aren't fitted yet
    float mapBaseScale = 0, mapScale = 0;
    float distanceMoving = 0; ///< from a note's start to the tap area

    virtual void FitCameras();
    void FollowWindow();
    virtual void OnCameraSizeChanged(float oldSize, float newSize);
    virtual void SetUpMapLayers();
    void CalculateDistanceMoving();
    /// After a change of the space that an advertisement leaves.
    virtual void RefreshTapAreaPosition();

    // What the player has collected: start/Cosmetics.cpp

    engine::Ref<HealthBar> healthBar;
    engine::Ref<MusicTimeBar> timeBar; ///< none when the stage has one of its own
    engine::Ref<ComboTextEffect> comboTextEffectEachTurn;
    bool isCountDownIntroLoaded = false;

    virtual engine::Routine LoadCountDownIntro(MapRef map);
    virtual engine::Routine LoadCustomTouchEffect();
    virtual engine::Routine LoadCustomHealthBar(MapRef map);
    virtual engine::Routine LoadCustomComboText(MapRef map);
    virtual engine::Routine LoadComboTextEachTurn();
    virtual void SetUpTimeBar();
    virtual engine::Routine PreloadVideos();

    // The cast: start/Cast.cpp

    /// Each takes the stage of the song itself when another one is played on.
    virtual engine::Routine LoadMyPlayer(MapRef songMap);
    virtual engine::Routine LoadGFPlayer(MapRef songMap);
    virtual engine::Routine LoadOPPlayer(MapRef songMap);
    virtual void AddTick(MapRef map);
    void RemoveTick(MapRef map);

    // The countdown: start/Countdown.cpp

    bool isGameStarted = false;
    bool introZoomPlayed = false;
    engine::RoutineRef countdownRoutine;
    engine::Event<> onGameStart;

    /// 1: the music has just been loaded. 0: the play goes on. 2: the music may still be loading.
    virtual void startGame(int mode);
    engine::Routine StartCountdown(bool isPause);
    engine::Routine CountdownRoutine(float seconds, bool isPause);
    bool IsMapReady() const { return isMapReady; }
    virtual engine::Routine PlayIntroZoom();
    virtual void OnMusicStarted();

    // Where the notes are: field/Movement.cpp
    // All of it follows from the position of the song, anew in each frame. Nothing is ever added up beside it.

    float boxSpeed = 0;            ///< units a second
    float timeMoving = 1;          ///< seconds from a note's start to the tap area
    float timeUntilMusicStart = 0; ///< the notes travel first
    float spawnHorizonTime = 0;    ///< notes up to here are on their way
    float timeSinceNotesStart = 0; ///< the same, once the notes have started
    float currentTimeMusic = 0;    ///< of playing, from timeWaitBeforStart on
    static constexpr int timeWaitBeforStart = 4;
    float gameSpeed = 1;
    bool isNoteDownToUp = false;
    ObjectRef boxsContainer;
    engine::Vec3 boxesContainerPosition;

    /// Seconds; where the music is, or will begin.
    virtual float GetSongPosition();
    /// Renews the horizon from the song's position. The notes follow.
    void UpdateSpawnHorizon();
    virtual void MoveNoteContainer();
    virtual void RelayoutNotes();
    /// For those who judge by the notes' places: they are as new as the frame.
    void RefreshNotePositions();
    virtual engine::Vec3 GetBoxesContainerPosition(bool isDownToUp);
    void UpdateBoxPosition(float); ///< the tap area has moved, by whatever distance
    float GetStartSpeed();
    void resetSpeed();
    void ChangeSpeed(float speed);
    void ChangeScrollSpeed(float multiplier, float duration);
    void AddScrollSpeed(float amount, float duration);
    float GetSpeedRate() const;
    bool changeGameSpeed(float rate);
    void UpdateMapSize();
    void SetMapZoom(float zoom, float duration);

    // New notes: field/Spawning.cpp

    GameObjectPool boxSquarePool, boxSquareLongPool;
    std::map<std::string, GameObjectPool, std::less<>> specialBoxPoolHash; ///< by tag; long notes: tag + "-long"
    ObjectRef boxSquarePrefab, boxSquareLongPrefab, boxSquareBonusPrefab, boxNumTxtPrefab;
    Objects defaulBoxPos; ///< one for each lane; the first one's height counts for all
    bool isSongDataSwap = false;
    bool opNoteLooksLikePlayer = false;
    float minTimeBetweenTwoNote = 0, minTimeBetweenTwoSpecialNote = 0;
    int spawnedNoteCount = 0;
    int notesInScreenCount = 0, notesPassedCount = 0, playerNotesPassedCount = 0;
    float lastPlayerNoteStartTime = -10, lastPlayerNoteEndTime = -10;
    struct LastOfLane {
        float startTime = -10, length = -10;
        NoteRef box; ///< may have become another note meanwhile
    };
    std::array<LastOfLane, LaneCount> laneLast; ///< of the player
    std::map<std::string, float, std::less<>> lastTaggedNoteTimes;
    NoteRef lastSpawnedBox;
    ObjectRef lastSpawnedNoteTransform;
    float lastSpawnedNoteScale = 0;

    void SpawnNotes();
    NoteRef CreateNote(const BoxRef& note, float startTime, float length, float size, bool isPlayerSide, int noteId,
                       const std::string& tag, int midi, bool isShown);
    ObjectRef TakeNoteObject(float length, int noteId, const std::string& tag, bool isPlayerSide);
    GameObjectPool& GetPoolGameObject(const std::string& tag, bool isLong);
    struct LanePoint {
        int lane;
        engine::Vec3 position;
    };
    LanePoint GetLaneSpawnPoint(int noteId, bool isDownToUp, bool isOpponent);
    virtual float GetPlacementTimeOffset();
    virtual ObjectRef GetBoxsContainer(bool isDownToUp);
    virtual const Objects& GetDefaultBoxPos(bool isDownToUp, bool isOpponent);
    virtual bool IsHasNoteDownToUp();
    virtual bool IsOpNoteSameWithPlayer() { return opNoteLooksLikePlayer; }
    void countBoxInScreen() { ++notesInScreenCount; }
    void countBoxPass(bool isPlayerNote);
    virtual void DisableTouchAndMissNoteEvents() {} ///< until songs have events on notes there are none
    void ToggleTestGroupNoteStatus() {}
    /// Short notes, tagged ones in the order of their tags, long ones: `visit(GameObjectPool& pool, bool isLong)`.
    template<class F> void ForEachPool(F visit)
    {
        visit(boxSquarePool, false);
        for (auto& [key, pool] : specialBoxPoolHash)
            visit(pool, key.ends_with("-long"));
        visit(boxSquareLongPool, true);
    }

    // Tap areas: field/TapAreas.cpp, field/NoteTheme.cpp

    ObjectRef tTapArea, tTapArea2; ///< the second one only where notes also go upwards
    engine::Vec3 tTapAreaPosition, tTapArea2Position;
    float tapAreaPositionY = 0, tapArea2PositionY = 0; ///< before the camera's fitting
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

    bool canTouchedNote = true;
    std::map<uint64_t, float> pausedAnimatorSpeeds; ///< by instance

    virtual void PauseGame();
    virtual void ResumeGame();
    void PauseTutorial();
    void ResumeTutorial();
    virtual void OnAudioOutputChanged(bool deviceChanged);
    void OnAudioChangeConfirmed();

    // Another place in the song: flow/Seeking.cpp

    void SeekToTime(float time);
    /// So many seconds ahead, with the notes.
    virtual void SkipTime(float seconds);
    void DebugSkipTime(float seconds);
    static void DebugSkipTimeStatic(float seconds);
    /// After a fright the player gets some of the song again. The music goes back first, at most to where it began.
    void RewindMusic();
    void RewindNotesAfterRollback();

    // Touches: judging/

    static constexpr float PERFECT_AREA_RATIO = 0.5f, GOOD_AREA_RATIO = 0.75f, COOL_AREA_RATIO = 0.9f;

    using Colliders = std::vector<engine::Ref<engine::BoxCollider2D>>;

    Objects heldBoxes; ///< by a finger, in the last frame
    std::array<int, 20> lastLaneByFinger;
    /// False after a long frame in which a finger did several things: the notes wait for the rest of them.
    bool KnowsAllTouches() const;
    Colliders preventTouchDownColliders, preventTouchUpColliders; ///< fingers in them mean something else
    ObjectRef lastPressedBoxObject;
    NoteRef lastHitPlayerBox;

    virtual void HandleTouch();
    virtual int GetLanePress(float x, bool isOpponent);
    virtual bool IsPressLine(float x, float y);
    virtual ObjectRef GetPerfectArea(bool isDownToUp);
    virtual engine::Vec3 GetPerfectAreaPosition(bool isDownToUp);
    virtual engine::Vec3 ToPerfectLine(engine::Vec3 position);
    float GetTouchAreaScale() const;
    /// The one to hit first. Valid until the next call.
    virtual const NoteList& FindBoxesAtTouch(engine::Vec3 position, bool onlyLong, bool forRelease);
    virtual bool IsTouchOnBox(engine::Vec3 position, NoteRef note, bool isLong, bool forRelease);
    virtual bool IsTouchNearBox(engine::Vec3 position, NoteRef note, bool isLong, bool forRelease);
    virtual bool IsTouchBlocked(const Colliders& colliders, engine::Vec3 position);
    virtual bool CanSlideToNote() { return true; }
    virtual void PressBox(NoteRef note, int finger, engine::Vec3 position, engine::Vec2 touchPoint);
    virtual void HoldBox(NoteRef note, int finger, engine::Vec3 position);
    virtual void ReleaseBox(NoteRef note, int finger);
    virtual void HandleEmptyPress(engine::Vec2 touchPoint, const Objects& touchedNotes, bool isSlide);
    virtual bool HasPlayerNoteOnScreen();
    bool HasMissedPlayerNote();
    void PushObjectPreventTouchDown(engine::Ref<engine::BoxCollider2D> collider);
    void PushObjectPreventTouchUp(engine::Ref<engine::BoxCollider2D> collider);
    void RemoveObjectPreventTouchDown(engine::Ref<engine::BoxCollider2D> collider);
    void RemoveObjectPreventTouchUp(engine::Ref<engine::BoxCollider2D> collider);

    // Where a note is
    virtual bool isTriggerPerfect(NoteRef note);
    virtual bool isTriggerExitBottom1(NoteRef note);
    virtual bool isTriggerEnterBottom1(NoteRef note);
    virtual bool isTriggerEnterTop(NoteRef note);
    virtual bool IsBoxPassTouchArea(NoteRef note);
    virtual bool IsBoxTouchLine(NoteRef note);
    virtual bool IsBoxOverLine(NoteRef note, float offset);
    virtual void OnBoxReachedPerfectLine(NoteRef note);

    // What follows from hits and misses
    virtual void TruePressButton(bool isOpponent);
    virtual void HandleTouchSuccessNote(NoteRef note);
    virtual void HandleEndTouchSuccessNote(NoteRef) {}
    virtual void HandleMissNote(NoteRef) {}
    virtual void MissNote(int lane, int damage, const std::string& tag);
    virtual void MissPressButton(int lane, bool isDownToUp);
    virtual void ApplyMiss(int lane, int damage, const std::string& tag);

    virtual void AutoPlay();
    virtual void StopAutoPlay();

    // Points: judging/Scoring.cpp

    static inline int SCORE_TOUCHED_PERFECT = 3, SCORE_TOUCHED_GOOD = 2, SCORE_TOUCHED_COOL = 1;

    int score = 0, combo = 0;
    int missCount = 0, perfectCount = 0, goodCount = 0, coolCount = 0, badCount = 0;
    MatchRecord currentGameActivity; ///< of this play
    std::shared_ptr<PlayerPPManager> playerPPSystem;

    virtual MatchRecord CurrentGameActivity() { return currentGameActivity; }
    virtual JudgementKind GetBoxTouchedState(NoteRef note);
    virtual JudgementKind PlayBoxTouchedEffectText(NoteRef note);
    void PlayBoxTouchedEffectTextByState(JudgementKind state);
    int GetScoreTouchedBonus(JudgementKind state) const;
    void AddScore(int points);
    virtual void updateScore(int newScore);
    float GetAccuracy() const;
    float GetPerfectPercent() const;
    int GetTopPercent() const;
    std::string GetRatingFC() const;
    virtual void OnUpdateAccuracy();
    int GetScoreBonusBySpeed() const;
    int GetScoreBonusByGameSpeed() const;

    // Health: judging/Health.cpp

    static inline bool notDie = false; ///< for testers
    float maxHealth = 0;
    float bfDamageReceivedRatio = 0;
    float damageReceivedWhenMissNote = 0, damageReceivedWhenPressWrongNote = 0;
    float hpBonusByLongNoteRatio = 1;
    float undyingUntilTime = 0; ///< position of the song

    virtual bool IsUnDying();
    void DecreaseHP(float amount, int minRemain);
    virtual void ResetHpReduceWhenMissNote(Difficulty difficulty);
    virtual void ResetHPReduceWhenPressWrongNote(Difficulty difficulty);
    float HealthShare() const; ///< that is left, 0 to 1
    virtual void OnUpdateHealthBar();
    virtual void LoadCustomCharacterHealthBar(CharacterRef player, CharacterRef opponent);

    // What a hit looks like: judging/Feedback.cpp, judging/TapFeedback.cpp

    ObjectRef touchEffectPrefab;
    engine::Ref<TextScoreBonusEffect> defaultTextScoreBonusEffect;
    std::map<std::string, GameObjectPool, std::less<>> touchEffectPoolHash, textScoreBonusEffectPoolHash;
    std::array<engine::Ref<TouchEffect>, LaneCount> loopTouchEffects, loopTouchEffectsDownToUp;
    engine::Vec3 scoreTextPosition, scoreTextScale{1, 1, 1};
    int textEffectSortingOrder = 120;
    int comboTurnIndex = 0, comboInTurnCount = 0;
    bool isComboInTurnAlive = true;

    virtual void addTouchEffect(NoteRef note, engine::Vec3 position, int lane, ObjectRef effectTemplate, bool remember);
    virtual void StartLoopTouchEffect(int lane, bool isDownToUp);
    virtual void StopLoopTouchEffect(int lane, bool isDownToUp);
    virtual void PlayTouchAnim(int lane, bool isDownToUp);
    virtual void PlayTouchAnimMiss(int lane, bool isDownToUp);
    virtual void StartLoopTouchAnim(int lane, bool isDownToUp);
    virtual void StopLoopTouchAnime(int lane, bool isDownToUp);
    virtual const TouchAnimations& GetListTouchEffect() { return listTouchEffect; }
    virtual void CheckAndShowComboInTurn(NoteRef note);
    virtual engine::Ref<TextScoreBonusEffect> SpawnTextScoreBonusEffect(engine::Ref<TextScoreBonusEffect> source);
    GameObjectPool& GetTextScoreBonusEffectPool(ObjectRef source);
    GameObjectPool& GetTouchEffectPool(ObjectRef source);
    virtual bool IsBoxDownToUp(NoteRef) { return false; }

    // Camera work: camera/

    static constexpr float DEFAULT_TIME_CAM_FOCUS_ANIMATION = 0.5f;

    float cameraFocusDuration = DEFAULT_TIME_CAM_FOCUS_ANIMATION;
    float timeSinceFocusChange = 0, focusSwitchInterval = 0, lastFocusChangeTime = 0;
    CharacterRef focusedCharacter;
    bool isFocusLocked = false, isFocusOnOpponent = true;
    bool isFocusingObject = false, isFollowingObject = false;
    ObjectRef focusedObject;
    float focusObjectDuration = -1; ///< no limit
    float focusObjectElapsed = 0;
    engine::Vec3 focusBackgroundOrigin, focusObjectOrigin;
    float hudZoom = 1;

    void SetCameraZoom(float zoom, float duration, engine::Ease ease);
    void AddCameraZoom(float fraction, float hudAmount, float duration);
    void SetMainCamZoom46(float size, float duration);
    void SetCameraHudZoom54(float zoom, float duration, engine::Ease ease);
    void AddCameraHudZoom54(float amount, float duration, float returnDuration, engine::Ease ease);
    void AddCameraHudZoom55(float amount, float duration, engine::Ease ease);
    void SetCameraSpeed55(float duration) { cameraFocusDuration = duration; }
    void AddCameraSpeed55(float amount) { cameraFocusDuration += amount; }
    void ScreenShake(std::string_view stage, std::string_view camera, bool position, bool rotation, bool scale);
    void ScreenShakePosition(std::string_view stage, std::string_view camera);
    void ScreenShakeRotation(std::string_view stage, std::string_view camera);
    void ScreenShakeScale(std::string_view stage, std::string_view camera);
    virtual void FocusCharacter(CharacterRef character); ///< none: the middle of the stage
    void LockFocusCharacter();
    void UnlockFocusCharacter() { isFocusLocked = false; }
    virtual void CheckFocusCharacterChange(NoteRef note);
    virtual void FocusObject(ObjectRef object);
    void FollowFocusedObject();
    void SetTimeCameraFocusObject(float seconds) { focusObjectDuration = seconds; }
    void StartSlowMotion();
    void FinishSlowMotion();
    void SetSlowMotionInTime(int seconds);

    // Animations of the stage: flow/StageAnimations.cpp

    engine::RoutineRef animationRoutine; ///< plays a row of them
    Objects playingAnimations;
    std::function<void()> afterAnimationAction;

    engine::Routine PlayAnimationObject(ObjectRef item);
    virtual void SkipAnimation();
    void SkipAnimationOld();
    engine::Routine PlayRemainingAnimations();

    // A lost play: ending/Revival.cpp, ending/GameOver.cpp

    ObjectRef gGameOver;

    virtual void PreGameOver();
    void StartPreGameOverAnimation();
    void OnPreGameOverFinished();
    void CheckAndShowRevivalPopup();
    virtual void Revival(bool half);
    void ResumeAfterRevival();
    void ResumeAfterReward();
    virtual void ResumeGameAndGetReward();
    void DebugGameOver();

    virtual void StartLoseSequence();
    virtual engine::Routine PlayLoseAnimations();
    void FinishLoseSequence();
    virtual void ShowGameOver();
    virtual void gameOver();

    // The end of the song: ending/SongEnd.cpp

    bool endsWithTutorialDialog = false;

    void EndSong();
    virtual engine::Routine PlayEndAnimations();
    virtual void FinishSongEnd();
    virtual void GoToWinResult();
    virtual void GoToResultScreen(PlayResult result);
    virtual void RecordGameResult(PlayResult result);
    void FillGameResult();
    void RecordFinishedGame();
    virtual void PushFinishedGameActivity();
    virtual void RecordChallengeFailure();
    static int GetRatingLevel(int clearPercent, std::string_view fullCombo, bool won, bool isBotPlay, bool isPractice);
    virtual void GrantSongCoins(PlayResult result);
    virtual int GetSongCoinBonus(PlayResult result);
    virtual int GetDefaultCoinBonus(Difficulty difficulty);
    virtual void GrantSongItemRewards(PlayResult result);
    virtual void SubmitPlayerPP(PlayResult result);
    float GetMaxSpeedRatio();
    void LogSongCompleteEvent();

    // Other songs and scenes: ending/Leaving.cpp

    std::shared_ptr<engine::SceneLoad> nextSceneLoad; ///< held back until AllowActiveScene

    virtual void NextLevel();
    void PreviousLevel();
    void ReplayLevel();
    engine::Routine ReloadPlaySceneRoutine();
    virtual void StartLoadNextLevel();
    void AllowActiveScene() override;
    void NextLevelCorFinish() { AllowActiveScene(); }
    virtual void GoToHome();
    virtual engine::Routine GoToHomeRoutine();
    void OnBtnNextClick();
    void OnBtnClearWeekClick();
    virtual void DebugNextGame(int index); ///< counts on from the first song after the last
    void DebugFreePlayGame() { DebugPlayIn(GameMode::FreePlay); }
    void DebugLandscapeGame() { DebugPlayIn(GameMode::FreePlayLandscape); }
    void DebugNoteUpGame() { DebugPlayIn(GameMode::FreePlayNoteUp); }
    void DebugShootingGame() { DebugPlayIn(GameMode::FreePlayShottingGame); }
    void DebugTwoJivlerGame() { DebugPlayIn(GameMode::TwoJivler); }
    void replay();
    virtual void ResetPlay();
    virtual void ResetNoteState(bool destroy);
    float safePositionY = 1000;

    engine::Ref<SkillContainerController> skillContainer;

protected: // the steps of the above, in the same files
    void PlayFrame();

    // start/
    engine::Routine PrepareShow();
    engine::Routine PrepareMusic(SongRef song);
    engine::Routine PrepareLooks();
    void PrepareField();
    engine::Routine LoadStage(SongRef song);
    engine::Routine LoadOwnStage(SongRef song);
    static SongRef ChosenSong();
    engine::Routine LoadChosenStage();
    engine::Routine LoadChosenMusic(SongRef song);
    engine::Routine WaitForMods();
    void EnterStage();

    MapRef songMap;              ///< the song's own stage, until its singers stand on the chosen one
    ObjectRef ownStartAnimation; ///< a downloaded song may bring one beside its stage

    // start/Cosmetics.cpp
    void UseHealthBar(ObjectRef source);
    engine::Routine PrepareVideo(engine::Ref<IStageVideo> video);
    bool IsPartOfAnimations(ObjectRef item) const;

    // start/Cast.cpp
    struct Role;
    engine::Routine LoadRole(Role role, MapRef songMap);
    engine::Routine EnterStage(Role role, ObjectRef chosen);
    void TakeFromSongMap(Role role, CharacterRef arriving);
    engine::Routine LoadPictures(std::vector<CharacterRef> characters);

    // field/Movement.cpp
    float HeightOf(const BoxBase& note);
    void TweenSpeed(float target, float duration);

    engine::Tween speedTween;

    // field/Spawning.cpp
    void SpawnNote(BoxRef note);
    bool IsMapped(const BoxBaseData& note) const;
    bool IsTooClose(const BoxBaseData& note, bool isMapped) const;
    void CutHeldNote(const LastOfLane& last, const BoxBaseData& next);
    bool IsOpponentNoteShown(const BoxBaseData& note) const;
    void ForgetLastNotes();
    std::function<void(ObjectRef)> NoteMaker();

    // field/TapAreas.cpp, field/NoteTheme.cpp
    ObjectRef PlaceTapArea(ObjectRef source, float height);
    ObjectRef TakeTapArea(ObjectRef source, float height);
    ObjectRef ReplaceTapArea(ObjectRef old, ObjectRef source);
    static void MoveDecorations(ObjectRef from, ObjectRef to);
    void UseTapArea(ObjectRef area, TouchAnimations& animations, engine::Ref<TapAreaController>& controller);
    void UseStageNotes();
    void UseNoteTheme(NoteThemeData& theme);
    void ApplyLaneColors();
    void OwnNoteTemplates();

    ObjectRef ownTemplates; ///< copies that carry the player's colours

    // flow/Pause.cpp
    void PauseStageVideos();
    void RestoreAnimators();

    // flow/Seeking.cpp
    void JumpTo(float time);

    // flow/StageAnimations.cpp
    engine::Routine PlayFigure(ObjectRef item);
    engine::Routine PlayVideo(ObjectRef item, engine::Ref<IStageVideo> video);

    // judging/
    void LetNotesPlay();
    engine::Vec3 PointOf(const engine::Touch& touch) const;
    void HoldOn(const std::vector<engine::Touch>& touches);
    void HandleFinger(const engine::Touch& touch, int index);
    void PressLane(const engine::Touch& touch, int index, engine::Vec3 point);
    bool HoldNotes(int index, engine::Vec3 point, Objects& notes);
    void LiftFinger(int index, engine::Vec3 point);
    Objects touchedBoxes, liftedBoxes; ///< in this frame
    std::vector<int> actingFingers;    ///< of this frame's touches those that do more than to hold on
    ObjectRef lastFoundBox;            ///< by a press, at this time
    double lastFoundTime = -1;
    double touchesKnownUntil = 0; ///< in the last frame
    NoteList notesAtTouch;

    engine::Ref<TouchEffect>& LoopEffect(int lane, bool isDownToUp);

    // ending/
    bool IsDeathOpen() const { return gameState == GameState::GAME_OVER && !isDeathAnswered; }
    bool AnswerDeath();
    bool BeginLeaving();
    void AddClosingDialog();
    void AddStageDialog(std::string_view path, Objects& animations);
    engine::Routine PlayClosingAnimations(Objects animations, std::function<void()> finish);
    static void ShowBanner();
    void KeepRating(DataTransaction& handed);
    static std::string ProgressionId();
    void RestartWith(const SongRef& song);
    void EnterSong(SongRef song);
    void DebugPlayIn(GameMode mode);
    void LeaveForHome();

    bool isDeathAnswered = false; ///< by a revival, or by giving up
    bool isLeaving = false;
};

} // namespace rvx
