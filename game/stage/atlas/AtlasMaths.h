/// Matrices and colours of atlas figures.
#pragma once

#include "game/stage/atlas/AtlasFile.h"

namespace rvx::Animate {

/// Splits a matrix into position, rotation and scale. Replaces numbers that aren't finite, and logs them with the name.
decomposedMat ComputeDecomposedMat(const Matrix3& matrix, const std::string& name);

/// Combines two colour changes: that of the child is applied first, then that of the parent.
ColorTransformPair BlendColor(const ColorTransformPair& child, const ColorTransformPair& parent);

// Convert the colour effects of the drawing program
ColorTransformPair AlphaToAdvanced(float alpha);
/// `color` is "#ff8000".
engine::Result<ColorTransformPair> TintToAdvanced(std::string_view color, float strength);
ColorTransformPair BrightnessToAdvanced(float brightness);

} // namespace rvx::Animate
