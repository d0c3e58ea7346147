// Where notes are: before, on and behind the tap area, and how well a place counts.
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

/// Faster notes are harder to meet: their windows are wider.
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
    const bool hasArrived = note->WayOfLine() >= 0;
    if (hasArrived)
        OnBoxReachedPerfectLine(note);
    return hasArrived;
}

/// The one before this note: of a chord, or right before it, it can still be hit perfectly.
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

bool GameController::IsBoxPassTouchArea(NoteRef note) { return note->WayOfLine() > note->MissLimit(); }

/// How far a note's head is beyond a line, on its way down or up.
static float WayBeyond(const BoxBase& note, float line)
{
    return note.isNoteDownToUp ? note.boxPosition.y - line : line - note.boxPosition.y;
}

/// Automatic play raises the line: what it hasn't met yet must stay.
bool GameController::isTriggerExitBottom1(NoteRef note)
{
    return note->sizeY <= std::min(WayBeyond(*note, bottomLinePosition.y), note->WayOfLine());
}

bool GameController::isTriggerEnterBottom1(NoteRef note) { return WayBeyond(*note, bottomLinePosition.y) >= 0; }

bool GameController::isTriggerEnterTop(NoteRef note) { return WayBeyond(*note, topLinePosition.y) >= 0; }

bool GameController::IsBoxTouchLine(NoteRef note)
{
    const float distance = note->boxPosition.y - GetPerfectAreaPosition(note->isForUpper).y;
    return std::abs(distance) <= GameConfig::OFFSET_BOX_TOUCHED;
}

bool GameController::IsBoxOverLine(NoteRef note, float offset) { return note->WayOfLine() >= offset; }

} // namespace rvx
