#include "game/content/characters/IncreaseCoinSkill.h"

#include "engine/object/Describe.h"

#include <fmt/format.h>

namespace rvx {

DESCRIBE(IncreaseCoinSkill)
{
    BASES(BaseSkill, ISkillExtraInfo)
    FIELDS(skillName, xTimes)
}

std::string IncreaseCoinSkill::Information() const
{
    return fmt::format("Earn x{} more coins at the end of the game.", xTimes);
}

std::string IncreaseCoinSkill::ExtraInfo() const { return fmt::format("x{}", xTimes); }

} // namespace rvx
