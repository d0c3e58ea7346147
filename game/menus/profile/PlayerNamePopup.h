/// Where players type their name. Rankings open it too for those who have none yet.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/InputField.h"

#include <string>

namespace rvx {

class PlayerNamePopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    static constexpr size_t ShortestName = 4, LongestName = 15;

    engine::Ref<engine::InputField> nameField;

    engine::Event<> onClose;                          ///< saved or not
    engine::Event<std::string> ChangePlayerNameEvent; ///< after `onClose`

    void SaveName();

    void OnStarted() override;
    void OnDisabled() override;

private:
    /// Keeps what every server and font knows, plain letters, digits and blanks, and says so when it drops others.
    void OnNameFieldChanged(const std::string& typed);
};

} // namespace rvx
