/// A form for opinions about the game, and for reports of faults.
#pragma once

#include "engine/ui/Dropdown.h"
#include "game/menus/support/SubmitEmailUI.h"

namespace rvx {

class SubmitFeedbackUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> emailInput, feedbackInput;
    engine::Ref<engine::Dropdown> feedbackType; ///< Show sets its options
    engine::Ref<engine::Button> sendButton;     ///< disabled while waiting for an answer
    engine::Ref<engine::Object> noServerNotice; ///< shown instead while there is no server

    void Show(const UserInformation& information);
    void Hide() { GetObject().SetActive(false); }
    void OnSubmitFeedback();

    void OnCreated() override;
};

} // namespace rvx
