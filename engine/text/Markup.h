/// Reads a label's text: UTF-8 with `<color=#RRGGBB>`, `<color=name>` and `</color>`. Any other "<" is an ordinary
/// letter.
#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace engine {

struct MarkedLetter {
    char32_t code = 0;
    uint16_t color = 0; ///< 0 for the label's own colour, else the index in the list of colours plus one
};

struct MarkupColor {
    std::optional<Color> color; ///< none if the name is unknown: the outer colour is then used
    uint16_t outer = 0;         ///< the colour after the closing tag, numbered as in MarkedLetter
};

/// Splits a text into letters with their colours. Combines letters with their accents (e + ^ = ê), because fonts have
/// them in this form. Damaged bytes become U+FFFD, and invisible characters are left out.
void ReadMarkup(std::string_view text, std::vector<MarkedLetter>& letters, std::vector<MarkupColor>& colors);

/// Reads "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or a name such as "orange". Returns nothing for other texts.
std::optional<Color> ParseColor(std::string_view text);

} // namespace engine
