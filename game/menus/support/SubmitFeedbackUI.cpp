/*
 * Sends a message with its type and the player's address to the server. Both texts are stored
 * while the player types, so they outlast a closed form and a failed request. After a success only
 * the message is removed; the address stays for the next time.
 */
#include "game/menus/support/SubmitFeedbackUI.h"

#include "engine/object/Describe.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/StoredKey.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(SubmitFeedbackUI)
{
    FIELDS(emailInput, feedbackInput, feedbackType, sendButton, noServerNotice)
    CALLABLE(Hide, OnSubmitFeedback)
}

void SubmitFeedbackUI::OnCreated()
{
    KeepText(*emailInput, AddressKey);
    KeepText(*feedbackInput, MessageKey);
}

void SubmitFeedbackUI::Show(const UserInformation& information)
{
    GetObject().SetActive(true);
    OfferSending(*sendButton, *noServerNotice);
    // The server receives the index in this list.
    feedbackType->SetOptions({{Translated("Others")}, {Translated("Bug")}, {Translated("NewFeature")}});
    FillIn(*emailInput, information);
}

void SubmitFeedbackUI::OnSubmitFeedback()
{
    const auto tell = [](std::string_view text) { ToastManager::Instance().showToast(text); };
    if (!TextUtil::IsValidEmail(emailInput->Text()))
        return tell(Translated("Please submit your correct email!"));
    if (feedbackInput->Text().empty())
        return tell(Translated("Please input your feedback!"));
    if (!IUserApiService::CanAsk())
        return TellNoServer();
    SendFeedbackRequest request;
    request.feedback.SetType(feedbackType->Value());
    request.feedback.SetEmail(emailInput->Text());
    request.feedback.SetContent(feedbackInput->Text());
    sendButton->SetInteractable(false);
    // Each outcome of the request passes through here, so the button doesn't stay disabled after
    // an answer. The form may be gone by then, but the player is told anyway.
    const auto answered = [button = sendButton, tell](std::string_view text) {
        if (button)
            button->SetInteractable(true);
        tell(text);
    };
    const auto fail = [answered] { answered(Translated("Submit failed, please try again!")); };
    IUserApiService::current->SendFeedback(
        request,
        [self = Ref<SubmitFeedbackUI>(this), sent = feedbackInput->Text(), answered,
         fail](const SendFeedbackResponse& answer) {
            if (!answer.success)
                return answer.message.empty() ? fail() : answered(answer.message);
            answered(Translated("Success!"));
            // Compares with storage, which follows each change of the field and exists without the
            // form. If "Hello" was sent and the text is now "Hello again", the new text and the
            // open form are left alone.
            if (StoredText(MessageKey) != sent)
                return; // the player is writing another message
            // Comes before the check of self, so that a sent message doesn't return in a form that
            // is created later.
            Store(MessageKey, "");
            if (!self)
                return;
            self->feedbackInput->SetText("");
            self->Hide();
        },
        fail);
}

} // namespace rvx
