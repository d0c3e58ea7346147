/// What a picture file claims, and as much of it as a decoder needs. Files from outside may ask for more memory than
/// there is, or keep a decoder busy for ever.
#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <span>
#include <string>

namespace engine {

struct PictureSize {
    int width = 0, height = 0;
};

/// PNG, JPEG, WebP and GIF; 0 x 0 for everything else.
PictureSize ReadPictureSize(std::span<const std::byte> bytes);

/// The first picture without anything that only describes it. Fails for what no decoder would get through.
Result<std::string> FirstPicture(std::span<const std::byte> bytes);

} // namespace engine
