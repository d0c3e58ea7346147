/// Curves along which values change: how fast a motion starts and ends.
#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

// Charts and stages use these names, so they can't change.
enum class Ease : uint8_t {
    Unset, ///< the default, with the same curve as OutQuad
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

/// Returns which part of the way is done after a part of the time, both from 0 to 1. The result is exactly 0 at 0 and 1
/// at 1; in between, some curves leave this range.
float Eased(Ease ease, float time);

/// Returns Linear if the name is unknown.
Ease ParseEase(std::string_view name, bool ignoreCase = false);

} // namespace engine
