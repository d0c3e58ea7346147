/*
 * Keeps the song position by adding up frame times instead of following an audio track, so a level
 * can run its course in silence.
 */
#include "game/modes/charactertest/CharacterSimulatorMusicController.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/data/DebugLog.h"
#include "game/play/GameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(CharacterSimulatorMusicController)
{
    BASES(MusicController)
    RUNTIME(simulatedTime, isClockRunning)
}

void CharacterSimulatorMusicController::Init(SongRef song, Ref<GameController> play)
{
    MusicController::Init(song, play);
    const BoxRef last = levelData->boxes.empty() ? nullptr : levelData->boxes.back();
    // If the last note ends at 30 s, both times become 31; a level without notes ends once the
    // clock has passed 1 s.
    totalTimePlay = currentSong->endTime = (last ? last->EndTime() : 0) + 1;
}

void CharacterSimulatorMusicController::LoadMusic(SongRef)
{
    // There is no audio to wait for, so loading counts as complete at once.
    canStartGame = canGenerateNextNote = musicPlayer->isLoadCompleted = true;
    DebugLog::Log("SongAudioLoadFinished");
    gameController->startGame(1);
    beatIndex = idleBeatIndex = 0;
}

void CharacterSimulatorMusicController::OnFrame()
{
    MusicController::OnFrame();
    if (isClockRunning)
        simulatedTime += Time::Delta();
}

} // namespace rvx
