/*
 * Sends a typed address to the server as a request for news by mail. Show prepares the form and
 * OnSubmitEmail checks the text before sending it; the answer arrives in a callback, when the form
 * may already be gone. The free functions also serve the feedback form, and both forms share the
 * stored address through AddressKey.
 */
#include "game/menus/support/SubmitEmailUI.h"

#include "engine/object/Describe.h"
#include "game/core/TextUtil.h"
#include "game/data/StoredKey.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(SubmitEmailUI)
{
    FIELDS(emailInput, sendButton, noServerNotice)
    CALLABLE(Hide, OnSubmitEmail)
}

void TellNoServer() { TellPlayer("There is no server yet that could take it. Your text stays here."); }

void OfferSending(Button& send, Object& noServerNotice)
{
    send.GetObject().SetActive(IUserApiService::CanAsk());
    noServerNotice.SetActive(!IUserApiService::CanAsk());
}

void KeepText(InputField& field, std::string_view key)
{
    field.SetText(StoredText(key));
    // The lambda holds only a view of the key, so its characters must outlive the field, as those
    // of the constants in the header do.
    field.changed.Add(&field, [key](const std::string& text) { Store(key, text); });
}

void FillIn(InputField& address, const UserInformation& information)
{
    const std::string typed = StoredText(AddressKey); // possibly in the other form
    // A stored address wins over the one from the server. With neither, the field becomes empty.
    address.SetText(typed.empty() && information ? information->email : typed);
}

void SubmitEmailUI::Show(const UserInformation& information)
{
    if (!userInformation) // otherwise, it may already contain the address that was sent last
        userInformation = information;
    GetObject().SetActive(true);
    OfferSending(*sendButton, *noServerNotice);
    FillIn(*emailInput, information);
}

void SubmitEmailUI::OnSubmitEmail()
{
    const std::string email = emailInput->Text();
    if (!TextUtil::IsValidEmail(email))
        return TellPlayer("Please submit your correct email!");
    if (userInformation && userInformation->email == email)
        return TellPlayer("Your email is already submitted");
    if (!IUserApiService::CanAsk())
        return TellNoServer();
    FollowUsRequest request;
    request.email = email;
    sendButton->SetInteractable(false);
    // Captures the button instead of the form and checks it, because the form may be destroyed
    // before the request fails.
    const auto fail = [button = sendButton] {
        if (button)
            button->SetInteractable(true);
        TellPlayer("Submit failed, please try again!");
    };
    IUserApiService::current->FollowUs(
        request,
        [self = Ref<SubmitEmailUI>(this), email, fail](const FollowUsResponse& answer) {
            if (!answer.success)
                return fail();
            TellPlayer("Success!");
            if (!self)
                return;
            // Remembers the address, so that sending the same one again is refused without a
            // request.
            self->userInformation = GetUserInformationResponse{.email = email};
            self->sendButton->SetInteractable(true);
            self->Hide();
        },
        fail);
}

} // namespace rvx
