/// Shows its own object while a feature is switched on by the remote configuration. A hidden one appears when the
/// switch turns on later.
///
///     Foods  from=ui/Button
///         +ObjectEnableController  name=FOOD_MODE  DEFAULT=0
#pragma once

#include "game/data/RemoteKeys.h"
#include "game/ui/enable/ObjectEnableConditions.h"

namespace rvx {

class BaseObjectEnableController : public engine::Component {
public:
    void Describe(engine::Describer&);

    RemoteFeatureKey name = RemoteFeatureKey::DEFAULT;
    int DEFAULT = 1;                 ///< while the remote configuration has no value
    std::string defaultVariableName; ///< a switch of GameConfig that gives this default
    ConditionList othersObjectEnableCondition;

    void OnStarted() override;

protected:
    virtual bool IsShownAt(int switchValue) const = 0;

private:
    void ApplyObjectEnable();
};

class ObjectEnableController : public BaseObjectEnableController {
public:
    void Describe(engine::Describer&);

protected:
    bool IsShownAt(int switchValue) const override { return switchValue > 0; }
};

/// One of several faces of a feature: its object is shown while the switch holds one of the values.
class GroupObjectEnableController : public BaseObjectEnableController {
public:
    void Describe(engine::Describer&);

    std::vector<int> objectEnableConfigValues;
    std::string note; ///< for those who write scenes

protected:
    bool IsShownAt(int switchValue) const override;
};

} // namespace rvx
