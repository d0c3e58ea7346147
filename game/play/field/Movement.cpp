// Where the notes are. A note that begins at `start` lies at (start + delay) x speed above its lane's point, in a
// container that lies speed x horizon below its place. The horizon is the song's position plus the time that a note
// travels, so the note meets the tap area at start + delay, whatever has happened in between.
#include "engine/motion/TransformTweens.h"
#include "engine/object/Time.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/LevelController.h"
#include "game/play/GameController.h"
#include "game/play/notes/NotesInPlay.h"
#include "game/progress/BoostEffectState.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

float GameController::GetSongPosition() { return musicController->GetCurrentTimePlay(); }

void GameController::UpdateSpawnHorizon()
{
    CalculateDistanceMoving();
    spawnHorizonTime = timeSinceNotesStart = GetSongPosition() + timeMoving - std::max(0.0f, timeUntilMusicStart);
}

void GameController::MoveNoteContainer()
{
    auto place = [this](bool isDownToUp) {
        const float way = boxSpeed * timeSinceNotesStart;
        GetBoxsContainer(isDownToUp)->transform.SetLocalPosition({0, isDownToUp ? way : -way, 0});
    };
    if (isTwoJivlerMode || !isNoteDownToUp)
        place(false);
    if (IsHasNoteDownToUp())
        place(true);
    boxesContainerPosition = boxsContainer->transform.Position();
    RefreshNotePositions();
}

void GameController::RefreshNotePositions()
{
    AnyNote(*this, [](BoxBase& note) {
        note.boxPosition = note.GetTransform().Position();
        return false;
    });
}

Vec3 GameController::GetBoxesContainerPosition(bool) { return boxesContainerPosition; }

float GameController::HeightOf(const BoxBase& note)
{
    const float start = GetDefaultBoxPos(note.isNoteDownToUp, note.isOpponent).front()->transform.LocalPosition().y;
    const float way = (GetPlacementTimeOffset() + note.noteStartTime) * boxSpeed;
    return note.isNoteDownToUp ? start - way - note.sizeY + GameConfig::DEFAULT_BOX_SIZE : start + way;
}

void GameController::RelayoutNotes()
{
    AnyNote(*this, [this](BoxBase& note) {
        Vec3 place = note.GetTransform().LocalPosition();
        place.y = HeightOf(note);
        note.GetTransform().SetLocalPosition(place);
        return false;
    });
    MoveNoteContainer();
}

void GameController::UpdateBoxPosition(float)
{
    UpdateSpawnHorizon();
    RelayoutNotes();
}

// Speed

float GameController::GetStartSpeed()
{
    const Difficulty difficulty = LevelController::ins ? LevelController::ins->gameDifficultMode : Difficulty::normal;
    const float speed = (defaultBoxSpeed + musicController->levelData->offsetSpeed) *
                        musicController->currentSong->GetSpeedMultiple(difficulty) * BoostEffectState::GetSpeedRate();
    const float least = mapData->mapDataConfigV2.GetCurrentConfig().minSpeed;
    return least > 0 ? std::max(speed, least * defaultBoxSpeed) : speed;
}

void GameController::resetSpeed()
{
    ChangeSpeed(GetStartSpeed());
    DebugLog::Log("resetSpeed :: {} - timeMoving :: {} - distanceMoving :: {}--- speed multiple : {}", boxSpeed,
                  timeMoving, distanceMoving, musicController->currentSong->speedMultiple);
}

/// Notes can't stand still: nothing would ever arrive.
void GameController::ChangeSpeed(float speed)
{
    if (!(speed > 0))
        return LogWarning("The notes keep their speed: {} is none", speed);
    boxSpeed = speed;
    UpdateSpawnHorizon();
    RelayoutNotes();
}

void GameController::ChangeScrollSpeed(float multiplier, float duration)
{
    TweenSpeed(GetStartSpeed() * multiplier, duration);
}

void GameController::AddScrollSpeed(float amount, float duration) { TweenSpeed(boxSpeed + amount, duration); }

void GameController::TweenSpeed(float target, float duration)
{
    DebugLog::Log("Change scroll speed from {} to {}in {}", boxSpeed, target, duration);
    speedTween.Kill();
    if (duration <= 0)
        return ChangeSpeed(target);
    speedTween = Change(
                     this, [this] { return boxSpeed; }, target, duration, [this](float speed) { ChangeSpeed(speed); })
                     .Ease(Ease::Linear);
}

/// Against the usual speed, in whole tenths: for the display and the rankings.
float GameController::GetSpeedRate() const { return std::trunc(boxSpeed / defaultBoxSpeed * 10) / 10; }

bool GameController::changeGameSpeed(float rate)
{
    if (rate == gameSpeed || !(rate > 0))
        return false;
    Time::SetScale(rate);
    gameSpeed = rate;
    musicController->musicPlayer->ChangePlaybackSpeed(rate);
    return true;
}

// The stage's size

void GameController::UpdateMapSize()
{
    const float size = SettingController::GetMapZoomSetting(songID) * mapBaseScale;
    mapData->GetTransform().SetLocalScale({size, size, 1});
}

void GameController::SetMapZoom(float zoom, float duration)
{
    if (!SettingController::IsCameraEffectEnable)
        return;
    KillTweens(mapData);
    mapScale = zoom + 1;
    const float size = SettingController::GetMapZoomSetting(songID) * mapBaseScale;
    Scale(mapData, mapScale >= 0 ? size * mapScale : size / -mapScale, duration);
}

} // namespace rvx
