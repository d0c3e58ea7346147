/// The country that the device's network address belongs to, as a public service tells it.
#pragma once

#include "engine/object/Routine.h"

#include <functional>
#include <string>

namespace rvx::GeoCountry {

/// Calls once: whether the country is known, and its code. Asks anew each time.
engine::Routine GetCurrentGeoCountry(std::function<void(bool, const std::string&)> onAnswer);

} // namespace rvx::GeoCountry
