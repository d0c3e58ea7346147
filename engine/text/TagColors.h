/// Replaces the plain colours that texts name, such as `<color=#FF0000>`, with colours of the game's palette.
#pragma once

#include "engine/base/Math.h"

#include <vector>

namespace engine {

struct TagColor {
    Color named, drawn;
};

/// Sets the replacements for all texts that are laid out from now on.
void SetTagColors(std::vector<TagColor> colors);

/// Returns the replacement of a colour, or the colour itself if it has none.
Color DrawnColor(const Color& named);

} // namespace engine
