/// Curves along which values change: how fast a motion starts, and how it arrives.
#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

// The names stand in charts and stages.
enum class Ease : uint8_t {
    Unset, ///< as OutQuad, with which everything moves that names no ease
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
    Flash, ///< to the end, back, and to the end again
    InFlash,
    OutFlash,
    InOutFlash,
};

/// How much of the way is done after a part of the time. Exactly 0 at 0 and 1 at 1; some go beyond in between.
float Eased(Ease ease, float time);

/// Unknown names are Linear.
Ease ParseEase(std::string_view name, bool ignoreCase = false);

} // namespace engine
