/*
 * Passes the start and the end of the skill on to the play that was set as its target.
 * SetTargetObject has to come first, because Activate and EndEffect do nothing without a target.
 * No time is counted here: the durations are only reported to the caller.
 */
#include "game/content/characters/AutoPlaySkill.h"

#include "engine/object/Describe.h"
#include "engine/object/Object.h"
#include "game/core/language/TextTranslator.h"

#include <fmt/format.h>

namespace rvx {

DESCRIBE(AutoPlaySkill)
{
    BASES(BaseSkill)
    FIELDS(skillName, refillTimeInSeconds, autoPlayInSeconds)
}

std::string AutoPlaySkill::Information() const
{
    // The pattern is translated while the program runs, so fmt can't check it at compile time.
    // Translations may swap {0} and {1}, but must not use other numbers.
    return fmt::format(fmt::runtime(Translated("Auto play game in {0} seconds. Refill in {1} seconds.")),
                       autoPlayInSeconds, refillTimeInSeconds);
}

void AutoPlaySkill::SetTargetObject(engine::Ref<engine::Object> candidate)
{
    // A candidate that is null or can't play automatically leaves the earlier target in place.
    if (auto target = candidate ? candidate->Get<IAutoPlaySkillObject>() : nullptr)
        targetObject = target;
}

void AutoPlaySkill::Activate()
{
    if (targetObject)
        targetObject->AutoPlay();
}

void AutoPlaySkill::EndEffect()
{
    if (targetObject)
        targetObject->StopAutoPlay();
}

} // namespace rvx
