/// A form for players who want news of the game by mail.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/online/UserService.h"

#include <optional>

namespace rvx {

using UserInformation = std::optional<GetUserInformationResponse>;

/// Tells the player that no server can receive the text, and that it stays in the form.
void TellNoServer();
/// Shows the button if there is a server that receives the text, otherwise the notice in its place.
void OfferSending(engine::Button& send, engine::Object& noServerNotice);
/// Stores the text of a field whenever it changes, and fills the field with the stored text now.
void KeepText(engine::InputField& field, std::string_view key);
/// Fills in the address that the player has typed. If there is none, uses the one that the server knows.
void FillIn(engine::InputField& address, const UserInformation& information);

constexpr std::string_view AddressKey = "feedback_address", MessageKey = "feedback_message";

class SubmitEmailUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> emailInput;
    engine::Ref<engine::Button> sendButton;     ///< disabled while waiting for an answer
    engine::Ref<engine::Object> noServerNotice; ///< shown instead while there is no server

    void Show(const UserInformation& information);
    void Hide() { GetObject().SetActive(false); }
    void OnSubmitEmail();

    void OnCreated() override { KeepText(*emailInput, AddressKey); }

private:
    UserInformation userInformation;
};

} // namespace rvx
