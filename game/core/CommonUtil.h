/// Times and numbers as players read them, and a question to animators.
#pragma once

#include "engine/object/Managed.h"

#include <string>
#include <string_view>

namespace engine {
class Animator;
}

namespace rvx::CommonUtil {

/// 3725 is 1:02:05. Parts that are zero are left out, also in the middle: 3600 is 1:00.
std::string FormatSeconds(int seconds);
/// 3725 is "1h 2m 5sec".
std::string FormatSecondsWithUnits(int seconds);
/// 1234567.6 is 1,234,568.
std::string FormatThousands(double value);

/// False without an animator.
bool HasAnimatorParameter(std::string_view name, engine::Ref<engine::Animator> animator);

} // namespace rvx::CommonUtil
