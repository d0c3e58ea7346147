/// Asks before the program ends.
#pragma once

#include "engine/ui/Button.h"

namespace rvx {

class ExitGamePopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Button> btnYes, btnNo;
    engine::Ref<engine::Object> gShow; ///< everything that is visible; this component stays active

    void Show() { gShow->SetActive(true); }
    void Hide() { gShow->SetActive(false); }

    void OnCreated() override;
};

} // namespace rvx
