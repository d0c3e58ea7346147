/// Shows pictures without distortion.
#pragma once

#include "engine/object/Managed.h"

namespace engine {
class Image;
}

namespace rvx::ImageLayoutUtil {

/// Sets the height so that the image has the proportions of its sprite. The width stays the same.
void FitHeightToSprite(engine::Ref<engine::Image> image);

} // namespace rvx::ImageLayoutUtil
