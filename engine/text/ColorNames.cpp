/*
 * Turns a color written in text into a Color, or into nothing if the text is not understood. Names
 * and hexadecimal digits are both brought to a 0xRRGGBBAA number first, which is then split into
 * four fractions from 0 to 1.
 */
#include "engine/text/Markup.h"

#include <charconv>
#include <map>

namespace engine {

namespace {

// The search is exact, so "Red" is not found. The values have no alpha; the caller appends it.
std::optional<uint32_t> NamedColor(std::string_view name)
{
    static const std::map<std::string_view, uint32_t> names = {
        {"aqua", 0x00FFFF},    {"black", 0x000000},    {"blue", 0x0000FF},      {"brown", 0xA52A2A},
        {"cyan", 0x00FFFF},    {"darkblue", 0x0000A0}, {"fuchsia", 0xFF00FF},   {"gray", 0x808080},
        {"green", 0x008000},   {"grey", 0x808080},     {"lightblue", 0xADD8E6}, {"lime", 0x00FF00},
        {"magenta", 0xFF00FF}, {"maroon", 0x800000},   {"navy", 0x000080},      {"olive", 0x808000},
        {"orange", 0xFFA500},  {"purple", 0x800080},   {"red", 0xFF0000},       {"silver", 0xC0C0C0},
        {"teal", 0x008080},    {"white", 0xFFFFFF},    {"yellow", 0xFFFF00},
    };
    auto found = names.find(name);
    return found == names.end() ? std::nullopt : std::optional(found->second);
}

Color FromBytes(uint32_t rgba)
{
    return {float(rgba >> 24) / 255, float(rgba >> 16 & 255) / 255, float(rgba >> 8 & 255) / 255,
            float(rgba & 255) / 255};
}

/// Converts 0xRGBA to 0xRRGGBBAA.
uint32_t Widen(uint32_t rgba)
{
    // Spreads the four digits so that each has a byte of its own, then doubles each digit by
    // multiplying with 17: 0xF80F becomes 0x0F08000F, then 0xFF8800FF.
    return ((rgba >> 12 & 15) << 24 | (rgba >> 8 & 15) << 16 | (rgba >> 4 & 15) << 8 | (rgba & 15)) * 17;
}

} // namespace

std::optional<Color> ParseColor(std::string_view text)
{
    if (!text.starts_with('#')) {
        auto named = NamedColor(text);
        return named ? std::optional(FromBytes(*named << 8 | 255)) : std::nullopt;
    }
    text.remove_prefix(1);
    uint32_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    // Refuses an empty number, one too large for 32 bits, and anything after the digits.
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    switch (text.size()) {
    case 3:
        return FromBytes(Widen(value << 4 | 15));
    case 4:
        return FromBytes(Widen(value));
    case 6:
        return FromBytes(value << 8 | 255);
    case 8:
        return FromBytes(value);
    default:
        return std::nullopt;
    }
}

} // namespace engine
