/// The way and the speed of the notes. All of it follows from the position of the song, anew in each frame; nothing is
/// ever added up beside it.
#pragma once

#include "engine/motion/Tween.h"
#include "game/play/PlayPart.h"

namespace rvx {

class Movement : public PlayPart {
public:
    using PlayPart::PlayPart;

    /// Renews the horizon from the song's position. The notes follow.
    void UpdateSpawnHorizon();
    void CalculateDistanceMoving();
    /// For those who judge by the notes' places: they are as new as the frame.
    void RefreshNotePositions();
    void UpdateBoxPosition(float); ///< the tap area has moved, by whatever distance
    float HeightOf(const BoxBase& note);

    float GetStartSpeed();
    void resetSpeed();
    void ChangeSpeed(float speed);
    float SpeedAt(double time) const; ///< within the present frame, in which the song may have changed it
    void ChangeScrollSpeed(float multiplier, float duration);
    void AddScrollSpeed(float amount, float duration);
    bool changeGameSpeed(float rate); ///< of everything, the music too

private:
    void TweenSpeed(float target, float duration);

    engine::Tween speedTween;
    float speedBefore = 0;
    double changedAt = 0;
};

} // namespace rvx
