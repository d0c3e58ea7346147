#include "game/progress/rewards/RewardReceivedPopup.h"

#include "engine/object/Describe.h"
#include "game/progress/rewards/RewardSystem.h"

namespace rvx {

DESCRIBE(RewardReceivedPopup)
{
    FIELDS(rewardIcon, rewardText, numText, guideText, container)
    CALLABLE(Hide)
}

void RewardReceivedPopup::ShowRewardPopup(std::string_view message)
{
    container->SetActive(false);
    rewardText->SetText(message);
    numText->SetText("");
    guideText->SetText("");
    GetObject().SetActive(true);
}

void RewardReceivedPopup::ShowRewardPopup(engine::SpriteRef icon, std::string_view amount, std::string_view guide)
{
    container->SetActive(true);
    rewardText->SetText("");
    numText->SetText(amount);
    guideText->SetText(guide);
    rewardIcon->sprite = std::move(icon);
    GetObject().SetActive(true);
}

void RewardReceivedPopup::Hide()
{
    GetObject().SetActive(false);
    RewardSystem::ins()->ShowRewardReceivedPopup();
}

} // namespace rvx
