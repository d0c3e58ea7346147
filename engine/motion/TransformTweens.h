/// Tweens that move, turn and resize scene objects. Each takes an object or any of its components.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/object/Component.h"

namespace engine {

/// The object that a tween changes, and the reference that the caller passed. KillTweens finds the tween by either of
/// them.
struct TweenTarget {
    TweenTarget(Ref<Object> object) : object(object), passed(object) {}
    TweenTarget(Object* object) : TweenTarget(Ref<Object>(object)) {}
    template<std::convertible_to<Ref<Component>> T> TweenTarget(const T& component)
    {
        if (Ref<Component> found = component) {
            object = &found->GetObject();
            passed = found;
        }
    }

    Ref<Object> object;
    TweenId passed;
};

// Change the position relative to the parent. The functions for a single axis leave the others alone.
Tween Move(TweenTarget target, Vec3 to, float seconds);
Tween MoveX(TweenTarget target, float to, float seconds);
Tween MoveY(TweenTarget target, float to, float seconds);

Tween MoveWorld(TweenTarget target, Vec3 to, float seconds);
Tween MoveWorldX(TweenTarget target, float to, float seconds);
Tween MoveWorldY(TweenTarget target, float to, float seconds);

/// For interface elements: change the position of the pivot relative to the anchors.
Tween MoveAnchoredX(TweenTarget target, float to, float seconds);
Tween MoveAnchoredY(TweenTarget target, float to, float seconds);

Tween Scale(TweenTarget target, float to, float seconds); ///< all axes
Tween Scale(TweenTarget target, Vec3 to, float seconds);

/// Turns to these angles about x, y and z, in degrees. They aren't reduced: from 0 to 360 is a full turn.
Tween Rotate(TweenTarget target, Vec3 to, float seconds);
Tween RotateWorld(TweenTarget target, Vec3 to, float seconds);

/// Moves to the position in `count` arcs, each as high as `height`.
Tween Jump(TweenTarget target, Vec3 to, float height, int count, float seconds);

/// Swings out by `strength` and back to rest. `elasticity`, from 0 to 1, is how far it swings to the other side.
Tween PunchMove(TweenTarget target, Vec3 strength, float seconds, int vibrato = 10, float elasticity = 1);
Tween PunchScale(TweenTarget target, Vec3 strength, float seconds, int vibrato = 10, float elasticity = 1);

struct Shake {
    int vibrato = 10;      ///< number of swings
    float randomness = 90; ///< degrees by which a swing may differ from the opposite direction
    bool fadeOut = true;
};
/// Changes the value at random around its value at rest, and ends there. ShakeMove keeps the depth, because that is an
/// order.
Tween ShakeMove(TweenTarget target, Vec3 strength, float seconds, Shake shake = {});
Tween ShakeScale(TweenTarget target, Vec3 strength, float seconds, Shake shake = {});
Tween ShakeRotate(TweenTarget target, Vec3 strength, float seconds, Shake shake = {});

} // namespace engine
