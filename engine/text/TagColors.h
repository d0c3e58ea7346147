/// Texts name plain colours: `<color=#FF0000>`. What is drawn in their place belongs to the game's palette.
#pragma once

#include "engine/base/Math.h"

#include <vector>

namespace engine {

struct TagColor {
    Color named, drawn;
};

/// For all texts that are laid out from now on.
void SetTagColors(std::vector<TagColor> colors);

/// Colours without a replacement are drawn as they are named.
Color DrawnColor(const Color& named);

} // namespace engine
