/*
 * Keeps one program-wide list that is replaced as a whole; a lookup takes the first entry whose
 * named colour equals the given one.
 */
#include "engine/text/TagColors.h"

#include <algorithm>

namespace engine {

static std::vector<TagColor>& TagColors()
{
    static std::vector<TagColor> colors;
    return colors;
}

void SetTagColors(std::vector<TagColor> colors) { TagColors() = std::move(colors); }

Color DrawnColor(const Color& named)
{
    const auto found = std::ranges::find(TagColors(), named, &TagColor::named);
    return found == TagColors().end() ? named : found->drawn;
}

} // namespace engine
