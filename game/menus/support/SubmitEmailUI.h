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

class SubmitEmailUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> emailInput;
    engine::Ref<engine::Button> sendButton;    ///< rests while an answer is awaited
    engine::Ref<engine::Object> nobodyListens; ///< in its place while there is no server

    void Show(const UserInformation& information);
    void Hide() { GetObject().SetActive(false); }
    void OnSubmitEmail();

private:
    UserInformation userInformation;
};

} // namespace rvx
