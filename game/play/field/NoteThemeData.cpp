/*
 * Describes the three parts of a note theme to the engine.
 */
#include "game/play/field/NoteThemeData.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(NoteThemeData)
{
    FIELDS(tapArea, shortNote, longNote)
    OPEN_CLASS()
}

} // namespace rvx
