/// A form for what players think of the game, or what went wrong in it.
#pragma once

#include "engine/ui/Dropdown.h"
#include "game/menus/support/SubmitEmailUI.h"

namespace rvx {

class SubmitFeedbackUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> emailInput, feedbackInput;
    engine::Ref<engine::Dropdown> feedbackType; ///< comes without options
    engine::Ref<engine::Button> sendButton;     ///< rests while an answer is awaited
    engine::Ref<engine::Object> nobodyListens;  ///< in its place while there is no server

    void Show(const UserInformation& information);
    void Hide() { GetObject().SetActive(false); }
    void OnSubmitFeedback();

    void OnCreated() override;
};

} // namespace rvx
