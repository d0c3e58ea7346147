/*
 * Passes the presses of buttons on to the play. The play is looked up again for each press, so no
 * reference to it can become stale between two presses. Handlers without arguments just name a
 * GameController method, which Tell calls; those that need an argument or a further step do their
 * own lookup.
 */
#include "game/debug/commands/InGameDebugController.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/levels/SongRun.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/play/hud/HealthBar.h"

namespace rvx {

using namespace engine;

DESCRIBE(InGameDebugController)
{
    FIELDS(inputFieldNextGameIndex)
    CALLABLE(DebugSwapCharacter, DebugFreePlayGame, DebugLandscapeGame, DebugNoteUpGame, DebugShootingGame)
    CALLABLE(DebugTwoJivlerGame, DebugNextGame, DebugSkipTime, DebugSkipToNextEvent, DebugGameOver, DebugEndGame)
    CALLABLE(DebugChangeCharacter)
}

/// Returns the running play, or null until its stage is loaded.
static Ref<GameController> Play()
{
    // A play without mapData counts as no play, so handlers never reach one that is still loading
    // its stage.
    const Ref<GameController> play = GameStatic::ins ? GameStatic::ins->gameController : nullptr;
    return play && play->mapData ? play : nullptr;
}

void InGameDebugController::Tell(void (GameController::*what)())
{
    // The inner parentheses are needed, because a call binds more tightly than the operator `.*`.
    if (Ref<GameController> play = Play())
        ((*play).*what)();
}

void InGameDebugController::DebugFreePlayGame() { Tell(&GameController::DebugFreePlayGame); }
void InGameDebugController::DebugLandscapeGame() { Tell(&GameController::DebugLandscapeGame); }
void InGameDebugController::DebugNoteUpGame() { Tell(&GameController::DebugNoteUpGame); }
void InGameDebugController::DebugShootingGame() { Tell(&GameController::DebugShootingGame); }
void InGameDebugController::DebugTwoJivlerGame() { Tell(&GameController::DebugTwoJivlerGame); }
void InGameDebugController::DebugSkipToNextEvent() { Tell(&GameController::DebugSkipToNextEvent); }
void InGameDebugController::DebugGameOver() { Tell(&GameController::DebugGameOver); }
// Calls EndSong directly; the other handlers that use Tell name methods made for debugging.
void InGameDebugController::DebugEndGame() { Tell(&GameController::EndSong); }
void InGameDebugController::DebugChangeCharacter() { Tell(&GameController::DebugChangeCharacter); }

void InGameDebugController::DebugSwapCharacter()
{
    Tell(&GameController::DebugSwapCharacter);
    // The bar is updated after the swap, so it can show the new sides. Tell doesn't hand out the
    // play it found, hence the second lookup.
    if (Ref<GameController> play = Play(); play && play->healthBar)
        play->healthBar->UpdateBar(true);
}

void InGameDebugController::DebugSkipTime(int seconds)
{
    // Tell only takes methods without parameters, so the seconds can't go through it.
    if (Ref<GameController> play = Play())
        play->DebugSkipTime(float(seconds));
}

void InGameDebugController::DebugNextGame()
{
    // An empty field or text that is no whole number gives no index, and the press has no effect.
    const std::optional<int> index = ParseInt(inputFieldNextGameIndex->Text());
    if (!index)
        return;
    // A loaded play changes the song itself. Without one, also while a stage is still loading,
    // SongRun goes to the level.
    if (Ref<GameController> play = Play())
        play->DebugNextGame(*index);
    else
        SongRun::ins->GoToLevel(*index);
}

} // namespace rvx
