/// A form for players who want news of the game by mail.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/online/UserService.h"

#include <optional>

namespace rvx {

using UserInformation = std::optional<GetUserInformationResponse>;

/// There is no server that takes what was written. It stays in its form.
void TellNobodyListens();
/// The same before anybody writes: the notice stands in the button's place.
void OfferSending(engine::Button& send, engine::Object& nobodyListens);
/// What is typed is there again after a song, and at the next start.
void KeepText(engine::InputField& field, std::string_view key);
/// The address that the server knows, where the player hasn't typed another one.
void FillIn(engine::InputField& address, const UserInformation& information);

constexpr std::string_view AddressKey = "feedback_address", MessageKey = "feedback_message";

class SubmitEmailUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> emailInput;
    engine::Ref<engine::Button> sendButton;    ///< rests while an answer is awaited
    engine::Ref<engine::Object> nobodyListens; ///< in its place while there is no server

    void Show(const UserInformation& information);
    void Hide() { GetObject().SetActive(false); }
    void OnSubmitEmail();

    void OnCreated() override { KeepText(*emailInput, AddressKey); }

private:
    UserInformation userInformation;
};

} // namespace rvx
