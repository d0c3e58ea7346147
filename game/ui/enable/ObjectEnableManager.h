/// Shows or hides objects by conditions, each time that it is activated itself.
#pragma once

#include "engine/object/Routine.h"
#include "game/ui/enable/ObjectEnableConditions.h"

namespace rvx {

class ObjectEnableManager : public engine::Component {
public:
    void Describe(engine::Describer&);

    ConditionList objectEnables;
    std::vector<engine::Ref<engine::Object>> listObject; ///< if empty, its own object
    float delay = 0;                                     ///< seconds

    void UpdateObjectEnable();
    void OnEnabled() override;

private:
    void ApplyObjectEnable();
};

} // namespace rvx
