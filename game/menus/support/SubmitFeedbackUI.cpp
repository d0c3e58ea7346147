#include "game/menus/support/SubmitFeedbackUI.h"

#include "engine/object/Describe.h"
#include "game/core/TextUtil.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(SubmitFeedbackUI)
{
    FIELDS(emailInput, feedbackInput, feedbackType, sendButton)
    CALLABLE(Hide, OnSubmitFeedback)
}

void SubmitFeedbackUI::OnStarted() { feedbackType->AddOptions({{"Others"}, {"Bug"}, {"NewFeature"}}); }

void SubmitFeedbackUI::Show(const UserInformation& information)
{
    GetObject().SetActive(true);
    if (information && !information->email.empty())
        emailInput->SetText(information->email);
}

void SubmitFeedbackUI::OnSubmitFeedback()
{
    const auto tell = [](std::string_view text) { ToastManager::Instance().showToast(text); };
    if (!TextUtil::IsValidEmail(emailInput->Text()))
        return tell("Please submit your correct email!");
    if (feedbackInput->Text().empty())
        return tell("Please input your feedback!");
    if (!IUserApiService::CanAsk())
        return TellNobodyListens();
    SendFeedbackRequest request;
    request.feedback.SetType(feedbackType->Value());
    request.feedback.SetEmail(emailInput->Text());
    request.feedback.SetContent(feedbackInput->Text());
    sendButton->SetInteractable(false);
    const auto answered = [button = sendButton, tell](std::string_view text) {
        if (button)
            button->SetInteractable(true);
        tell(text);
    };
    const auto fail = [answered] { answered("Submit feedback failed, please try again!"); };
    IUserApiService::current->SendFeedback(
        request,
        [self = Ref<SubmitFeedbackUI>(this), answered, fail](const SendFeedbackResponse& answer) {
            if (!answer.success)
                return answer.message.empty() ? fail() : answered(answer.message);
            answered("Success!");
            if (self)
                self->Hide();
        },
        fail);
}

} // namespace rvx
