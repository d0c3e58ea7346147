/*
 * Counts 0.05 seconds per unit, so "Hi" takes 0.1 seconds, and rounds the visible share: half of 5
 * characters shows 3.
 */
#include "engine/text/TextReveal.h"

#include "engine/base/Math.h"
#include "engine/base/Unicode.h"

namespace engine {

float RevealTime(std::string_view text)
{
    constexpr float secondsPerUnit = 0.05f;
    int units = 0;
    for (size_t position = 0; position < text.size();)
        units += NextCharacter(text, position) > 0xFFFF ? 2 : 1;
    return float(units) * secondsPerUnit;
}

int RevealedCharacters(int characters, float progress)
{
    return int(std::lround(Clamp01(progress) * float(characters)));
}

} // namespace engine
