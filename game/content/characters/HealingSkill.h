/// Restores a part of the player's health.
#pragma once

#include "game/content/characters/ISkill.h"

namespace rvx {

class HealingSkill : public BaseSkill, public ISkill {
public:
    void Describe(engine::Describer&);

    std::string skillName = "Healing";
    int refillTimeInSeconds = 30;
    int refillRate = 50; ///< percent of the maximum health

    std::string Name() const override { return skillName; }
    std::string Information() const override;

    void SetTargetObject(engine::Ref<engine::Object> candidate) override;
    void Activate() override;
    void EndEffect() override {}
    int EffectionDuration() const override { return -1; }
    int RefillTimeInSeconds() const override { return refillTimeInSeconds; }

private:
    engine::Ref<IHealthRefillable> targetObject; ///< belongs to the latest play
};

} // namespace rvx
