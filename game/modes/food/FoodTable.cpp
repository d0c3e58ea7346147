// The table between the songs: puts songs on the plates, opens the plates, and lets Pip eat the dishes.
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "engine/base/Settings.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/ChildFinder.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongEntry.h"
#include "game/levels/SongRun.h"
#include "game/modes/food/FoodGameController.h"
#include "game/play/ending/Leaving.h"
#include "game/play/flow/InGameAnimationControl.h"
#include "game/play/flow/PlayState.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/ScreenReady.h"

#include <cmath>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(FoodGameController)
{
    BASES(GameController)
    FIELDS(boxSquarePrefabDefault, boxSquareLongPrefabDefault, disks, defaultPlayer, videoPlayerEat, videoPlayerEnter)
    FIELDS(videoPlayerEndGame, listFoodDefault, pauseButton, playObjects, tableObjects, dishCount)
    FIELDS(playerBesideNotes, plateBesideNotes, helping)
    RUNTIME(currentDisk, songAssignCount, isEating)
    CALLABLE(DebugNextGame)
}

// Sets up the whole dinner, not one song. The song given here serves for the activity and as the
// first ID; the songs that are played come from the plates through OpenDisk.
void FoodGameController::initGame(SongRef song, std::string, int)
{
    SongRun::ins->ReplaySong(); // resets the points and revivals of earlier plays
    currentGameActivity = CreateGameActivity(song->id, song->week, song->weekId, ModeChoice::ins->gameDifficultMode);
    songID = song->id;
    LoadConfig();
    ChildFinder::SetLayerRecursively(defaultPlayer->GetObject().Parent(), "Map");
    places = defaultPlayer->GetObject().Parent()->AllInChildren<WidePlace>();
    FitCameras();
    // The count belongs to one dinner, while the best score is stored beyond it.
    DataTransaction::Instance().totalDisk = 0;
    ScreenReady();
    if (RandomDisks()) {
        animationRoutine = Start(this, PlayStartAnimations());
    } else {
        ToastManager::Instance().showToast(Translated("Download failed"));
        GoToHome();
    }
}

// The first film

Routine FoodGameController::PlayStartAnimations()
{
    gameUI->StartAnimation();
    co_await PlayFilm(videoPlayerEnter);
    OpenTable();
}

// Both ways out of the first film lead here: its end and SkipAnimation.
void FoodGameController::OpenTable()
{
    OnStartAnimationsFinished();
    gameUI->HideSkipButton();
    ShowTable(true);
    MoveToTable();
}

/// Moves everything from its place in the last picture of the first film to its place in the window.
void FoodGameController::MoveToTable()
{
    constexpr float Time = 0.9f;
    // Changes only the number. OnLateFrame notices the difference and fits the cameras and places
    // to it.
    Change(this, &FoodGameController::nearness, 1, Time).Ease(Ease::InOutCubic);
}

void FoodGameController::SkipAnimation()
{
    Object& film = videoPlayerEnter->GetObject();
    // Once the first film is over, the base class decides what skipping means.
    if (!film.IsActive())
        return GameController::SkipAnimation();
    // The routine must be stopped before the film is hidden, or it could go on after the film and
    // open the table a second time.
    Stop(animationRoutine);
    film.SetActive(false);
    OpenTable();
}

Routine FoodGameController::PlayFilm(FilmRef film)
{
    // Reset before each showing, because the film of eating is needed again for the next dish.
    film->GetObject().GetOrAdd<InGameAnimationControl>()->isPlayed = false;
    co_await PlayAnimationObject(&film->GetObject());
}

void FoodGameController::ShowTable(bool isShown)
{
    // The two groups are opposites, so one call switches between table and song. The number of
    // dishes is refreshed each time.
    for (const ObjectRef& object : tableObjects)
        object->SetActive(isShown);
    for (const ObjectRef& object : playObjects)
        object->SetActive(!isShown);
    ShowDishCount();
}

std::string FoodGameController::DishLine()
{
    return Format(Translated("\nDisk:{0} - <color=#FBEF73>Best : {1}</color>"), DataTransaction::Instance().totalDisk,
                  TextUtil::FormatScore(PlayerDataPrefs::GetHighScore(GameMode::Food, MostDishes)));
}

// Cuts off the line break at the start of DishLine, so a translation of that text must keep it as
// its first character.
void FoodGameController::ShowDishCount() { dishCount->SetText(DishLine().substr(1)); }

// Songs for the plates

/// Puts a song on each plate. Returns false if there are no songs.
bool FoodGameController::RandomDisks()
{
    songPool = SongCatalog::ins->songData->ListSongOffline();
    if (songPool.empty())
        return false;
    for (const DiskRef& disk : disks)
        AssignRandomSong(*disk);
    return true;
}

/// Puts a random song on the plate. Also changes the difficulty of the next play, whichever plate that is.
void FoodGameController::AssignRandomSong(Disk& disk)
{
    // Songs are drawn without being put back, so none is drawn twice from one filling. A refilled
    // pool can again contain songs that are still on other plates. RandomDisks has made sure that
    // the list of offline songs isn't empty.
    if (songPool.empty())
        songPool = SongCatalog::ins->songData->ListSongOffline();
    const auto drawn = songPool.begin() + ptrdiff_t(SharedRandom().Index(songPool.size()));
    // Copied before the erasure, which makes the iterator invalid. The plate then has its own
    // song, independent of the catalogue.
    disk.song = std::make_shared<Song>(**drawn);
    songPool.erase(drawn);
    constexpr int Difficulties = 3;
    // The difficulties take turns: counts 0, 1, 2, 3 give 0, 1, 2, 0. Songs that OpenDisk rejects
    // move the count on too.
    ModeChoice::ins->SetDifficultyForNextPlay(Difficulty(songAssignCount++ % Difficulties));
    disk.onClick = [this](DiskRef clicked) { OnDiskClicked(clicked); };
}

// Taps

void FoodGameController::OnDiskClicked(DiskRef disk)
{
    // False while a dish is being eaten, so taps are ignored until its film is over.
    if (!canStartGame)
        return;
    const bool isCountingDown = isGameStarted && isPreparing();
    // A dish can be eaten at the table, even while another plate's song is loading, but not during
    // a song, its countdown or a pause. In those cases the tap goes to OpenDisk, which does
    // nothing while a plate is open.
    if (disk->hasFood() && !isPlaying() && !isCountingDown && !IsPaused())
        EatFood(disk);
    else
        OpenDisk(disk);
}

/// Returns false if the stage of the song has no opponent, because it has only the player or brings its own game.
/// Returns true if the stage isn't loaded yet.
static bool HasOpponent(const Song& song)
{
    const Ref<Object> map = AssetDeliveryDownload::Instance().GetMap(song);
    const Ref<MapData> stage = map ? map->Get<MapData>() : nullptr;
    // A stage that isn't loaded gets the benefit of the doubt, and EnterStage checks it again
    // after the download.
    return !map || (stage && stage->opPlayer);
}

void FoodGameController::OpenDisk(DiskRef disk)
{
    if (currentDisk || !disk->canOpen())
        return;
    // Draws other songs until one has an opponent. The limit, the number of songs in the
    // catalogue, ends the search even if none fits; EnterStage then refuses the stage.
    for (size_t left = SongCatalog::ins->songData->listSong.size(); left > 0 && !HasOpponent(*disk->song); --left)
        AssignRandomSong(*disk);
    // Set before the routine starts, so that a second tap can't open another plate during the
    // download.
    currentDisk = disk;
    disk->OpenAnim();
    MakeWayForNotes(*disk);
    Start(this, EnsureSongMapRoutine(disk));
}

Routine FoodGameController::EnsureSongMapRoutine(DiskRef disk)
{
    const SongRef song = disk->song;
    if (!song->isIncludeInBuild) {
        SceneLoading::Instance()->StartLoading();
        auto fetch = std::make_shared<SongFetch>();
        co_await FetchSong(song, fetch);
        SceneLoading::Instance()->EndLoading();
        // Without the song's files, the plate is covered again and can be tapped for another try.
        // The loading display has already ended by then.
        if (!fetch->isThere)
            co_return ClearPlate();
    }
    // The song is captured by value, because this routine can be over before the ad is.
    ShowAdBefore(true, [this, song] { Start(this, PrepareLevel(song)); });
}

// Dishes

std::shared_ptr<Food> FoodGameController::GetFood(const Foods& foods, const MapData& map)
{
    // Without a dish, the song can still be played, but its plate restores no health.
    if (!map.opPlayer || foods.empty())
        return nullptr;
    if (!map.opPlayer->isCustomHealthBarColor)
        return foods[SharedRandom().Index(foods.size())];
    const Color wanted = map.opPlayer->healthBarColor;
    auto distance = [&wanted](const std::shared_ptr<Food>& food) {
        // The distance ignores the opacity. For a wanted (1, 0, 0), a dish of (0.8, 0.1, 0) is
        // about 0.22 away and one of (0, 1, 0) about 1.41, so the first is chosen. If two are
        // equally near, the earlier one in the list wins.
        return std::hypot(food->color.r - wanted.r, food->color.g - wanted.g, food->color.b - wanted.b);
    };
    const std::shared_ptr<Food> closest = *std::ranges::min_element(foods, {}, distance);
    DebugLog::Log("ClosestColor {} target {} colordiff {}", foods.size(),
                  fmt::format("({}, {}, {})", wanted.r, wanted.g, wanted.b), distance(closest));
    return closest;
}

// Counts the dish at the tap, but restores the health only when the dish has reached the player.
// isEating holds back PrepareLevel, and canStartGame blocks further taps, until
// PlayEatVideoRoutine resets both.
void FoodGameController::EatFood(DiskRef disk)
{
    DebugLog::Log("OnEatFood");
    canStartGame = false;
    isEating = true;
    const int eaten = ++DataTransaction::Instance().totalDisk;
    // Stored at once, because many players leave before the result screen.
    if (PlayerDataPrefs::TrySetHighScore(GameMode::Food, MostDishes, eaten))
        StoredSettings().Save();
    ShowDishCount();
    // The picture is taken over before the plate is closed, since the film needs it afterwards.
    helping->SetSprite(disk->sprFood->sprite);
    MoveWorld(disk->sprFood, defaultPlayer->GetTopPosition() - Vec3{0, 3, 0}, 0.5f).OnComplete([this, disk] {
        disk->Close();
        if (disk->food)
            healthBar->currentHealth += float(disk->food->health);
        healthBar->UpdateBar(false);
        Start(this, PlayEatVideoRoutine());
    });
}

Routine FoodGameController::PlayEatVideoRoutine()
{
    AudioManager2::Instance().PauseBGM();
    // The player is hidden during the film, in which he is seen eating, and returns afterwards.
    defaultPlayer->GetObject().SetActive(false);
    co_await PlayFilm(videoPlayerEat);
    defaultPlayer->GetObject().SetActive(true);
    AudioManager2::Instance().PlayBGM();
    // Lets a waiting PrepareLevel go on, so the player must be visible again before this.
    isEating = false;
    canStartGame = true;
    if (currentDisk && isMapReady && !isGameStarted) // its music was loaded while the dish was eaten
        startGame(1);
}

// After a song

void FoodGameController::GoToWinResult()
{
    // Kept here, because ClearPlate sets currentDisk to null.
    const DiskRef disk = currentDisk;
    // The dish must be on the plate before ClearPlate, which would otherwise cover it. The new
    // song is for the next opening, after the dish is eaten.
    disk->ShowFood();
    ClearPlate();
    AssignRandomSong(*disk);
}

/// Ends the song of the current plate and shows the table again. Covers the plate if there is no dish on it.
void FoodGameController::ClearPlate()
{
    if (currentDisk && !currentDisk->hasFood())
        currentDisk->Close();
    currentDisk = nullptr;
    for (const Ref<WidePlace>& place : places)
        place->StepBack();
    // Null if no stage was ever created, for example if the first download fails. Then there is
    // nothing to take down.
    if (mapData) {
        ResetNoteState(false);
        RemoveTick(mapData);
        musicController->Add(&defaultPlayer->GetObject());
        // LoadOPPlayer moved the opponent to the plate, so it wouldn't disappear together with the
        // stage.
        if (mapData->opPlayer)
            Destroy(&mapData->opPlayer->GetObject());
        Destroy(&mapData->GetObject());
        musicController->SetTimePlayMusic(0);
        musicController->SetCanStartGame(false);
        musicController->Dispose();
    }
    state.StartAnew();
    isGameStarted = isMapReady = false;
    pauseButton->SetActive(false);
    // Only hidden, because PrepareLevel recognises later songs by its existence. LoadNoteTheme
    // replaces it.
    if (tTapArea)
        tTapArea->SetActive(false);
    ShowTable(true);
}

void FoodGameController::ResumeGame()
{
    // Only an open plate without a dish has a song to resume. At the table, just the pause ends.
    if (currentDisk && !currentDisk->hasFood())
        return GameController::ResumeGame();
    ShowTable(true); // the settings may have shown the display of the song again
    state.EndPause();
}

// The end of the run

void FoodGameController::Revival(bool half)
{
    GameController::Revival(half);
    // The film must play again at the next death.
    videoPlayerEndGame->GetObject().GetOrAdd<InGameAnimationControl>()->isPlayed = false;
}

void FoodGameController::GoToResultScreen(PlayResult)
{
    // Lets only the first call through, so the result isn't recorded twice.
    if (!leaving.BeginLeaving())
        return;
    // The given result is ignored: a dinner is recorded as a win however it ended.
    RecordGameResult(PlayResult::WIN);
    LoadScene(std::string(SCENE_FOOD_GAME_RESULT));
}

Routine FoodGameController::GoToHomeRoutine()
{
    // Waits in real time, so that leaving also works while the time of the game stands still.
    co_await SecondsReal(GameConfig::ANIM_TIME);
    ShowAdBefore(true, [] { engine::LoadScene(SCENE_MODE_SELECT()); });
}

// Puts the chosen song on the first plate that can be opened and then acts like a tap, so the
// usual checks apply and OpenDisk may still replace a song without an opponent. Does nothing if
// the index is unknown, a plate is open or none can be opened.
void FoodGameController::DebugNextGame(int index)
{
    const SongRef song = SongCatalog::ins->GetSongByIndex(index);
    const auto covered = std::ranges::find_if(disks, [](const DiskRef& disk) { return disk->canOpen(); });
    if (!song || currentDisk || covered == disks.end())
        return;
    (*covered)->song = std::make_shared<Song>(*song);
    (*covered)->OnClick();
}

} // namespace rvx
