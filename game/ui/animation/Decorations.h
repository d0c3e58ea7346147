/// Small movements that never end, for what decorates screens. All stand still while the game's time does.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/object/Component.h"
#include "game/sound/ITickable.h"

namespace rvx {

/// Swells with each beat. Its object must be in the list of a BPMTick.
class ImageScaleTick : public engine::Component, public ITickable {
public:
    void Describe(engine::Describer&);

    engine::Vec2 scale{1, 1}; ///< at the height of the beat
    float time = 0.5f;        ///< seconds there, and as many back

    void Tick(int bpm) override;
    void OnCreated() override;

private:
    engine::Vec2 originalScale;
    engine::Sequence pulse;
};

/// Draws the eye now and then.
class ShakeRandom : public engine::Component {
public:
    void Describe(engine::Describer&);

    float minTime = 3, maxTime = 6; ///< seconds between two shakes: drawn once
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

/// Swings from side to side around the middle of the world.
class MovingLoop : public engine::Component {
public:
    void Describe(engine::Describer&);

    float range = 3; ///< units to either side
    float speed = 2; ///< a whole swing takes 2 pi / speed seconds

    void OnEnabled() override;
    void OnFrame() override;

private:
    float phase = 0;
};

/// Sways an element of the interface back and forth, each in its own time.
class MovingLopUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    float range = 3; ///< units to either side
    float speed = 2; ///< a whole swing takes 2 pi / speed seconds
    bool isHorizontal = true;

    void OnEnabled() override;
    void OnFrame() override;

private:
    float phaseOffset = 0;
};

} // namespace rvx
