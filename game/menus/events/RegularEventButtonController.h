/// The button that opens the running event. Hidden if there is no event, or if banners lead to it.
#pragma once

#include "engine/ui/Label.h"

namespace rvx {

class RegularEventButtonController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> eventNameText, eventDescriptionText; ///< may be null

    void OnStarted() override;
    void UpdateInfo();
    void OnClick() { OpenEvent(); }
    static bool OpenEvent(); ///< false if no event is running
};

} // namespace rvx
