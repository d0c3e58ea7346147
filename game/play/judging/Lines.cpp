// Positions of notes relative to the tap area and other lines, and the judgement of a hit.
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/field/Movement.h"
#include "game/play/judging/Touching.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/BoxBase.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

/// Returns the factor for the distances at which a hit counts. They grow with the speed of the notes, because faster
/// notes are harder to hit.
static float WindowScale(float speed, float usualSpeed)
{
    return usualSpeed > 0 ? std::min(GameConfig::MAX_MULTI_TOUCH_AREA, speed / usualSpeed) : 1;
}

float GameController::GetTouchAreaScale() const { return WindowScale(boxSpeed, defaultBoxSpeed); }

GameController::ObjectRef GameController::GetPerfectArea(bool) { return tTapArea; }

Vec3 GameController::GetPerfectAreaPosition(bool) { return tTapAreaPosition; }

Vec3 GameController::GetPressPoint(int lane, bool isOpponent)
{
    const Objects& lanes = GetDefaultBoxPos(isOpponent, isOpponent);
    const float x = lanes.empty() ? 0 : lanes[size_t(lane) % lanes.size()]->transform.Position().x;
    return {x, (isTwoJivlerMode ? GetPerfectAreaPosition(isOpponent) : tTapAreaPosition).y, 0};
}

GameController::JudgementKind GameController::GetBoxTouchedState(NoteRef note)
{
    const float speed = movement.SpeedAt(touching.actingAt);
    const float stretch = speed == boxSpeed ? 1 : speed / boxSpeed;
    const float distance = std::abs(note->boxPosition.y - GetPerfectAreaPosition(note->isForUpper).y) * stretch;
    const float scale = WindowScale(speed, defaultBoxSpeed);
    if (distance <= PERFECT_AREA_RATIO * scale)
        return JudgementKind::PERFECT;
    if (distance <= GOOD_AREA_RATIO * scale)
        return JudgementKind::GOOD;
    return distance <= COOL_AREA_RATIO * scale ? JudgementKind::COOL : JudgementKind::BAD;
}

bool GameController::isTriggerPerfect(NoteRef note)
{
    const bool hasArrived = note->DistanceBeyondTapArea() >= 0;
    if (hasArrived)
        OnBoxReachedPerfectLine(note);
    return hasArrived;
}

/// Returns true if the note before this one should have been hit, wasn't, and is already too far away for a perfect
/// hit. This isn't the case for notes of the same chord, or for notes close behind each other.
static bool HasMissedPrevious(const GameController& play, const BoxBase& note)
{
    const Ref<BoxBase>& previous = note.previousBox;
    if (!previous || previous->isTouched || !previous->IsMustTouch() || previous->Hurts())
        return false;
    const float distance = std::abs(note.boxPosition.y - previous->boxPosition.y);
    return distance > GameController::PERFECT_AREA_RATIO * play.GetTouchAreaScale();
}

void GameController::OnBoxReachedPerfectLine(NoteRef note)
{
    if (note->isTriggerPerfect)
        return;
    if (!note->isTouched && HasMissedPrevious(*this, *note))
        musicController->SilenceVoice(note->previousBox->isOpponent);
    CheckFocusCharacterChange(note);
    note->OnTriggerPerfect();
}

bool GameController::IsBoxPassTouchArea(NoteRef note) { return note->DistanceBeyondTapArea() > note->MissLimit(); }

/// Returns how far a note's head is beyond a line, in the direction in which the note moves.
static float WayBeyond(const BoxBase& note, float line)
{
    return note.isNoteDownToUp ? note.boxPosition.y - line : line - note.boxPosition.y;
}

/// Returns true if the whole note is beyond the bottom line. It must be beyond the tap area too, because automatic play
/// raises the bottom line, and must not lose notes that it hasn't hit yet.
bool GameController::isTriggerExitBottom1(NoteRef note)
{
    return note->sizeY <= std::min(WayBeyond(*note, bottomLinePosition.y), note->DistanceBeyondTapArea());
}

bool GameController::isTriggerEnterBottom1(NoteRef note) { return WayBeyond(*note, bottomLinePosition.y) >= 0; }

bool GameController::isTriggerEnterTop(NoteRef note) { return WayBeyond(*note, topLinePosition.y) >= 0; }

bool GameController::IsBoxTouchLine(NoteRef note)
{
    const float distance = note->boxPosition.y - GetPerfectAreaPosition(note->isForUpper).y;
    return std::abs(distance) <= GameConfig::OFFSET_BOX_TOUCHED;
}

bool GameController::IsBoxOverLine(NoteRef note, float offset) { return note->DistanceBeyondTapArea() >= offset; }

} // namespace rvx
