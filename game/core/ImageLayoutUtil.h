/// Pictures without distortion.
#pragma once

#include "engine/object/Managed.h"

namespace engine {
class Image;
}

namespace rvx::ImageLayoutUtil {

/// Keeps the width; the height follows the sprite's proportions.
void FitHeightToSprite(engine::Ref<engine::Image> image);

} // namespace rvx::ImageLayoutUtil
