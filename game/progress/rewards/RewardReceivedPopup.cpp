/*
 * Fills and opens the reward dialog, either with a sentence or with a picture, amount and
 * description. Each form clears or hides the parts of the other, because the same dialog is used
 * again. Closing it hands control back to RewardSystem.
 */
#include "game/progress/rewards/RewardReceivedPopup.h"

#include "engine/object/Describe.h"
#include "game/progress/rewards/RewardSystem.h"

namespace rvx {

DESCRIBE(RewardReceivedPopup)
{
    FIELDS(rewardIcon, rewardText, numText, guideText, container, buttonUse)
    CALLABLE(Use, Hide)
}

void RewardReceivedPopup::ShowRewardPopup(std::string_view message)
{
    container->SetActive(false);
    buttonUse->SetActive(false);
    rewardText->SetText(message);
    numText->SetText("");
    guideText->SetText("");
    GetObject().SetActive(true);
}

void RewardReceivedPopup::ShowRewardPopup(engine::SpriteRef icon, std::string_view amount, std::string_view guide,
                                          bool canBePutOn)
{
    container->SetActive(true);
    buttonUse->SetActive(canBePutOn);
    rewardText->SetText("");
    numText->SetText(amount);
    guideText->SetText(guide);
    rewardIcon->sprite = std::move(icon);
    GetObject().SetActive(true);
}

void RewardReceivedPopup::Use()
{
    // Must come before Hide, which may already replace the shown reward with the next.
    RewardSystem::ins()->PutOnShown();
    Hide();
}

void RewardReceivedPopup::Hide()
{
    GetObject().SetActive(false);
    // Comes after the dialog is hidden, because this call may open the same dialog again.
    RewardSystem::ins()->ShowRewardReceivedPopup();
}

} // namespace rvx
