// Prepares the song of a plate. Its opponent sings on the plate, and the rest of its stage is hidden.
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/video/VideoPlayer.h"
#include "engine/view/Camera.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/ChildFinder.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/modes/food/FoodGameController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/play/start/StartUp.h"
#include "game/progress/BoostEffectState.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

// Takes an opened plate to the point where its song can start. currentDisk must be set before the
// call, because the stage's dish and opponent are put on that plate. The table stays visible and
// usable until the loading is done.
Routine FoodGameController::PrepareLevel(SongRef song)
{
    isMapReady = false;
    songID = song->id;
    // ClearPlate hides the tap area instead of destroying it, so it is missing only until a first
    // song has got this far. A plate whose stage couldn't be entered doesn't count as a first
    // song.
    const bool isFirstSong = !tTapArea;
    if (!EnterStage(*song))
        co_return OnMapNotFound(song);
    co_await startUp.PrepareMusic(song);
    co_await startUp.PrepareLooks();
    const float health = healthBar->currentHealth; // read only now, because dishes can be eaten while the song loads
    startUp.PrepareField();
    SetUpHealth(isFirstSong, health);
    // A dish that was tapped during the loading is eaten first, or the display of the song would
    // appear over its film.
    co_await Until([this] { return !isEating; });
    // The plate may have been cleared during the waits above, and then there is no song to show.
    if (!currentDisk)
        co_return;
    ShowTable(false);
    pauseButton->SetActive(true);
    OnStartAnimationsFinished();
    // Set last, because PlayEatVideoRoutine takes it as the sign that a song can be started.
    isMapReady = true;
}

// Creates the stage of the song, but keeps it inactive, because only its data and its opponent are
// used. If there is no opponent, mapData stays set, so that ClearPlate can destroy the stage.
bool FoodGameController::EnterStage(const Song& song)
{
    const ObjectRef source = AssetDeliveryDownload::Instance().GetMap(song);
    if (!source)
        return false;
    mapData = Instantiate(source, background)->Get<MapData>();
    if (!mapData->opPlayer)
        return false;
    OnMapDataLoaded(mapData);
    Object& stage = mapData->GetObject();
    // Together with the factor in LoadOPPlayer, a stage of scale 1 ends at 0.5 * 0.75 = 0.375.
    stage.transform.SetLocalScale(stage.transform.LocalScale() * 0.5f);
    stage.SetActive(false);
    return true;
}

// Frees the plate before the base class reacts, because OpenDisk ignores taps as long as
// currentDisk is set.
void FoodGameController::OnMapNotFound(const SongRef& song)
{
    ClearPlate();
    GameController::OnMapNotFound(song);
}

void FoodGameController::OnMapDataLoaded(MapRef map)
{
    // A dish that belongs to the stage takes precedence over the default ones.
    if (!map->food)
        map->food = GetFood(listFoodDefault, *map);
    // The plate gets its own copy, because ApplyDifficultyConfig writes the health into it.
    // Otherwise the dish in the default list would change for later songs too.
    currentDisk->food = map->food ? std::make_shared<Food>(*map->food) : nullptr;
    map->listLoseAnimation = {&videoPlayerEndGame->GetObject()};
    map->listEndAnimation.clear();
    map->listStartAnimation.clear();
    map->videoPlayer = nullptr; // the music is played without a film
    // Replaces the stage's own values, so that the same rule holds from song to song, as the
    // health is carried over.
    map->enemyDamage = 0;
    map->hpReduceWhenPressWrong = 1;
}

// The cast

Routine FoodGameController::LoadMyPlayer(MapRef)
{
    // The singer at the table is used again for the next song, so ClearPlate destroys the opponent
    // and the stage, but not him.
    mapData->myPlayer = defaultPlayer;
    mapData->myPlayers = {defaultPlayer};
    co_await NextFrame();
}

Routine FoodGameController::LoadOPPlayer(MapRef)
{
    const CharacterRef opponent = mapData->opPlayer;
    mapData->opPlayers = {opponent};
    co_await opponent->LoadCharacterResource();
    Transform& stage = mapData->GetTransform();
    stage.SetLocalScale(stage.LocalScale() * 0.75f);

    Object& figure = opponent->GetObject();
    // Once it belongs to the plate, the opponent is no longer hidden by the inactive stage.
    figure.SetParent(&currentDisk->GetObject());
    figure.SetActive(true);
    ChildFinder::SetLayerRecursively(&figure, defaultPlayer->GetObject().layer);
    opponent->SetSortingOrder(21);
    opponent->SetPosition(currentDisk->GetTransform().Position() - Vec3{0, 0.2f, 0});
    // Read after the change of parent, because a local scale is relative to the parent. The figure
    // then starts with no height and springs up to this size.
    const Vec3 size = figure.transform.LocalScale();
    figure.transform.SetLocalScale({size.x, 0, size.z});
    Scale(opponent, size, 0.4f).Ease(Ease::OutBack);
    co_await NextFrame();
}

// The opponent belongs on the plate and the player at the table, so a swap that was chosen
// elsewhere is turned off.
void FoodGameController::ApplyCharacterSwap(SongRef) { ComingPlay::ins->isSwapCharacter = false; }

// The field

Routine FoodGameController::LoadNoteTheme()
{
    // The tap area of the previous song is still there, only hidden. It is taken out of the music
    // controller first, so that the controller doesn't keep a destroyed object.
    if (tTapArea) {
        musicController->Remove(tTapArea);
        DestroyNow(tTapArea);
    }
    // Emptied so that the notes of the previous song aren't taken for those of this one. What is
    // still null after the base class has loaded the theme gets the default.
    boxSquarePrefab = boxSquareLongPrefab = nullptr;
    co_await GameController::LoadNoteTheme();
    if (!boxSquarePrefab)
        boxSquarePrefab = boxSquarePrefabDefault;
    if (!boxSquareLongPrefab)
        boxSquareLongPrefab = boxSquareLongPrefabDefault;
}

// initGame calls this before there is a stage, and then there is no play to reset.
void FoodGameController::FitCameras()
{
    FitWindow();
    if (mapData)
        ResetPlay();
}

/// Adjusts the cameras to the window. In a wide window, the kitchen is shown larger, but the edge of the table stays
/// above the targets.
void FoodGameController::FitWindow()
{
    constexpr float Nearer = 0.27f;
    const float oldSize = mainCamera->size;
    // The sizes of the scene are kept from the first call. Later calls calculate from them, so
    // repeated fitting doesn't add up.
    if (designCameraSize == 0) {
        designCameraSize = oldSize;
        designMapSize = mapCamera->size;
    }
    fittedAspect = mainCamera->Aspect();
    fittedRoom = WidePlace::Room() * nearness;
    mainCamera->size = mainCameraBaseSize =
        GameConfig::DEFAULT_ORTHOGRAPHIC_SIZE / std::min(fittedAspect, GameConfig::MAX_DEVICE_ASPECT);
    KillTweens(mapCamera);
    // With a fittedRoom of 1, the size is divided by 1.27, so the kitchen looks 27 percent larger.
    // With 0, it isn't enlarged.
    mapCamera->size = mapCameraBaseSize = mapCameraSize =
        designMapSize * mainCameraBaseSize / designCameraSize / (1 + Nearer * fittedRoom);
    tapAreaPositionY = CalculateTapAreaPositionY();
    const Vec3 stageSize = background->transform.LocalScale();
    if (mainCameraBaseSize != oldSize)
        OnCameraSizeChanged(oldSize, mainCameraBaseSize);
    // Undoes any change that OnCameraSizeChanged made to the background's scale, since the map
    // camera was already fitted above.
    background->transform.SetLocalScale(stageSize);
    cameraSizeRatio = mainCameraBaseSize / designCameraSize;
    UpdateTapAreaPosition(0);
}

void FoodGameController::OnLateFrame()
{
    // Still zero until initGame has fitted the cameras for the first time.
    if (fittedAspect == 0)
        return;
    // While MoveToTable changes nearness, fittedRoom differs in each frame if the window has room
    // at the sides, so the cameras follow the movement from here.
    if (fittedAspect != mainCamera->Aspect() || fittedRoom != WidePlace::Room() * nearness)
        FitWindow();
    for (const Ref<WidePlace>& place : places)
        place->Arrange(fittedRoom);
}

/// In a wide window, moves Pip and the open plate to opposite sides of the notes. Plates at the sides stay where they
/// are.
void FoodGameController::MakeWayForNotes(const Disk& open)
{
    const Ref<WidePlace> plate = open.GetObject().Get<WidePlace>();
    const Ref<WidePlace> player = defaultPlayer->GetObject().Get<WidePlace>();
    if (!plate || !player)
        return;
    if (plate->place.x == 0)
        plate->StepTo(plateBesideNotes);
    // For a plate at the left, the player's x is mirrored. For the middle plate or one at the
    // right, it is used as it is. ClearPlate sends both back.
    player->StepTo({plate->place.x < 0 ? -playerBesideNotes.x : playerBesideNotes.x, playerBesideNotes.y});
}

// Health

void FoodGameController::ApplyDifficultyConfig(Difficulty difficulty)
{
    GameController::ApplyDifficultyConfig(difficulty);
    // Set after the call of the base class, so that the kitchen's values win over those of the
    // difficulty.
    bfDamageReceivedRatio = 0;
    maxHealth = float(GameConfig::MAX_HEALTH_FOOD_SONG);
    if (currentDisk->food)
        currentDisk->food->health = GetFoodHealth();
}

/// Returns the health that the dish restores: more for harder and faster songs.
int FoodGameController::GetFoodHealth() const
{
    // The speed is cut to a whole number: difficulty 2 at speed 1.5 gives 2 + 1 = 3 more than the
    // default.
    return int(ModeChoice::ins->gameDifficultMode) + GameConfig::DEFAULT_HEALTH_INCREASE_FOOD + int(GetSpeedRate());
}

/// Sets the health for a song. After the first song, the player keeps the health that is left.
void FoodGameController::SetUpHealth(bool isFirstSong, float health)
{
    healthBar->MAX_HEALTH = maxHealth;
    // With a health rate of 1, the run starts with half of MAX_HEALTH. Later songs go on with the
    // value that PrepareLevel read, which includes the dishes eaten during the loading.
    healthBar->currentHealth =
        isFirstSong ? BoostEffectState::GetHealthRate() * float(GameConfig::MAX_HEALTH) * 0.5f : health;
    healthBar->UpdateBar(true);
}

// The display

DESCRIBE(FoodGameUI)
{
    BASES(GameUI)
}

// Returns null between songs, and also if the running play isn't that of the kitchen.
SongRef FoodGameUI::ShownSong() const
{
    const Ref<FoodGameController> play = GameController::THIS.As<FoodGameController>();
    return play && play->currentDisk ? play->currentDisk->song : nullptr;
}

} // namespace rvx
