/// Shows or hides objects by conditions, each time it becomes active itself.
#pragma once

#include "engine/object/Routine.h"
#include "game/ui/enable/ObjectEnableConditions.h"

namespace rvx {

class ObjectEnableManager : public engine::Component {
public:
    void Describe(engine::Describer&);

    ConditionList objectEnables;
    std::vector<engine::Ref<engine::Object>> listObject; ///< none: its own
    float delay = 0;                                     ///< seconds

    void UpdateObjectEnable();
    void OnEnabled() override;

private:
    void ApplyObjectEnable();
};

} // namespace rvx
