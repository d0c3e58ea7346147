/// Runs the play of one song. Modes derive from it: the fields and virtual steps below are what they can change. Each
/// heading names the sources of its steps; how they work inside is the matter of the classes at the end.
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
    PAUSE_TUTORIAL, ///< the music waits, touches count
};

/// What a finger or a key plays: judging knows no other places.
struct PressedLane {
    int lane = -1;         ///< -1: beside all of them
    float x = 0;           ///< a finger also finds notes a little beside its lane
    bool isUpper = false;  ///< of two players: the one above, or on the right
    bool isInField = true; ///< elsewhere fingers hold notes, but press none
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

    static inline engine::Ref<GameController> THIS; ///< of the present play scene

    // The frame: GameController.cpp

    GameState State() const { return gameState; } ///< changed by flow/PlayState.h alone
    bool isPreparing() const { return gameState == GameState::PREPARING; }
    bool isPlaying() const { return gameState == GameState::PLAYING; }
    bool IsOver() const { return gameState == GameState::GAME_OVER || gameState == GameState::PRE_GAME_OVER; }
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
    void UnloadUnusedAssets();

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
    void LoadConfig();
    void LoadNoteTimeDelayConfig();
    virtual MatchRecord CreateGameActivity(std::string songId, int week, std::string weekId, Difficulty difficulty);
    virtual engine::Routine PrepareLevel(SongRef song);
    virtual void OnMapDataLoaded(MapRef) {}
    void PrepareNoteSortingOrder(engine::Ref<LevelData> levelData);
    virtual void ApplyCharacterSwap(SongRef song);
    virtual void ApplyDifficultyConfig(Difficulty difficulty);
    void PreloadPools();
    virtual void OnLevelLoaded() {}

    virtual void SetUpStartAnimations();
    void ClearStoryAnimations();
    virtual engine::Routine PlayStartAnimations();
    virtual void OnStartAnimationsFinished();

    // Cameras and lines of the field: field/FieldLayout.cpp

    engine::Vec3 topLinePosition, bottomLinePosition;
    ObjectRef topTransform, bottom1Transform;
    float mainCameraBaseSize = 0, mapCameraBaseSize = 0;
    float mapCameraSize = 1;   ///< at rest
    float cameraSizeRatio = 1; ///< against the size that the scene is laid out for
    float distanceMoving = 0;  ///< from a note's start to the tap area

    virtual void FitCameras();
    virtual void OnCameraSizeChanged(float oldSize, float newSize);
    virtual void SetUpMapLayers();
    virtual bool HasSingersBesideLanes() { return true; } ///< in windows that have room for them
    /// Width to height of what one player has of a screen.
    virtual float FieldAspect(float screenAspect) { return screenAspect; }
    /// After a change of the space that an advertisement leaves.
    void RefreshTapAreaPosition();

    // What the player has collected: start/Cosmetics.cpp

    engine::Ref<HealthBar> healthBar;
    engine::Ref<MusicTimeBar> timeBar; ///< none when the stage has one of its own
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

    /// Each takes the stage of the song itself when another one is played on.
    virtual engine::Routine LoadMyPlayer(MapRef songMap);
    virtual engine::Routine LoadGFPlayer(MapRef songMap);
    virtual engine::Routine LoadOPPlayer(MapRef songMap);
    virtual void AddTick(MapRef map);

    // The countdown: start/Countdown.cpp

    bool isGameStarted = false;
    engine::Event<> onGameStart;

    /// 1: the music has just been loaded. 0: the play goes on. 2: the music may still be loading.
    virtual void startGame(int mode);
    virtual engine::Routine PlayIntroZoom();
    void OnMusicStarted();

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
    float GetSongPosition();
    virtual void MoveNoteContainer();
    void RelayoutNotes();
    virtual engine::Vec3 GetBoxesContainerPosition(bool isDownToUp);

    // New notes: field/Spawning.cpp

    GameObjectPool boxSquarePool, boxSquareLongPool;
    std::map<std::string, GameObjectPool, std::less<>> specialBoxPoolHash; ///< by tag; long notes: tag + "-long"
    ObjectRef boxSquarePrefab, boxSquareLongPrefab, boxSquareBonusPrefab, boxNumTxtPrefab;
    Objects defaulBoxPos; ///< one for each lane; the first one's height counts for all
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
    virtual bool DoNotesRise(bool) { return isNoteDownToUp; } ///< to the lower or the upper tap area
    virtual bool IsOpNoteSameWithPlayer() { return opNoteLooksLikePlayer; }
    void DisableTouchAndMissNoteEvents(); ///< for modes in which no note may hurt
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

    virtual void PauseGame();
    virtual void ResumeGame();
    void OnAudioOutputChanged(bool deviceChanged);

    // Another place in the song: flow/Seeking.cpp

    /// So many seconds ahead, with the notes.
    virtual void SkipTime(float seconds);

    // Touches: judging/

    static constexpr float PERFECT_AREA_RATIO = 0.5f, GOOD_AREA_RATIO = 0.75f, COOL_AREA_RATIO = 0.9f;

    using Colliders = std::vector<engine::Ref<engine::BoxCollider2D>>;

    Objects heldBoxes; ///< by a finger, in the last frame
    ObjectRef lastPressedBoxObject;
    NoteRef lastHitPlayerBox;

    virtual void HandleTouch();
    /// What a finger in this place of the world plays.
    virtual PressedLane GetPressedLane(engine::Vec3 position);
    virtual int GetLanePress(float x, bool isOpponent);
    virtual bool IsPressLine(float x, float y);
    /// Where a finger that plays this lane comes down.
    virtual engine::Vec3 GetPressPoint(int lane, bool isOpponent);
    virtual ObjectRef GetPerfectArea(bool isDownToUp);
    virtual engine::Vec3 GetPerfectAreaPosition(bool isDownToUp);
    /// Whether who presses there can play the note at all.
    virtual bool IsForFinger(NoteRef note, const PressedLane& pressed);
    /// The one to hit first. Valid until the next call.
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
    virtual bool isTriggerExitBottom1(NoteRef note);
    bool isTriggerEnterBottom1(NoteRef note);
    bool isTriggerEnterTop(NoteRef note);
    bool IsBoxPassTouchArea(NoteRef note);
    bool IsBoxTouchLine(NoteRef note);
    bool IsBoxOverLine(NoteRef note, float offset);
    virtual void OnBoxReachedPerfectLine(NoteRef note);

    // What follows from hits and misses
    virtual void TruePressButton(bool isOpponent);
    virtual void HandleTouchSuccessNote(NoteRef note);
    virtual void HandleMissNote(NoteRef) {}
    /// A note that had been missed came once more, and was hit.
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
    MatchRecord currentGameActivity; ///< of this play
    std::shared_ptr<PlayerPPManager> playerPPSystem;

    MatchRecord CurrentGameActivity() { return currentGameActivity; }
    JudgementKind GetBoxTouchedState(NoteRef note);
    virtual JudgementKind PlayBoxTouchedEffectText(NoteRef note);
    virtual void updateScore(int newScore);
    void OnUpdateAccuracy();

    // Health: judging/Health.cpp

    static inline bool notDie = false; ///< for testers
    float maxHealth = 0;
    float bfDamageReceivedRatio = 0;
    float damageReceivedWhenMissNote = 0, damageReceivedWhenPressWrongNote = 0;
    float hpBonusByLongNoteRatio = 1;
    float undyingUntilTime = 0; ///< position of the song

    virtual bool IsUnDying();
    void ResetHpReduceWhenMissNote(Difficulty difficulty);
    void ResetHPReduceWhenPressWrongNote(Difficulty difficulty);
    virtual void OnUpdateHealthBar();
    void LoadCustomCharacterHealthBar(CharacterRef player, CharacterRef opponent);

    // What a hit looks like: judging/Feedback.cpp, judging/TapFeedback.cpp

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

    virtual void FocusCharacter(CharacterRef character); ///< none: the middle of the stage
    /// What is to be in the middle of the picture. A height of 0 leaves the stage's own.
    virtual engine::Vec3 GetFocusPoint(Character& character);
    virtual void CheckFocusCharacterChange(NoteRef note);
    void FocusObject(ObjectRef object);

    // Animations of the stage: flow/StageAnimations.cpp

    engine::RoutineRef animationRoutine; ///< plays a row of them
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
    virtual void DebugNextGame(int index); ///< counts on from the first song after the last
    void ResetPlay();
    virtual void ResetNoteState(bool destroy);
    float safePositionY = 1000;

    engine::Ref<SkillContainerController> skillContainer;

    // What others ask of every play. No mode changes it.

    float GetAccuracy() const;
    float GetPerfectPercent() const;
    int GetTopPercent() const;
    std::string GetRatingFC() const;
    float GetSpeedRate() const;
    float HealthShare() const; ///< that is left, 0 to 1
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
    void DebugSkipToNextEvent(); ///< of the song or of the stage, and a little before it
    void DebugGameOver();
    void DebugSwapCharacter();   ///< the singers exchange their parts
    void DebugChangeCharacter(); ///< others, or the player's own again, in a new play
    void DebugFreePlayGame();
    void DebugLandscapeGame();
    void DebugNoteUpGame();
    void DebugShootingGame();
    void DebugTwoJivlerGame();

    // How it works inside. Each subject has a header of its own.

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

private:
    void PlayFrame();
};

} // namespace rvx
