/// Hits the player's notes automatically for some seconds. The player can still hit notes, too.
#pragma once

#include "game/content/characters/ISkill.h"

namespace rvx {

class AutoPlaySkill : public BaseSkill, public ISkill {
public:
    void Describe(engine::Describer&);

    static inline bool TRIGGERED_AUTO_PLAY = false; ///< set by the play

    std::string skillName = "Auto Play";
    int refillTimeInSeconds = 30;
    int autoPlayInSeconds = 5;

    std::string Name() const override { return skillName; }
    std::string Information() const override;

    void SetTargetObject(engine::Ref<engine::Object> candidate) override;
    void Activate() override;
    void EndEffect() override;
    int EffectionDuration() const override { return autoPlayInSeconds; }
    int RefillTimeInSeconds() const override { return refillTimeInSeconds; }

private:
    engine::Ref<IAutoPlaySkillObject> targetObject; ///< the latest play
};

} // namespace rvx
