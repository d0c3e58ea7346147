/*
 * Starts tweens that change one vector of a transform. Each public function except Jump picks a
 * Property, a pair of getter and setter, and passes it to To, Punch or ShakeOf, which build the
 * motion and hand it to Start. Begin reads the start value or the value at rest when the tween
 * first runs, and At then writes the value for a given progress.
 */
#include "engine/motion/TransformTweens.h"

#include <algorithm>
#include <limits>

namespace engine {

namespace {

constexpr float Same = std::numeric_limits<float>::quiet_NaN(); ///< an axis that stays as it is

/// Reads and writes one of a transform's vectors.
struct Property {
    Vec3 (*get)(const Transform&);
    void (*set)(Transform&, Vec3);
};

// Falls back to the local position for a transform without a shape, as the setter does, so that
// both refer to the same value.
Vec3 AnchoredPosition(const Transform& transform)
{
    return transform.Shape() ? Vec3(transform.Shape()->anchoredPosition) : transform.LocalPosition();
}

void SetAnchoredPosition(Transform& transform, Vec3 value)
{
    if (!transform.Shape())
        return transform.SetLocalPosition(value);
    RectShape shape = *transform.Shape();
    shape.anchoredPosition = value.XY();
    transform.SetShape(shape);
}

#define TRANSFORM_PROPERTY(Get, Set)                                                                                   \
    {[](const Transform& t) { return t.Get(); }, [](Transform& t, Vec3 value) { t.Set(value); }}

constexpr Property LocalPosition TRANSFORM_PROPERTY(LocalPosition, SetLocalPosition);
constexpr Property Position TRANSFORM_PROPERTY(Position, SetPosition);
constexpr Property Anchored{AnchoredPosition, SetAnchoredPosition};
constexpr Property LocalRotation TRANSFORM_PROPERTY(LocalRotation, SetLocalRotation);
constexpr Property Rotation TRANSFORM_PROPERTY(Rotation, SetRotation);
constexpr Property LocalScale TRANSFORM_PROPERTY(LocalScale, SetLocalScale);

/// Changes a vector to a new value. Axes that are NaN in `to` keep their value.
struct Toward : Motion {
    Toward(Ref<Object> object, const Property& property, Vec3 to) : object(object), property(&property), to(to) {}
    void Begin() override { from = property->get(object->transform); }
    void At(float progress) override
    {
        Vec3 value = Way(progress), now = value;
        // These axes are read anew at each call, so that MoveX and MoveY can run on one object
        // together. With to = {10, NaN, NaN} and a start at x = 0, progress 0.5 writes x = 5 and
        // leaves y and z as another tween has just set them.
        if (to != to) // true if an axis is NaN, which doesn't equal itself
            now = property->get(object->transform);
        property->set(object->transform, {std::isnan(to.x) ? now.x : value.x, std::isnan(to.y) ? now.y : value.y,
                                          std::isnan(to.z) ? now.z : value.z});
    }
    virtual Vec3 Way(float progress) const { return detail::Between(from, to, progress); }

    Ref<Object> object;
    const Property* property;
    Vec3 from, to;
};

struct Jumping final : Toward {
    // At least one arc, because a count of 0 would make this a plain move.
    Jumping(Ref<Object> object, Vec3 to, float height, int count)
        : Toward(object, LocalPosition, to), height(height), count(std::max(count, 1))
    {}
    Vec3 Way(float progress) const override
    {
        // The part of the current arc that is done. With count 2, progress 0.25 gives 0.5, where 4
        // * 0.5 * 0.5 adds the full height. At progress 1 it is 0, so the jump lands exactly on
        // `to`.
        float arc = progress * count - std::floor(progress * count);
        return Toward::Way(progress) + Vec3(0, height * 4 * arc * (1 - arc));
    }
    float height;
    int count;
};

/// Moves a vector around its value at rest, and ends there.
struct Around : Motion {
    Around(Ref<Object> object, const Property& property, Vec3 strength)
        : object(object), property(&property), strength(strength)
    {}
    void Begin() override { rest = property->get(object->transform); }
    // Adds to the stored rest, not to the current value, so that offsets don't pile up.
    void At(float progress) override { property->set(object->transform, rest + Offset(progress)); }
    // Must be zero at progress 1, or the value would stay displaced after the tween.
    virtual Vec3 Offset(float progress) const = 0;

    Ref<Object> object;
    const Property* property;
    Vec3 rest, strength;
};

struct Punching final : Around {
    Punching(Ref<Object> object, const Property& property, Vec3 strength, int vibrato, float elasticity)
        : Around(object, property, strength), vibrato(std::max(vibrato, 1)), elasticity(elasticity)
    {}
    Vec3 Offset(float progress) const override
    {
        // Each unit of vibrato is half a sine wave, which dies away towards the end. With vibrato
        // 10, progress 0.05 gives 1 * 0.95 and progress 0.15 gives -1 * 0.85. Only negative swings
        // are scaled by elasticity.
        float swing = std::sin(Pi * float(vibrato) * progress) * (1 - progress);
        return strength * (swing < 0 ? swing * elasticity : swing);
    }
    int vibrato;
    float elasticity;
};

struct Shaking final : Around {
    // A single swing would start and end at rest without moving, so there are at least two.
    Shaking(Ref<Object> object, const Property& property, Vec3 strength, Shake shake)
        : Around(object, property, strength), shake(shake), swings(std::max(shake.vibrato, 2))
    {
        // Not from the shared random generator, because the game relies on its order of numbers.
        static uint32_t shakes = 0;
        seed = ++shakes;
    }

    /// Returns the same number at each call, so that the offset can be computed for any moment.
    float Random(int swing) const
    {
        uint32_t mixed = (seed * 0x9e3779b9u) ^ (uint32_t(swing) * 0x85ebca6bu);
        mixed = (mixed ^ mixed >> 15) * 0x2c1b3c6du;
        mixed = (mixed ^ mixed >> 12) * 0x297a2d39u;
        // Keeps 24 bits, which a float holds exactly, and maps them to the range from -1 up to but
        // not including 1.
        return float(mixed >> 8) / float(1 << 23) - 1;
    }
    Vec3 Extreme(int swing) const
    {
        // At rest at both ends. Offset also asks for swings + 1 when progress is 1.
        if (swing <= 0 || swing >= swings)
            return {};
        float size = shake.fadeOut ? 1 - float(swing) / float(swings) : 1;
        float side = swing % 2 ? size : -size;
        // With a single axis, turning the direction would only weaken the swing, so it just goes
        // to and fro.
        if (strength.x == 0 || strength.y == 0)
            return strength * side;
        // Random(0) sets the direction of the whole shake, and Random(swing) turns each swing away
        // from it. Since `side` changes its sign each time, a randomness of 0 shakes along a
        // straight line.
        float angle = (Random(0) * 180 + Random(swing) * shake.randomness) * DegreesToRadians;
        return strength * Vec3(side * std::cos(angle), side * std::sin(angle), side);
    }
    Vec3 Offset(float progress) const override
    {
        float place = progress * float(swings);
        int swing = int(place);
        float part = place - float(swing);
        // With 10 swings, progress 0.25 is halfway from Extreme(2) to Extreme(3). The weight has
        // no slope at either end, so the value turns at each extreme without a jerk.
        return Lerp(Extreme(swing), Extreme(swing + 1), part * part * (3 - 2 * part));
    }
    Shake shake;
    int swings;
    uint32_t seed;
};

// The object owns the tween, and the passed reference becomes its id, so that KillTweens also
// finds it by component. With an empty target nothing is created, and Id does nothing.
Tween Start(const TweenTarget& target, float seconds, auto motion)
{
    return StartTween(target.object, seconds, std::move(motion)).Id(target.passed);
}

Tween To(const TweenTarget& target, const Property& property, Vec3 to, float seconds)
{
    return Start(target, seconds, Toward(target.object, property, to));
}

Tween Punch(const TweenTarget& target, const Property& property, Vec3 strength, float seconds, int vibrato,
            float elasticity)
{
    // Linear, because Offset already shapes the movement over time.
    return Start(target, seconds, Punching(target.object, property, strength, vibrato, elasticity)).Ease(Ease::Linear);
}

Tween ShakeOf(const TweenTarget& target, const Property& property, Vec3 strength, float seconds, Shake shake)
{
    return Start(target, seconds, Shaking(target.object, property, strength, shake)).Ease(Ease::Linear);
}

} // namespace

Tween Move(TweenTarget target, Vec3 to, float seconds) { return To(target, LocalPosition, to, seconds); }
Tween MoveX(TweenTarget target, float to, float seconds)
{
    return To(target, LocalPosition, {to, Same, Same}, seconds);
}
Tween MoveY(TweenTarget target, float to, float seconds)
{
    return To(target, LocalPosition, {Same, to, Same}, seconds);
}

Tween MoveWorld(TweenTarget target, Vec3 to, float seconds) { return To(target, Position, to, seconds); }
Tween MoveWorldX(TweenTarget target, float to, float seconds)
{
    return To(target, Position, {to, Same, Same}, seconds);
}
Tween MoveWorldY(TweenTarget target, float to, float seconds)
{
    return To(target, Position, {Same, to, Same}, seconds);
}

Tween MoveAnchoredX(TweenTarget target, float to, float seconds)
{
    return To(target, Anchored, {to, Same, Same}, seconds);
}
Tween MoveAnchoredY(TweenTarget target, float to, float seconds)
{
    return To(target, Anchored, {Same, to, Same}, seconds);
}

Tween Scale(TweenTarget target, float to, float seconds) { return To(target, LocalScale, {to, to, to}, seconds); }
Tween Scale(TweenTarget target, Vec3 to, float seconds) { return To(target, LocalScale, to, seconds); }

Tween Rotate(TweenTarget target, Vec3 to, float seconds) { return To(target, LocalRotation, to, seconds); }
Tween RotateWorld(TweenTarget target, Vec3 to, float seconds) { return To(target, Rotation, to, seconds); }

Tween Jump(TweenTarget target, Vec3 to, float height, int count, float seconds)
{
    // An even pace keeps all arcs equally long.
    return Start(target, seconds, Jumping(target.object, to, height, count)).Ease(Ease::Linear);
}

Tween PunchMove(TweenTarget target, Vec3 strength, float seconds, int vibrato, float elasticity)
{
    return Punch(target, LocalPosition, strength, seconds, vibrato, elasticity);
}
Tween PunchScale(TweenTarget target, Vec3 strength, float seconds, int vibrato, float elasticity)
{
    return Punch(target, LocalScale, strength, seconds, vibrato, elasticity);
}

Tween ShakeMove(TweenTarget target, Vec3 strength, float seconds, Shake shake)
{
    return ShakeOf(target, LocalPosition, {strength.XY(), 0}, seconds, shake);
}
Tween ShakeScale(TweenTarget target, Vec3 strength, float seconds, Shake shake)
{
    return ShakeOf(target, LocalScale, strength, seconds, shake);
}
Tween ShakeRotate(TweenTarget target, Vec3 strength, float seconds, Shake shake)
{
    // With the default Shake, {0, 0, 10} reaches 9, -8, 7 degrees about z and so on, down to rest.
    return ShakeOf(target, LocalRotation, strength, seconds, shake);
}

} // namespace engine
