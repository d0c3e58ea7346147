/*
 * Drives repeating movements in two ways. Scaling, shaking and rotating are left to tweens, while
 * the two cosine movers compute their place from the clock in each frame, so no error adds up.
 * These two draw a new random phase whenever they are enabled, which keeps copies out of step.
 */
#include "game/ui/animation/Decorations.h"

#include "engine/base/Random.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(ImageScaleTick)
{
    BASES(ITickable)
    FIELDS(scale, time)
}
DESCRIBE(ShakeRandom) { FIELDS(minTime, maxTime, timeShake, strengthRotate) }
DESCRIBE(RotationLoop) { FIELDS(timePerLoop) }
DESCRIBE(MovingLoop) { FIELDS(range, speed) }
DESCRIBE(MovingLopUI) { FIELDS(range, speed, isHorizontal) }

void ImageScaleTick::OnCreated() { originalScale = GetTransform().LocalScale().XY(); }

/// A beat that comes early begins anew from rest.
void ImageScaleTick::Tick(int)
{
    const Vec3 rest{originalScale.x, originalScale.y, 1};
    // Must end before the scale is reset, or the old pulse would go on changing it beside the new
    // one.
    pulse.Kill();
    GetTransform().SetLocalScale(rest);
    pulse = Sequence(this);
    pulse.Append(Scale(this, Vec3{scale.x, scale.y, 1}, time)).Append(Scale(this, rest, time));
}

void ShakeRandom::OnStarted()
{
    // The wait goes in front of the shake, so the object also rests before its first one.
    Sequence(this)
        .Append(ShakeRotate(this, strengthRotate, timeShake))
        .PrependInterval(SharedRandom().Float(minTime, maxTime))
        .Loops(-1);
}

void RotationLoop::OnStarted()
{
    // Angles are added to this fixed start, not to the current rotation, so 360 degrees ends where
    // the next loop begins.
    const Vec3 start = GetTransform().LocalRotation();
    const auto turn = [this, start](float degrees) { GetTransform().SetLocalRotation(start + Vec3{0, 0, degrees}); };
    Change(this, 0.0f, 360.0f, timePerLoop, turn).Ease(Ease::Linear).Loops(-1);
}

// The division cancels out in OnFrame, where the sum is multiplied by speed: the cosine is shifted
// by the random number itself.
void MovingLoop::OnEnabled() { phase = SharedRandom().Float() / speed; }

void MovingLoop::OnFrame()
{
    Vec3 place = GetTransform().Position();
    place.x = range * std::cos((float(Time::Now()) + phase) * speed);
    GetTransform().SetPosition(place);
}

void MovingLopUI::OnEnabled()
{
    phaseOffset = SharedRandom().Float() / speed;
    if (SharedRandom().Float() <= 0.5f)
        speed = -speed;
}

void MovingLopUI::OnFrame()
{
    if (!GetTransform().Shape())
        return;
    // Works on a copy, so the other axis keeps its value when the shape is written back.
    RectShape shape = *GetTransform().Shape();
    (isHorizontal ? shape.anchoredPosition.x : shape.anchoredPosition.y) =
        range * std::cos((float(Time::Now()) + phaseOffset) * speed);
    GetTransform().SetShape(shape);
}

} // namespace rvx
