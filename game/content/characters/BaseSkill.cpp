/*
 * Describes the icon that skills have in common, besides ISkillInfo.
 */
#include "game/content/characters/BaseSkill.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(BaseSkill)
{
    BASES(ISkillInfo)
    FIELDS(icon)
}

} // namespace rvx
