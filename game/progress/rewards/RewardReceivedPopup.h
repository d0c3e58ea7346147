/// Shows one thing that the player has got. Closing it shows the next.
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
    engine::Ref<engine::Object> container; ///< of the picture and what belongs to it
    engine::Ref<engine::Object> buttonUse; ///< for looks

    void ShowRewardPopup(std::string_view message);
    void ShowRewardPopup(engine::SpriteRef icon, std::string_view amount, std::string_view guide, bool canBePutOn);
    void Use(); ///< from the next song on
    void Hide();
};

} // namespace rvx
