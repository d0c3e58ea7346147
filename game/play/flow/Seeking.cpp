// Jumps to another position in the song. The notes follow by themselves. Events that the jump has passed are applied at
// once. If the stage changes during the song, it is changed first, because events act on the objects of the current
// stage.
#include "game/play/flow/Seeking.h"

#include "engine/object/World.h"
#include "engine/video/VideoPlayer.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/events/DataEventHandler.h"
#include "game/play/field/Movement.h"
#include "game/play/field/Spawning.h"
#include "game/play/music/MusicController.h"
#include "game/play/stage/AllModLoader.h"
#include "game/play/triggers/TimeMusicTrigger.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

constexpr float ReplayStep = 1 / 60.0f; ///< seconds; a fixed step, because the length of a frame is 0 during a pause

void Seeking::JumpTo(float time)
{
    play.musicController->SetTimePlayMusic(time);
    // a countdown follows, and then notes move before the music starts
    if (!play.isPlaying() && !play.IsHintWaiting())
        play.timeUntilMusicStart = play.timeMoving;
    play.ForEachPool([](GameObjectPool& pool, bool) { pool.ReleaseAll(); });
    play.heldBoxes.clear();
    play.movement.UpdateSpawnHorizon();
    play.MoveNoteContainer();
}

void Seeking::ApplySkippedEvents(float time)
{
    if (const Ref<AllModLoader> stages = play.mapData->allModLoader.As<AllModLoader>())
        stages->FollowJump();
    if (const Ref<DataEventHandler> events = DataEventHandler::ins)
        events->JumpTo(time);
}

void GameController::SeekToTime(float time)
{
    spawning.ForgetLastNotes();
    seeking.JumpTo(time);
    musicController->DebugSeekNoteToTime(time);
    const std::vector<Ref<TimeMusicTrigger>> triggers = FindAll<TimeMusicTrigger>();
    for (float at = ReplayStep; at - ReplayStep < time; at += ReplayStep)
        for (const Ref<TimeMusicTrigger>& trigger : triggers)
            trigger->DebugCheckAndTrigger(at);
    seeking.ApplySkippedEvents(time);
}

void GameController::SkipTime(float seconds)
{
    const float time = GetSongPosition() + seconds;
    seeking.JumpTo(time);
    musicController->SkipNoteToTime(time);
    const std::vector<Ref<TimeMusicTrigger>> triggers = FindAll<TimeMusicTrigger>();
    for (float at = 0; at < time; at += ReplayStep)
        for (const Ref<TimeMusicTrigger>& trigger : triggers)
            trigger->CheckAndTrigger(at);
    seeking.ApplySkippedEvents(time);
}

void GameController::DebugSkipTime(float seconds)
{
    SkipTime(seconds);
    for (const Ref<VideoPlayer>& video : mapData->GetObject().AllInChildren<VideoPlayer>())
        if (video->IsPlaying()) {
            video->Stop();
            video->GetObject().SetActive(false);
        }
}

void GameController::DebugSkipTimeStatic(float seconds)
{
    if (THIS)
        THIS->SkipTime(seconds);
}

void GameController::DebugSkipToNextEvent()
{
    const Ref<DataEventHandler> events = mapData ? mapData->GetObject().GetInChildren<DataEventHandler>(true) : nullptr;
    const NoteEventData* event = events ? events->GetNextEvent() : nullptr;
    if (!event)
        return;
    const float now = GetSongPosition();
    float next = DataEventHandler::MomentOf(*event);
    for (const Ref<TimeMusicTrigger>& trigger : FindAll<TimeMusicTrigger>())
        if (trigger->TimeTrigger() > now)
            next = std::min(next, trigger->TimeTrigger());
    DebugSkipTime(next - now - events->TimeOffsetEventSkip());
}

// Going back after a revival or an interruption

void Seeking::RewindMusic() { RewindMusicBy(GameConfig::TIME_MUSIC_ROLLBACK_AFTER_REVIVAL); }

void Seeking::RewindMusicBy(float seconds)
{
    const float before = play.GetSongPosition(), target = before - seconds;
    play.musicController->SetTimePlayMusic(std::max(target, play.musicController->currentSong->startTime));
    const float back = before - play.GetSongPosition();
    for (const Ref<VideoPlayer>& video : play.mapData->GetObject().AllInChildren<VideoPlayer>())
        if (video != play.mapData->videoPlayer && !video->HasEnded())
            video->SetTime(video->Time() - back);
}

void Seeking::GoBack(float seconds)
{
    if (play.timeUntilMusicStart > 0)
        play.timeUntilMusicStart += seconds;
    else
        RewindMusicBy(seconds);
    play.movement.UpdateBoxPosition(0);
}

/// Moves the notes back to where they are `timeMoving` seconds before the music starts again. The player can't die
/// during the first seconds.
void Seeking::RewindNotesAfterRollback()
{
    play.timeUntilMusicStart = play.timeMoving;
    play.movement.UpdateSpawnHorizon();
    play.MoveNoteContainer();
    play.undyingUntilTime = play.GetSongPosition() + GameConfig::TIME_UNDYING_AFTER_REVIVAL;
    play.musicController->beatIndex = 0;
}

} // namespace rvx
