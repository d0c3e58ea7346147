/// Configuration values that testers and drive scripts set for the current run (`config MAX_HEALTH 50`). They override
/// all other sources.
#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace rvx {

/// Sets a value by its remote key or by the name of its GameConfig field. The value applies at once, and is kept when
/// the configuration is loaded again.
engine::Outcome OverrideConfig(std::string_view name, const std::string& value);
void ForgetConfigOverrides();

/// Returns the value that was set for a remote key, or null if none was set.
const std::string* FindConfigOverride(std::string_view key);

} // namespace rvx
