/// What skills act on in a play.
#pragma once

namespace rvx {

class IHealthRefillable {
public:
    virtual ~IHealthRefillable() = default;
    virtual void RefillHealth(int percent) = 0; ///< of the most that there can be
};

class IAutoPlaySkillObject {
public:
    virtual ~IAutoPlaySkillObject() = default;
    virtual void AutoPlay() = 0;
    virtual void StopAutoPlay() = 0;
};

} // namespace rvx
