/// Shows its own object only if the remote configuration enables a feature. Checks it again when that configuration is
/// loaded, so a hidden object may appear later.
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
    int DEFAULT = 1;                 ///< used if the remote configuration has no value
    std::string defaultVariableName; ///< a field of GameConfig that replaces DEFAULT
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

/// Shows its object only if the feature's value is one of these. Several such objects can be the variants of one
/// feature.
class GroupObjectEnableController : public BaseObjectEnableController {
public:
    void Describe(engine::Describer&);

    std::vector<int> objectEnableConfigValues;
    std::string note; ///< only for authors of scenes

protected:
    bool IsShownAt(int switchValue) const override;
};

} // namespace rvx
