/*
 * Puts the factor xTimes into the skill's texts: with its default of 2, ExtraInfo gives x2 and
 * Information fills {0} with 2.
 */
#include "game/content/characters/IncreaseCoinSkill.h"

#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"

#include <fmt/format.h>

namespace rvx {

DESCRIBE(IncreaseCoinSkill)
{
    BASES(BaseSkill, ISkillExtraInfo)
    FIELDS(skillName, xTimes)
}

std::string IncreaseCoinSkill::Information() const
{
    // The translated text isn't a constant, so fmt can't check it while compiling.
    return fmt::format(fmt::runtime(Translated("Earn x{0} more coins at the end of the game.")), xTimes);
}

std::string IncreaseCoinSkill::ExtraInfo() const { return fmt::format("x{}", xTimes); }

} // namespace rvx
