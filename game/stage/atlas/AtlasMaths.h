/// Matrices and colours of atlas figures.
#pragma once

#include "game/stage/atlas/AtlasFile.h"

namespace rvx::Animate {

/// Place, angles and size. What isn't finite is logged with the name, and replaced.
decomposedMat ComputeDecomposedMat(const Matrix3& matrix, const std::string& name);

/// The child's colours first, the parent's after them.
ColorTransformPair BlendColor(const ColorTransformPair& child, const ColorTransformPair& parent);

// What the effects of the drawing program do to colours
ColorTransformPair AlphaToAdvanced(float alpha);
/// `color` is "#ff8000".
engine::Result<ColorTransformPair> TintToAdvanced(std::string_view color, float strength);
ColorTransformPair BrightnessToAdvanced(float brightness);

} // namespace rvx::Animate
