/// The dialog in which players type their name. Boards and rankings also open it if the player has no name yet.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/InputField.h"

#include <string>

namespace rvx {

class PlayerNamePopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> nameField;

    /// Raised when the dialog closes, whether a name was saved or not.
    engine::Event<> onClose;
    engine::Event<std::string> ChangePlayerNameEvent; ///< raised after `onClose` if a name was saved

    void SaveName();

    void OnStarted() override;
    void OnDisabled() override;

private:
    /// Removes accents, and all characters that a name can't have. Tells the player if characters were removed.
    void OnNameFieldChanged(const std::string& typed);
};

} // namespace rvx
