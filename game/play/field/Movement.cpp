// Calculates where the notes are. A note that begins at `start` is (start + delay) x speed above the point of its lane,
// inside a container that is moved down by speed x horizon. The horizon is the position of the song plus the time that
// a note needs to reach the tap area. So the note is at the tap area at start + delay, whatever has happened before.
#include "game/play/field/Movement.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Time.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/levels/ModeChoice.h"
#include "game/play/GameController.h"
#include "game/play/events/DataEventHandler.h"
#include "game/play/field/FieldLayout.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/NotesInPlay.h"
#include "game/progress/BoostEffectState.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

float GameController::GetSongPosition() { return musicController->GetCurrentTimePlay(); }

void Movement::UpdateSpawnHorizon()
{
    // The first notes already move while the tap area is still moving to its place.
    const bool areTargetsArriving = play.timeUntilMusicStart > 0 && HasTweens("UpdateTapAreaPosition1");
    if (!areTargetsArriving)
        CalculateDistanceMoving();
    play.spawnHorizonTime = play.timeSinceNotesStart =
        play.GetSongPosition() + play.timeMoving - std::max(0.0f, play.timeUntilMusicStart);
}

void GameController::MoveNoteContainer()
{
    auto place = [this](bool isUpper) {
        const float way = boxSpeed * timeSinceNotesStart;
        GetBoxsContainer(isUpper)->transform.SetLocalPosition({0, DoNotesRise(isUpper) ? way : -way, 0});
    };
    if (isTwoJivlerMode || !isNoteDownToUp)
        place(false);
    if (isTwoJivlerMode || isNoteDownToUp)
        place(true);
    boxesContainerPosition = boxsContainer->transform.Position();
    movement.RefreshNotePositions();
}

void Movement::RefreshNotePositions()
{
    AnyNote(play, [](BoxBase& note) {
        note.boxPosition = note.GetTransform().Position();
        return false;
    });
}

Vec3 GameController::GetBoxesContainerPosition(bool) { return boxesContainerPosition; }

float Movement::HeightOf(const BoxBase& note)
{
    const float start = play.GetDefaultBoxPos(note.isForUpper, note.isOpponent).front()->transform.LocalPosition().y;
    const float way = (play.GetPlacementTimeOffset() + note.noteStartTime) * play.boxSpeed;
    return note.isNoteDownToUp ? start - way : start + way;
}

void GameController::RelayoutNotes()
{
    AnyNote(*this, [this](BoxBase& note) {
        Vec3 place = note.GetTransform().LocalPosition();
        place.y = movement.HeightOf(note);
        note.GetTransform().SetLocalPosition(place);
        return false;
    });
    MoveNoteContainer();
}

void Movement::UpdateBoxPosition(float)
{
    play.fieldLayout.FindTapAreas(); // notes are also pressed while a lesson pauses the play
    UpdateSpawnHorizon();
    play.RelayoutNotes();
}

// Speed

float Movement::GetStartSpeed()
{
    const Difficulty difficulty = ModeChoice::ins ? ModeChoice::ins->gameDifficultMode : Difficulty::normal;
    const float speed = (play.defaultBoxSpeed + play.musicController->levelData->offsetSpeed) *
                        play.musicController->currentSong->GetSpeedMultiple(difficulty);
    const float least = play.mapData->mapDataConfigV2.GetCurrentConfig().minSpeed * play.defaultBoxSpeed;
    return (least > 0 ? std::max(speed, least) : speed) * BoostEffectState::GetSpeedRate();
}

void Movement::resetSpeed()
{
    ChangeSpeed(GetStartSpeed());
    DebugLog::Log("resetSpeed :: {} - timeMoving :: {} - distanceMoving :: {}--- speed multiple : {}", play.boxSpeed,
                  play.timeMoving, play.distanceMoving, play.musicController->currentSong->speedMultiple);
}

/// Speeds of 0 and below are ignored, because the notes would never arrive.
void Movement::ChangeSpeed(float speed)
{
    if (!(speed > 0))
        return LogWarning("Notes can't have the speed {}, so they keep their own", speed);
    speedBefore = play.boxSpeed;
    changedAt = Time::RealNow() - DataEventHandler::overdue / play.gameSpeed;
    play.boxSpeed = speed;
    UpdateSpawnHorizon();
    play.RelayoutNotes();
}

float Movement::SpeedAt(double time) const { return time < changedAt ? speedBefore : play.boxSpeed; }

void Movement::ChangeScrollSpeed(float multiplier, float duration)
{
    TweenSpeed(GetStartSpeed() * multiplier, duration);
}

void Movement::AddScrollSpeed(float amount, float duration) { TweenSpeed(play.boxSpeed + amount, duration); }

void Movement::TweenSpeed(float target, float duration)
{
    DebugLog::Log("Change scroll speed from {} to {}in {}", play.boxSpeed, target, duration);
    speedTween.Kill();
    if (duration <= 0)
        return ChangeSpeed(target);
    speedTween =
        Change(
            &play, [this] { return play.boxSpeed; }, target, duration, [this](float speed) { ChangeSpeed(speed); })
            .Ease(Ease::Linear);
}

/// Returns the speed relative to the default one, cut to tenths, for the display and the rankings.
float GameController::GetSpeedRate() const { return std::trunc(boxSpeed / defaultBoxSpeed * 10) / 10; }

bool Movement::changeGameSpeed(float rate)
{
    if (rate == play.gameSpeed || !(rate > 0))
        return false;
    Time::SetScale(rate);
    play.gameSpeed = rate;
    play.musicController->musicPlayer->ChangePlaybackSpeed(rate);
    return true;
}

} // namespace rvx
