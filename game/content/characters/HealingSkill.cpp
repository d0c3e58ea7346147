/*
 * Heals a target by a fixed percentage when the skill is activated. SetTargetObject must have
 * found a target before, or Activate does nothing.
 */
#include "game/content/characters/HealingSkill.h"

#include "engine/object/Describe.h"
#include "engine/object/Object.h"
#include "game/core/language/TextTranslator.h"

#include <fmt/format.h>

namespace rvx {

DESCRIBE(HealingSkill)
{
    BASES(BaseSkill)
    FIELDS(skillName, refillTimeInSeconds, refillRate)
}

std::string HealingSkill::Information() const
{
    // The translated text is known only at run time, so fmt can't check it during compilation.
    return fmt::format(fmt::runtime(Translated("Restore {0}% HP. Refill in {1} seconds.")), refillRate,
                       refillTimeInSeconds);
}

void HealingSkill::SetTargetObject(engine::Ref<engine::Object> candidate)
{
    // An unsuitable candidate leaves the former target in place.
    if (auto target = candidate ? candidate->Get<IHealthRefillable>() : nullptr)
        targetObject = target;
}

void HealingSkill::Activate()
{
    if (targetObject)
        targetObject->RefillHealth(refillRate);
}

} // namespace rvx
