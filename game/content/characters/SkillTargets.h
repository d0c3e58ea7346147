/// Interfaces through which skills act on a play.
#pragma once

namespace rvx {

class IHealthRefillable {
public:
    virtual ~IHealthRefillable() = default;
    virtual void RefillHealth(int percent) = 0; ///< percent of the maximum health
};

class IAutoPlaySkillObject {
public:
    virtual ~IAutoPlaySkillObject() = default;
    virtual void AutoPlay() = 0;
    virtual void StopAutoPlay() = 0;
};

} // namespace rvx
