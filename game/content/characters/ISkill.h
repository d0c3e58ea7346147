/// A skill that players trigger in a play. It keeps no time: the item that shows it does.
#pragma once

#include "engine/object/Object.h"
#include "game/content/characters/BaseSkill.h"
#include "game/content/characters/SkillTargets.h"

namespace rvx {

class ISkill {
public:
    virtual ~ISkill() = default;
    virtual void SetTargetObject(engine::Ref<engine::Object> candidate) = 0; ///< others than its own kind are ignored
    virtual void Activate() = 0;
    virtual void EndEffect() = 0;              ///< in every frame while it recharges
    virtual int EffectionDuration() const = 0; ///< seconds; -1: it works at once
    virtual int RefillTimeInSeconds() const = 0;
};

} // namespace rvx
