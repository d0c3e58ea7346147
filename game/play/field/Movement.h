/// Movement and speed of the notes. Each frame calculates everything anew from the position of the song, so that errors
/// can't add up.
#pragma once

#include "engine/motion/Tween.h"
#include "game/play/PlayPart.h"

namespace rvx {

class Movement : public PlayPart {
public:
    using PlayPart::PlayPart;

    /// Calculates the horizon (see Movement.cpp) from the position of the song. MoveNoteContainer then moves the notes.
    void UpdateSpawnHorizon();
    void CalculateDistanceMoving();
    /// Updates the positions that are used to judge presses to those of the current frame.
    void RefreshNotePositions();
    void UpdateBoxPosition(float); ///< call this after the tap area has moved; the argument isn't used
    float HeightOf(const BoxBase& note);

    float GetStartSpeed();
    void resetSpeed();
    void ChangeSpeed(float speed);
    /// Returns the speed at a moment of the current frame, in which the song may have changed it.
    float SpeedAt(double time) const;
    void ChangeScrollSpeed(float multiplier, float duration);
    void AddScrollSpeed(float amount, float duration);
    bool changeGameSpeed(float rate); ///< changes the speed of the whole play, including the music

private:
    void TweenSpeed(float target, float duration);

    engine::Tween speedTween;
    float speedBefore = 0;
    double changedAt = 0;
};

} // namespace rvx
