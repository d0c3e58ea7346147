/// Textures in another size. The graphics device does the scaling.
#pragma once

#include "engine/graphics/Texture.h"

namespace rvx::TextureScaler {

/// False, and nothing changes, without a display or a size.
bool ScaleInPlace(engine::Texture& texture, int width, int height, engine::TextureFilter filter);
/// Leaves the source as it is, but with this filter. None without a display or a size.
std::shared_ptr<engine::Texture> ScaledCopy(std::shared_ptr<engine::Texture> source, int width, int height,
                                            engine::TextureFilter filter);
/// Unscaled, from the bottom left; what the source doesn't have is transparent.
std::shared_ptr<engine::Texture> CropOrPad(const engine::Texture& source, int width, int height);

} // namespace rvx::TextureScaler
