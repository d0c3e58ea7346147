/*
 * Passes questions and requests about the running play on to gameController. Apart from IsOpen(),
 * which tells whether that reference is set, the calls need it to be set already.
 */
#include "game/play/GameStatic.h"

#include "engine/object/Describe.h"
#include "game/play/GameController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"

namespace rvx {

using namespace engine;

DESCRIBE(GameStatic) { FIELDS(gameController) }

void GameStatic::OnCreated()
{
    ins = this;
    current = this;
}

bool GameStatic::IsOpen() const { return bool(gameController); }
Ref<BPMTick> GameStatic::Beat() const { return gameController->musicController; }
float GameStatic::Accuracy() const { return gameController->GetAccuracy(); }
float GameStatic::HealthShare() const { return gameController->HealthShare(); }
void GameStatic::Restart() { gameController->ReloadScene(); }

void GameStatic::ShowSingers()
{
    // A play without a health bar has nothing to redraw.
    if (Ref<HealthBar> bar = gameController->healthBar)
        bar->UpdateBar(true);
}

} // namespace rvx
