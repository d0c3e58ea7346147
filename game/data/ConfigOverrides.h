/// Configuration values of one run, for testers and drive scripts (`config MAX_HEALTH 50`): they win over all others.
#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace rvx {

/// By remote key, or by the name of a GameConfig field. Applies at once and to all later loads.
engine::Outcome OverrideConfig(std::string_view name, const std::string& value);
void ForgetConfigOverrides();

/// The value that was set for a remote key, or null.
const std::string* FindConfigOverride(std::string_view key);

} // namespace rvx
