/// Checks picture files and shortens them before they are decoded. Files from outside may ask for more memory than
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

/// Returns the size that a PNG, JPEG, WebP or GIF file claims to have, or 0 x 0 for any other file.
PictureSize ReadPictureSize(std::span<const std::byte> bytes);

/// Returns as much of the file as a decoder needs for the first picture. Fails if the file has no picture or would take
/// too long to decode.
Result<std::string> FirstPicture(std::span<const std::byte> bytes);

} // namespace engine
