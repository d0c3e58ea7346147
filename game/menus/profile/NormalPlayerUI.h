/// The player's picture in a list that folds out: a smaller choice than the window of all pictures.
#pragma once

#include "engine/ui/Dropdown.h"

namespace rvx {

class NormalPlayerUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Dropdown> dropdownAvatar;

    static inline std::vector<engine::SpriteRef> avatarSprites; ///< from the first use on, for the whole run

    void UpdateAvatar(int index);

    void OnStarted() override;
    void OnEnabled() override { ShowChosen(); } ///< another may have been chosen since

private:
    void ShowChosen();
};

} // namespace rvx
