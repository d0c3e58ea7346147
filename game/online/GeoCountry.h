/// Finds out from which country the device's network address is, by asking a public service.
#pragma once

#include "engine/object/Routine.h"

#include <functional>
#include <string>

namespace rvx::GeoCountry {

/// Sends a request, and calls `onAnswer` once: with whether the country is known, and its code.
engine::Routine GetCurrentGeoCountry(std::function<void(bool, const std::string&)> onAnswer);

} // namespace rvx::GeoCountry
