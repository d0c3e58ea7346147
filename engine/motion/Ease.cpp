/*
 * Computes how far a motion has come after a part of its time. The curves in Families are written
 * in their In form only: Eased limits the time, picks a curve by the number of the ease, and
 * mirrors it for the Out and InOut forms. The Flash eases have their own cases before that
 * calculation. ParseEase finds an ease by its name.
 */
#include "engine/motion/Ease.h"

#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"

namespace engine {

DESCRIBE_ENUM(Ease, Unset, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
              InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo,
              InCirc, OutCirc, InOutCirc, InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce,
              OutBounce, InOutBounce, Flash, InFlash, OutFlash, InOutFlash)

namespace {

using Curve = float (*)(float);

float Sine(float t) { return 1 - std::cos(t * Pi / 2); }
float Quad(float t) { return t * t; }
float Cubic(float t) { return t * t * t; }
float Quart(float t) { return t * t * t * t; }
float Quint(float t) { return t * t * t * t * t; }
// Gives 2^-10 rather than 0 at t = 0. The early return in Eased makes the start exact.
float Expo(float t) { return std::exp2(10 * (t - 1)); }
float Circ(float t) { return 1 - std::sqrt(1 - t * t); }
float Elastic(float t) { return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f); }
float Back(float t) { return t * t * (2.70158f * t - 1.70158f); } // first moves back by a tenth of the way

float Bounce(float t)
{
    // Four arcs, computed from the end: each is a quarter as high as the one that follows it.
    float rest = 1 - t;
    // This is 2.75 squared, so neighboring arcs meet at 0. At rest = 1 / 2.75, the first gives 1 -
    // 1, and the second 1 - (0.25 + 0.75).
    constexpr float Arc = 7.5625f;
    if (rest < 1 / 2.75f)
        return 1 - Arc * rest * rest;
    auto arc = [&](float middle, float floor) { return 1 - (Arc * (rest - middle) * (rest - middle) + floor); };
    return rest < 2 / 2.75f      ? arc(1.5f / 2.75f, 0.75f)
           : rest < 2.5f / 2.75f ? arc(2.25f / 2.75f, 0.9375f)
                                 : arc(2.625f / 2.75f, 0.984375f);
}

float FlashWave(float t) { return t < 1 / 3.0f ? 3 * t : t < 2 / 3.0f ? 2 - 3 * t : 3 * t - 2; }
float InFlash(float t) { return FlashWave(t) * t; }
// Weakens the dip of the wave: at t = 2/3 the wave is at 0, but the result is 1 - 1 * 1/3 = 2/3.
float OutFlash(float t) { return 1 - (1 - FlashWave(t)) * (1 - t); }

/// In the order of the names. Each curve gives three eases: In, Out and InOut.
constexpr Curve Families[] = {Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Elastic, Back, Bounce};

} // namespace

float Eased(Ease ease, float t)
{
    // Negated, so that NaN gives 0, too.
    if (!(t > 0))
        return 0;
    if (t >= 1)
        return 1;
    switch (ease) {
    case Ease::Unset:
        return t * (2 - t);
    case Ease::Linear:
        return t;
    case Ease::Flash:
        return FlashWave(t);
    case Ease::InFlash:
        return InFlash(t);
    case Ease::OutFlash:
        return OutFlash(t);
    case Ease::InOutFlash:
        return Lerp(InFlash(t), OutFlash(t), t);
    default:
        break;
    }
    // Depends on the order of the enum. OutCubic is 7 places after InSine: 7 / 3 = 2 picks Cubic,
    // and 7 % 3 = 1 picks Out.
    int index = int(ease) - int(Ease::InSine);
    Curve in = Families[index / 3];
    switch (index % 3) {
    case 0:
        return in(t);
    case 1:
        return 1 - in(1 - t);
    default:
        // The halves meet at 0.5, because each curve gives 1 at its end.
        return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
    }
}

Ease ParseEase(std::string_view name, bool ignoreCase)
{
    for (const EnumInfo::Entry& entry : EnumOf<Ease>().entries)
        if (ignoreCase ? EqualsIgnoreCase(name, entry.name) : name == entry.name)
            return Ease(entry.value);
    return Ease::Linear;
}

} // namespace engine
