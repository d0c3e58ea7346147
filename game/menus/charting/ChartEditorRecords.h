/// What the chart editor's operations hand each other. None of them carries anything yet.
#pragma once

#include "game/chart/ChartJsonFile.h"

namespace rvx {

struct CharacterFileRecord {};
struct ChartingArrayRecord {};
struct LoadChartArgs {};
struct ChartSubStateArgs {};

} // namespace rvx
