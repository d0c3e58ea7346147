/// Tweens that move, turn and resize scene objects. Each takes an object or any of its components.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/object/Component.h"

namespace engine {

/// What is moved, and by which reference KillTweens finds it too.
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

// Local place. A single axis leaves the others alone.
Tween Move(TweenTarget target, Vec3 to, float seconds);
Tween MoveX(TweenTarget target, float to, float seconds);
Tween MoveY(TweenTarget target, float to, float seconds);

Tween MoveWorld(TweenTarget target, Vec3 to, float seconds);
Tween MoveWorldX(TweenTarget target, float to, float seconds);
Tween MoveWorldY(TweenTarget target, float to, float seconds);

/// Of interface elements: the pivot's place, seen from the anchors.
Tween MoveAnchoredX(TweenTarget target, float to, float seconds);
Tween MoveAnchoredY(TweenTarget target, float to, float seconds);

Tween Scale(TweenTarget target, float to, float seconds); ///< all axes
Tween Scale(TweenTarget target, Vec3 to, float seconds);

/// Degrees about x, y, z as they are written: 360 is a full turn.
Tween Rotate(TweenTarget target, Vec3 to, float seconds);
Tween RotateWorld(TweenTarget target, Vec3 to, float seconds);

/// Hops to the place in so many arcs, each as high as `height`.
Tween Jump(TweenTarget target, Vec3 to, float height, int count, float seconds);

/// Swings out by `strength` and back to rest; `elasticity` says how far it swings to the other side, 0 to 1.
Tween PunchMove(TweenTarget target, Vec3 strength, float seconds, int vibrato = 10, float elasticity = 1);
Tween PunchScale(TweenTarget target, Vec3 strength, float seconds, int vibrato = 10, float elasticity = 1);

struct Shake {
    int vibrato = 10;      ///< swings in all
    float randomness = 90; ///< degrees by which a swing may miss the opposite direction
    bool fadeOut = true;
};
/// At random around the place of rest, where it ends. Depth stays, since it is an order.
Tween ShakeMove(TweenTarget target, Vec3 strength, float seconds, Shake shake = {});
Tween ShakeScale(TweenTarget target, Vec3 strength, float seconds, Shake shake = {});
Tween ShakeRotate(TweenTarget target, Vec3 strength, float seconds, Shake shake = {});

} // namespace engine
