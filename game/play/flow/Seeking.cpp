// Jumps to another place in the song. The notes follow by themselves; what the stage does at certain times is made up
// for.
#include "engine/object/World.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/triggers/TimeMusicTrigger.h"
#include "game/stage/IStageVideo.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

constexpr float ReplayStep = 1 / 60.0f; ///< not the frame's: in a pause that is 0

void GameController::JumpTo(float time)
{
    musicController->SetTimePlayMusic(time);
    if (!isPlaying() && gameState != GameState::PAUSE_TUTORIAL) // a countdown comes, in which notes travel
        timeUntilMusicStart = timeMoving;
    ForEachPool([](GameObjectPool& pool, bool) { pool.ReleaseAll(); });
    heldBoxes.clear();
    UpdateSpawnHorizon();
    MoveNoteContainer();
}

void GameController::SeekToTime(float time)
{
    ForgetLastNotes();
    JumpTo(time);
    musicController->DebugSeekNoteToTime(time);
    const std::vector<Ref<TimeMusicTrigger>> triggers = FindAll<TimeMusicTrigger>();
    for (float at = ReplayStep; at - ReplayStep < time; at += ReplayStep)
        for (const Ref<TimeMusicTrigger>& trigger : triggers)
            trigger->DebugCheckAndTrigger(at);
}

void GameController::SkipTime(float seconds)
{
    const float time = GetSongPosition() + seconds;
    JumpTo(time);
    musicController->SkipNoteToTime(time);
    const std::vector<Ref<TimeMusicTrigger>> triggers = FindAll<TimeMusicTrigger>();
    for (float at = 0; at < time; at += ReplayStep)
        for (const Ref<TimeMusicTrigger>& trigger : triggers)
            trigger->CheckAndTrigger(at);
}

void GameController::DebugSkipTime(float seconds)
{
    SkipTime(seconds);
    for (const Ref<IStageVideo>& video : mapData->GetObject().AllInChildren<IStageVideo>())
        if (video->IsPlaying()) {
            video->Stop();
            video.As<Component>()->GetObject().SetActive(false);
        }
}

void GameController::DebugSkipTimeStatic(float seconds)
{
    if (THIS)
        THIS->SkipTime(seconds);
}

// Back after a fright

void GameController::RewindMusic()
{
    const float before = GetSongPosition(), target = before - GameConfig::TIME_MUSIC_ROLLBACK_AFTER_REVIVAL;
    musicController->SetTimePlayMusic(std::max(target, musicController->currentSong->startTime));
    const float back = before - GetSongPosition();
    for (const Ref<IStageVideo>& video : mapData->GetObject().AllInChildren<IStageVideo>())
        if (!video->IsOnline() && &video.As<Component>()->GetObject() != mapData->videoPlayer.Get())
            video->SetTime(std::max(0.0f, video->GetTime() - back));
}

/// They go up again and travel once more before the music starts.
void GameController::RewindNotesAfterRollback()
{
    timeUntilMusicStart = timeMoving;
    UpdateSpawnHorizon();
    MoveNoteContainer();
    undyingUntilTime = GetSongPosition() + GameConfig::TIME_UNDYING_AFTER_REVIVAL;
    musicController->beatIndex = 0;
}

} // namespace rvx
