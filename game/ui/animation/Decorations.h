/// Small endless movements that decorate screens. They stop while the game is paused.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/object/Component.h"
#include "game/sound/ITickable.h"

namespace rvx {

/// Grows and shrinks with each beat. Its object must be in the list of a BPMTick.
class ImageScaleTick : public engine::Component, public ITickable {
public:
    void Describe(engine::Describer&);

    engine::Vec2 scale{1, 1}; ///< the largest scale of a beat
    float time = 0.5f;        ///< seconds to grow, and again to shrink

    void Tick(int bpm) override;
    void OnCreated() override;

private:
    engine::Vec2 originalScale;
    engine::Sequence pulse;
};

/// Shakes its object from time to time, to draw the player's attention.
class ShakeRandom : public engine::Component {
public:
    void Describe(engine::Describer&);

    float minTime = 3, maxTime = 6; ///< limits for the seconds between two shakes, chosen once
    float timeShake = 1;
    engine::Vec3 strengthRotate{0, 0, 70}; ///< degrees

    void OnStarted() override;
};

class RotationLoop : public engine::Component {
public:
    void Describe(engine::Describer&);

    float timePerLoop = 10; ///< seconds

    void OnStarted() override;
};

/// Moves from side to side around x = 0 of the world.
class MovingLoop : public engine::Component {
public:
    void Describe(engine::Describer&);

    float range = 3; ///< units to each side
    float speed = 2; ///< a full swing takes 2 pi / speed seconds

    void OnEnabled() override;
    void OnFrame() override;

private:
    float phase = 0;
};

/// Moves an element of the interface back and forth. Each element begins at another moment.
class MovingLopUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    float range = 3; ///< units to each side
    float speed = 2; ///< a full swing takes 2 pi / speed seconds
    bool isHorizontal = true;

    void OnEnabled() override;
    void OnFrame() override;

private:
    float phaseOffset = 0;
};

} // namespace rvx
