/// A dropdown list for the player's avatar. It is a smaller alternative to SelectPlayerAvatarPopup.
#pragma once

#include "engine/ui/Dropdown.h"

namespace rvx {

class NormalPlayerUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Dropdown> dropdownAvatar;

    /// Filled at the first use, and kept until the program ends.
    static inline std::vector<engine::SpriteRef> avatarSprites;

    void UpdateAvatar(int index);

    void OnStarted() override;
    void OnEnabled() override { ShowChosen(); } ///< the player may have chosen another avatar elsewhere

private:
    void ShowChosen();
};

} // namespace rvx
