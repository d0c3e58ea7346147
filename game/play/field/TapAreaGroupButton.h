/// Two groups of buttons beside the tap area. Controls and animations of a stage can show and hide them.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class TapAreaGroupButton : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { ins = this; }

    static inline engine::Ref<TapAreaGroupButton> ins;

    engine::Ref<engine::Object> groupButtonLeft, groupButtonRight;

    void SetGroupLeftActive(bool visible) { groupButtonLeft->SetActive(visible); }
    void SetGroupRightActive(bool visible) { groupButtonRight->SetActive(visible); }
};

} // namespace rvx
