/// The way to the event that runs now. There is none while banners lead to it.
#pragma once

#include "engine/ui/Label.h"

namespace rvx {

class RegularEventButtonController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> eventNameText, eventDescriptionText; ///< may be missing

    void OnStarted() override;
    void UpdateInfo();
    void OnClick() { OpenEvent(); }
    static bool OpenEvent(); ///< false when none runs
};

} // namespace rvx
