/// The size that a picture file claims, read before anybody reserves memory for it.
#pragma once

#include <cstddef>
#include <span>

namespace engine {

struct PictureSize {
    int width = 0, height = 0;
};

/// PNG, JPEG, WebP and GIF; 0 x 0 for everything else.
PictureSize ReadPictureSize(std::span<const std::byte> bytes);

} // namespace engine
