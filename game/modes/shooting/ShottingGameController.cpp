#include "game/modes/shooting/ShottingGameController.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/InterfaceTweens.h"
#include "engine/view/Camera.h"
#include "game/data/ByDifficulty.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/modes/shooting/GunController.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(ShottingGameController)
{
    BASES(GameController)
    FIELDS(gunContainerTrans, stall, dragHint, nearNoteMarginRatio)
    RUNTIME(gunController)
}

void ShottingGameController::OnFirstFrame()
{
    GameController::OnFirstFrame();
    if (ModeChoice::ins)
        ModeChoice::ins->gameMode = GameMode::FreePlayShottingGame;
}

// The gun

Routine ShottingGameController::PrepareLevel(SongRef song)
{
    co_await GameController::PrepareLevel(song);
    if (isMapReady)
        PlaceGun();
}

/// Returns the template of the chosen gun, or of the default gun if it doesn't exist, for example because it was chosen
/// in a newer version. So the song stays playable.
static Ref<Object> GunTemplate()
{
    const std::string folder = "Prefabs/Guns/";
    const Ref<Object> chosen = Resources::Template(folder + PlayerDataPrefs::currentGunId.Read());
    return chosen ? chosen : Resources::Template(folder + GameConfig::DEFAULT_GUN_ID);
}

void ShottingGameController::PlaceGun()
{
    const ObjectRef source = GunTemplate();
    if (!source)
        return;
    const ObjectRef gun = Instantiate(source, gunContainerTrans);
    gun->transform.SetPosition({});
    gun->transform.SetLocalScale({1, 1, 1});
    gunController = gun->Get<GunController>();
    const float reach = std::max(0.5f * mainCamera->size, defaulBoxPos.back()->transform.Position().x);
    gunController->SetGunPosXConfig(-reach, reach);
    UpdateTapAreaPosition(0);
    gun->SetActive(canStartGame); // if false, the gun appears after the start animations
}

void ShottingGameController::OnStartAnimationsFinished()
{
    GameController::OnStartAnimationsFinished();
    ShowStall(true);
}

void ShottingGameController::ShowGameOver()
{
    ShowGun(false);
    GameController::ShowGameOver();
}

void ShottingGameController::Revival(bool half)
{
    GameController::Revival(half);
    ShowStall(true);
}

void ShottingGameController::ShowGun(bool isShown)
{
    if (gunController)
        gunController->GetObject().SetActive(isShown);
}

// The stall is hidden during animations, because it would cover them.

Routine ShottingGameController::PlayStartAnimations()
{
    ShowStall(false);
    return GameController::PlayStartAnimations();
}

Routine ShottingGameController::PlayEndAnimations()
{
    ShowStall(false);
    return GameController::PlayEndAnimations();
}

Routine ShottingGameController::PlayLoseAnimations()
{
    ShowStall(false);
    return GameController::PlayLoseAnimations();
}

void ShottingGameController::ShowStall(bool isShown)
{
    stall->SetActive(isShown);
    ShowGun(isShown);
}

// The line

float ShottingGameController::CalculateTapAreaPositionY() { return GameConfig::SHOTTING_GAME_LINE_POS_Y; }

void ShottingGameController::LoadTapAreaPositionConfig()
{
    tapAreaPositionY = GameConfig::SHOTTING_GAME_LINE_POS_Y;
    tapArea2PositionY = GameConfig::PERFECT_LINE_POS_Y;
}

/// Makes the stall and the gun smaller in a wide window, which has less room below the line.
void ShottingGameController::FitStall()
{
    const float size = std::min(1.0f, cameraSizeRatio);
    stall->transform.SetLocalScale({size, size, 1});
    if (gunController)
        gunController->SetSize(size);
}

void ShottingGameController::UpdateTapAreaPosition(float duration)
{
    FitStall();
    if (gunController) {
        KillTweens(gunController->gunSightTrans);
        MoveWorldY(gunController->gunSightTrans, tapAreaPositionY * cameraSizeRatio, duration);
    }
    GameController::UpdateTapAreaPosition(duration);
}

/// Uses the default tap area with each theme, because this mode has one line instead of a target in each lane.
Routine ShottingGameController::LoadNoteTheme()
{
    mapData->tapArea = gDefaultTapArea;
    co_await GameController::LoadNoteTheme();
    tapAreaSprite = tTapArea->GetInChildren<SpriteRenderer>();
    if (tapAreaSprite)
        Sequence(tapAreaSprite).Append(Fade(tapAreaSprite, 0.2f, 1)).Append(Fade(tapAreaSprite, 1, 1)).Loops(-1);
}

// After the song

int ShottingGameController::GetDefaultCoinBonus(Difficulty difficulty)
{
    return ByDifficulty(difficulty, GameConfig::NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_EASY,
                        GameConfig::NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME,
                        GameConfig::NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HARD,
                        GameConfig::NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HELL);
}

Routine ShottingGameController::GoToHomeRoutine()
{
    co_await SecondsReal(GameConfig::ANIM_TIME);
    ModeChoice::ins->eventId.clear();
    ShowAdBefore(true, [] { engine::LoadScene(SCENE_MODE_SELECT()); });
}

} // namespace rvx
