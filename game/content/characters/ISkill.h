/// A skill that players trigger during a play. It doesn't measure time: SkillItemController, which shows the skill,
/// does.
#pragma once

#include "engine/object/Object.h"
#include "game/content/characters/BaseSkill.h"
#include "game/content/characters/SkillTargets.h"

namespace rvx {

class ISkill {
public:
    virtual ~ISkill() = default;
    /// Ignores objects that the skill can't act on.
    virtual void SetTargetObject(engine::Ref<engine::Object> candidate) = 0;
    virtual void Activate() = 0;
    virtual void EndEffect() = 0;              ///< called in each frame while the skill recharges
    virtual int EffectionDuration() const = 0; ///< seconds; -1 if the effect is immediate
    virtual int RefillTimeInSeconds() const = 0;
};

} // namespace rvx
