/// Records that the functions of the chart editor pass to each other. They are still empty.
#pragma once

#include "game/chart/ChartJsonFile.h"

namespace rvx {

struct CharacterFileRecord {};
struct ChartingArrayRecord {};
struct LoadChartArgs {};
struct ChartSubStateArgs {};

} // namespace rvx
