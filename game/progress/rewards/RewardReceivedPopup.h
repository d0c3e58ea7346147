/// Shows one reward that the player has received. When it is closed, the next one opens.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

#include <string_view>

namespace rvx {

class RewardReceivedPopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> rewardIcon;
    engine::Ref<engine::Label> rewardText, numText, guideText;
    engine::Ref<engine::Object> container; ///< contains the picture, its number and its description
    engine::Ref<engine::Object> buttonUse; ///< only shown for looks

    void ShowRewardPopup(std::string_view message);
    void ShowRewardPopup(engine::SpriteRef icon, std::string_view amount, std::string_view guide, bool canBePutOn);
    void Use(); ///< selects the look for the next songs, and closes
    void Hide();
};

} // namespace rvx
