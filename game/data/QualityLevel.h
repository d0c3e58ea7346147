/// How much a player's machine may draw. The option "Quality" holds one of these.
#pragma once

namespace rvx {

enum class QualityLevel { VeryLow, Low, Normal, High };

} // namespace rvx
