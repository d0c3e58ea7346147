/// Gives more coins at the end of a play. It is always active, so players don't trigger it.
#pragma once

#include "game/content/characters/BaseSkill.h"

namespace rvx {

class ISkillExtraInfo {
public:
    virtual ~ISkillExtraInfo() = default;
    virtual std::string ExtraInfo() const = 0; ///< text on the skill's icon
};

class IncreaseCoinSkill : public BaseSkill, public ISkillExtraInfo {
public:
    void Describe(engine::Describer&);
    std::string Name() const override { return skillName; }
    std::string Information() const override;
    std::string ExtraInfo() const override;
    int XTimes() const { return xTimes; }

    std::string skillName = "Coin bonus";
    int xTimes = 2;
};

} // namespace rvx
