/// Reads a label's text: UTF-8 with `<color=#RRGGBB>`, `<color=name>` and `</color>`. Any other "<" is a letter.
#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace engine {

struct MarkedLetter {
    char32_t code = 0;
    uint16_t color = 0; ///< 0: the label's own, else the place in the list of colours plus one
};

struct MarkupColor {
    std::optional<Color> color; ///< none: the word was unknown, the outer colour goes on
    uint16_t outer = 0;         ///< what holds again after the closing tag
};

/// Letters come composed (e + ^ = ê), so that fonts have them; broken bytes come as U+FFFD, invisible signs not at all.
void ReadMarkup(std::string_view text, std::vector<MarkedLetter>& letters, std::vector<MarkupColor>& colors);

/// "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or a name such as "orange".
std::optional<Color> ParseColor(std::string_view text);

} // namespace engine
