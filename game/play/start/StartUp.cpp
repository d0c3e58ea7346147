// Prepares a play, from the first frame of the scene to the countdown: the record of the play, its stage, singers,
// notes and music.
#include "game/play/start/StartUp.h"

#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/core/AppUtils.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/WeekStage.h"
#include "game/play/GameController.h"
#include "game/play/events/DataEventHandler.h"
#include "game/play/field/Movement.h"
#include "game/play/flow/Seeking.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/play/stage/AllModLoader.h"
#include "game/play/talk/TutorialController.h"
#include "game/stage/CastPlace.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/ScreenReady.h"

namespace rvx {

using namespace engine;

/// Logs the time since loading began, for developers who look for slow steps.
static void LogStep(std::string_view step)
{
    DebugLog::Log("Load time {} : {}", step, float(Time::RealNow()) - ComingPlay::ins->timeStartLoadGame);
}

void GameController::initGame(SongRef song, std::string, int)
{
    currentGameActivity = CreateGameActivity(song->id, song->week, song->weekId, ModeChoice::ins->gameDifficultMode);
    songID = song->id;
    isSongDataSwap = song->isDataSwap;
    isCustomSongPlay |= ComingPlay::ins->startTimeCustom > 0 || ComingPlay::ins->endTimeCustom > 0;
    DataTransaction::Instance().hasCustomSong = isCustomSongPlay;
    // otherwise a restart during loading would subtract the last song's points again
    DataTransaction::Instance().songScore = 0;
    LoadConfig();
    Start(this, PrepareLevel(song));
    if (song->id == Song::TutorialId && ModeChoice::ins->gameMode == GameMode::StoryMode)
        GetObject().Add<TutorialController>();
}

MatchRecord GameController::CreateGameActivity(std::string songId, int week, std::string weekId, Difficulty difficulty)
{
    auto record = std::make_shared<FinishedGameActivity>();
    record->SongId = std::move(songId);
    record->Week = week;
    record->WeekId = std::move(weekId);
    record->Difficulty = difficulty;
    return record;
}

void GameController::LoadConfig()
{
    LoadTapAreaPositionConfig();
    defaultBoxSpeed = GameConfig::DEFAULT_BOX_SPEED;
    LoadNoteTimeDelayConfig();
}

void GameController::LoadNoteTimeDelayConfig()
{
    if (IsHintWaiting())
        return; // a note waits for the player, and must stay within reach
    const bool isBluetooth = GameConfig::ADJUST_LATENCY_ENABLE >= 1 && AppUtils::HasBluetoothSound();
    DebugLog::Log("isConnectedBluetooth : {}", isBluetooth);
    const float before =
        std::exchange(noteTimeDelay, SettingController::GetTimeNoteDelay(isBluetooth ? "bluetooth" : ""));
    if (isGameStarted && noteTimeDelay < before)
        seeking.GoBack((before - noteTimeDelay) / 1000); // notes that were still to come must not be missed
}

Routine GameController::PrepareLevel(SongRef song)
{
    isMapReady = false;
    if (background)
        co_await startUp.LoadStage(song);
    if (!mapData || GetDefaultBoxPos(false, false).size() < LaneCount)
        co_return OnMapNotFound(song);
    LogStep("mapdata");
    co_await startUp.PrepareShow();
    co_await startUp.PrepareMusic(song);
    co_await startUp.PrepareLooks();
    startUp.PrepareField();
    LogStep("all level");
    OnLevelLoaded();
    startUp.AttachSkills();
    isMapReady = true;
}

/// Prepares what the stage shows before the song. The show continues while the rest loads.
Routine StartUp::PrepareShow()
{
    co_await ShowFirstStage(play.mapData);
    for (const CharacterRef& singer : {play.mapData->myPlayer, play.mapData->opPlayer, play.mapData->girlFriendPlayer})
        if (singer)
            singer->GetObject().SetActive(false);
    ScreenReady();
    co_await play.LoadCountDownIntro(play.mapData);
    play.SetUpStartAnimations();
    if (play.startAnimations.empty())
        play.OnStartAnimationsFinished();
}

/// The singers are loaded before the music, because MusicController asks whether they have their own voices.
Routine StartUp::PrepareMusic(SongRef song)
{
    if (const SongRef chosen = ChosenSong())
        co_await LoadChosenMusic(chosen);
    const SongRef played = chosenMusic ? chosenMusic : song;
    if (songMap)
        for (const CastPlace& place : CastPlaces)
            BringSingers(*play.mapData, *songMap, place);
    co_await play.LoadMyPlayer(songMap);
    co_await play.LoadGFPlayer(songMap);
    co_await play.LoadOPPlayer(songMap);
    LogStep("character");
    if (songMap)
        Destroy(&songMap->GetObject());

    play.musicController->Init(played, &play);
    if (play.musicController->levelData->isTutorialInstead) {
        // the tutorial's notes give no score for this song
        play.isCustomSongPlay = DataTransaction::Instance().hasCustomSong = true;
        ToastManager::Instance().showToast(Translated("Download failed"));
    }
    play.musicController->LoadMusic(played);
    play.PrepareNoteSortingOrder(play.musicController->levelData);
    play.focusSwitchInterval =
        float(GameConfig::NUM_BPM_CHANGE_FOCUS_CHARACTER) * 60 / float(play.musicController->bpm);
    DebugLog::Log(" time change focus num {} + bpm {} ", play.focusSwitchInterval, play.musicController->bpm);
    play.ApplyCharacterSwap(song);
    play.AddTick(play.mapData);
}

Routine StartUp::PrepareLooks()
{
    co_await play.LoadNoteTheme();
    co_await play.LoadCustomTouchEffect();
    co_await play.LoadCustomHealthBar(play.mapData);
    co_await play.LoadCustomComboText(play.mapData);
    co_await play.LoadComboTextEachTurn();
    play.LoadCustomCharacterHealthBar(play.mapData->myPlayer, play.mapData->opPlayer);
    play.SetUpTimeBar();
    co_await play.PreloadVideos();
}

/// The order matters: the speed depends on the distance that the notes move, and the pools depend on the speed.
void StartUp::PrepareField()
{
    const Vec3 designedScale = play.mapData->GetTransform().LocalScale();
    play.FitCameras();
    play.movement.CalculateDistanceMoving();
    play.movement.resetSpeed();
    play.RefreshTapAreaPosition();
    play.PreloadPools();
    WeekStage::ins->Forget();
    play.ApplyDifficultyConfig(ModeChoice::ins->gameDifficultMode);
    play.healthBar->onDie.Remove(&play); // some modes play several songs
    play.healthBar->onDie.Add(&play, [this] { play.PreGameOver(); });
    DataEventHandler::Enter(play.mapData->GetObject());
    // The stage only lists its own handlers, but the display and the field have some, too.
    play.mapData->listGameHealthChangeHandlers = FindAll<GameHealthChangeEventHandler>(true);
    play.healthBar->Reset(play.mapData);
    play.gameUI->UpdateScoreInfo();
    TakeGameOverOffStage(designedScale);
}

/// Moves the stage's own animation for a lost song out of the stage, so that it keeps its size, whatever size the
/// player has chosen for the stage.
void StartUp::TakeGameOverOffStage(Vec3 designedScale)
{
    const Ref<Animator> show = play.mapData->animCustomGameOver;
    if (!show)
        return;
    Transform& stage = play.mapData->GetTransform();
    const Vec3 chosenScale = stage.LocalScale();
    stage.SetLocalScale(designedScale);
    show->GetObject().SetParent(play.background->Parent());
    stage.SetLocalScale(chosenScale);
}

// The notes' looks and the difficulty

void GameController::PrepareNoteSortingOrder(Ref<LevelData> levelData)
{
    levelData->CalculateOffsetSortingOrderForEachNote(movement.GetStartSpeed());
}

void GameController::ApplyCharacterSwap(SongRef)
{
    if (ComingPlay::ins->isSwapCharacter)
        mapData->SwapCharacter();
}

void GameController::ApplyDifficultyConfig(Difficulty difficulty)
{
    struct Values {
        float damageRatio, gap, specialGap, health;
    };
    const MapDataConfig& map = mapData->mapDataConfig;
    const Values values[] = {
        {map.bfDamageReceivedRatioEasy, map.minTimeBetweenTwoNoteEasy, map.minTimeBetweenTwoSpecialNoteEasy,
         map.maxHealthEasy},
        {map.bfDamageReceivedRatioNormal, map.minTimeBetweenTwoNoteNormal, map.minTimeBetweenTwoSpecialNoteNormal,
         map.maxHealthNormal},
        {map.bfDamageReceivedRatioHard, map.minTimeBetweenTwoNoteHard, map.minTimeBetweenTwoSpecialNoteHard,
         map.maxHealthHard},
        {map.bfDamageReceivedRatioHell, map.minTimeBetweenTwoNoteHell, map.minTimeBetweenTwoSpecialNoteHell,
         map.maxHealthHell},
    };
    hpBonusByLongNoteRatio = GameConfig::HP_BONUS_BY_LONG_NOTE_RATIO;
    if (size_t(difficulty) < std::size(values)) {
        const Values& value = values[size_t(difficulty)];
        bfDamageReceivedRatio = value.damageRatio;
        minTimeBetweenTwoNote = value.gap;
        minTimeBetweenTwoSpecialNote = value.specialGap;
        maxHealth = value.health;
    }
    ResetHpReduceWhenMissNote(difficulty);
    ResetHPReduceWhenPressWrongNote(difficulty);
    mapData->mapDataConfigV2.GetCurrentConfig().ApplyTo(*mapData);
}

} // namespace rvx
