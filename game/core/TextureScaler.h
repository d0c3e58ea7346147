/// Changes the size of textures. The graphics device does the scaling.
#pragma once

#include "engine/graphics/Texture.h"

namespace rvx::TextureScaler {

/// Scales the texture itself. Returns false and changes nothing if there is no display or if the size is invalid.
bool ScaleInPlace(engine::Texture& texture, int width, int height, engine::TextureFilter filter);
/// Returns a scaled copy, or null if there is no display or if the size is invalid. Sets the filter of the source, but
/// doesn't change its picture.
std::shared_ptr<engine::Texture> ScaledCopy(std::shared_ptr<engine::Texture> source, int width, int height,
                                            engine::TextureFilter filter);
/// Copies the lower left part of the source without scaling it. Where the source has no pixels, the copy is
/// transparent.
std::shared_ptr<engine::Texture> CropOrPad(const engine::Texture& source, int width, int height);

} // namespace rvx::TextureScaler
