/*
 * Describes the effect's colours, objects, digit sprites and pool id to the engine, without logic
 * of its own.
 */
#include "game/play/TextScoreBonusEffect.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(TextScoreBonusEffect)
{
    FIELDS(colorEffectBad, colorEffectCool, colorEffectGood, colorEffectPerfect)
    FIELDS(gTextBad, gTextCool, gTextGood, gTextPerfect, container, ratingContainer, comboContainer)
    FIELDS(mainText, numSprites, numSpritesSource, id)
    OPEN_CLASS()
}

} // namespace rvx
