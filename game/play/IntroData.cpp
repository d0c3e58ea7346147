/*
 * Describes the countdown's sprites and sounds to the engine, without logic of its own.
 */
#include "game/play/IntroData.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(IntroData)
{
    FIELDS(firstSprite, readySprite, setSprite, goSprite, intro3Clip, intro2Clip, intro1Clip, introGoClip)
    OPEN_CLASS()
}

} // namespace rvx
