/*
 * Describes the palette's fields; each entry pairs named with drawn.
 */
#include "game/ui/TextPalette.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(TextColor) { FIELDS(named, drawn) }
DESCRIBE(TextPalette) { FIELDS(colors) }

} // namespace rvx
