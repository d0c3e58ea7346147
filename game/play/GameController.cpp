#include "game/play/GameController.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/chart/MapData.h"
#include "game/core/FrameOrder.h"
#include "game/online/PlayerPPManager.h"

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(GameState, PREPARING, PLAYING, PAUSE, GAME_OVER, PRE_GAME_OVER, PAUSE_TUTORIAL)

DESCRIBE(GameController)
{
    FIELDS(musicController, mapData, background, healthBar)
    ORDER(FrameOrder::PlayController)
}

GameController::GameController() : playerPPSystem(std::make_shared<PlayerPPManager>())
{
    laneLastNoteStartTimes.fill(-10);
    laneLastNoteLengths.fill(-10);
    lastLaneByFinger.fill(-1);
}

GameController::~GameController() = default;

void GameController::OnCreated() { THIS = this; }
void GameController::OnFirstFrame() {}
void GameController::OnSceneDestroyed() {}

void GameController::OnFrame()
{
    if (isPlaying())
        PlayFrame();
    if (canTouchedNote && (isPlaying() || gameState == GameState::PAUSE_TUTORIAL))
        HandleTouch();
}

void GameController::PlayFrame()
{
    if (tTapArea)
        tTapAreaPosition = tTapArea->transform.Position();
    if (tTapArea2)
        tTapArea2Position = tTapArea2->transform.Position();
    timeUntilMusicStart -= Time::Delta();
    currentTimeMusic += Time::Delta();
    timeSinceFocusChange += Time::Delta();
    if (currentTimeMusic > timeWaitBeforStart) {
        UpdateSpawnHorizon();
        SpawnNotes();
        MoveNoteContainer();
        if (musicController->CheckEndSong())
            EndSong();
    }
    if (timeSinceFocusChange > focusSwitchInterval)
        FocusCharacter(focusedCharacter == mapData->myPlayer ? mapData->opPlayer : mapData->myPlayer);
}

void GameController::OnLateFrame()
{
    if (isPlaying() || gameState == GameState::PAUSE_TUTORIAL)
        FollowFocusedObject();
}

} // namespace rvx
