#include "game/progress/rewards/AdAccumulateRewardPopup.h"

#include "engine/object/Describe.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/rewards/AdAccumulateRewardController.h"
#include "game/progress/rewards/RewardSystem.h"
#include "game/ui/layout/BannerArea.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(AdAccumulateRewardPopup)
{
    FIELDS(container, titleTxt, progressImg, checkBoxAnimations, rewardIconImg, rewardDescriptionTxt)
    FIELDS(numRewardRemainTxt)
    RUNTIME(canHide)
    CALLABLE(Hide)
}

static int AdsInRow() { return GameConfig::NUM_AD_ACCUMULATE_PER_REWARD; }

void AdAccumulateRewardPopup::Show(std::function<void()> goOn)
{
    pendingCallbacks.push_back(std::move(goOn));
    BannerArea::RaiseAbove(*container);
    container->SetActive(true);
    if (!canHide)
        return; // the reward is on its way
    const int watched = PlayerDataPrefs::GetNumberAdAccumulateReward();
    canHide = watched < AdsInRow();
    Refresh(canHide ? watched : AdsInRow() - 1);
    if (!canHide)
        Start(this, GrantRewardRoutine());
}

void AdAccumulateRewardPopup::Hide()
{
    if (!canHide)
        return;
    container->SetActive(false);
    for (const std::function<void()>& goOn : std::exchange(pendingCallbacks, {}))
        goOn();
}

void AdAccumulateRewardPopup::Refresh(int ticked)
{
    const auto fill = [](const char* text, auto... numbers) {
        return fmt::format(fmt::runtime(Translated(text)), numbers...);
    };
    titleTxt->SetText(fill("Thank for watching ads\nReceive an reward after {0} more ads",
                           AdsInRow() - PlayerDataPrefs::GetNumberAdAccumulateReward()));
    for (int i = 0; i < int(checkBoxAnimations.size()); ++i) {
        checkBoxAnimations[size_t(i)]->GetObject().SetActive(i < AdsInRow());
        checkBoxAnimations[size_t(i)]->Init(i < ticked);
    }
    progressImg->fillAmount = float(ticked) / float(AdsInRow());
    const AssetRef<RewardData> reward = AdAccumulateRewardController::ins->NextReward();
    rewardIconImg->SetSprite(reward->icon);
    rewardDescriptionTxt->SetText(reward->Description());
    numRewardRemainTxt->SetText(fill("Daily limit reward\n{0}/{1}",
                                     PlayerDataPrefs::GetNumberTimeReceiveAdAccumulateReward(),
                                     GameConfig::NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY));
}

/// In real time: the play that it interrupts stands still.
Routine AdAccumulateRewardPopup::GrantRewardRoutine()
{
    co_await SecondsReal(0.5f);
    FillTo(progressImg, 1, 0.5f).Unscaled();
    co_await SecondsReal(0.5f);
    if (const size_t last = size_t(AdsInRow() - 1); last < checkBoxAnimations.size())
        checkBoxAnimations[last]->Toggle();
    co_await SecondsReal(0.5f);
    // Counted before it is given: who quits in between must not get it twice.
    const AssetRef<RewardData> reward = AdAccumulateRewardController::ins->NextReward();
    PlayerDataPrefs::SetNumberTimeReceiveAdAccumulateReward(PlayerDataPrefs::GetNumberTimeReceiveAdAccumulateReward() +
                                                            1);
    PlayerDataPrefs::SetNumberAdAccumulateReward(0);
    RewardSystem::ins()->HandleReceivedReward(reward);
    co_await SecondsReal(0.2f);
    canHide = true;
    if (AdAccumulateRewardController::HasRewardsLeftToday())
        Refresh(0);
    else
        Hide();
}

} // namespace rvx
