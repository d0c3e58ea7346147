/*
 * Shows how full the row is and holds back what should follow until the dialog is hidden. Show
 * queues a callback and redraws from the stored counts, and Hide runs the queue in order.
 */
#include "game/progress/rewards/AdAccumulateRewardPopup.h"

#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/rewards/AdAccumulateRewardController.h"
#include "game/ui/layout/BannerArea.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(AdAccumulateRewardPopup)
{
    FIELDS(container, titleTxt, progressImg, checkBoxAnimations, rewardIconImg, rewardDescriptionTxt)
    FIELDS(numRewardRemainTxt)
    CALLABLE(Hide)
}

static int AdsInRow() { return GameConfig::NUM_AD_ACCUMULATE_PER_REWARD; }

void AdAccumulateRewardPopup::Show(std::function<void()> goOn)
{
    pendingCallbacks.push_back(std::move(goOn));
    BannerArea::RaiseAbove(*container);
    container->SetActive(true);
    Refresh();
}

void AdAccumulateRewardPopup::Hide()
{
    container->SetActive(false);
    // The queue is emptied before the calls, so a callback that opens the dialog again adds to a
    // new list and doesn't disturb this loop.
    for (const std::function<void()>& goOn : std::exchange(pendingCallbacks, {}))
        goOn();
}

void AdAccumulateRewardPopup::Refresh()
{
    const int ticked = PlayerDataPrefs::GetNumberAdAccumulateReward();
    const auto fill = [](const char* text, auto... numbers) {
        return fmt::format(fmt::runtime(Translated(text)), numbers...);
    };
    // With a row of 5 and 2 ticked boxes, the text says 3 and the bar below is filled to 0.4.
    titleTxt->SetText(fill("Thank for watching ads\nReceive an reward after {0} more ads", AdsInRow() - ticked));
    for (int i = 0; i < int(checkBoxAnimations.size()); ++i) {
        checkBoxAnimations[size_t(i)]->GetObject().SetActive(i < AdsInRow());
        checkBoxAnimations[size_t(i)]->Init(i < ticked);
    }
    // The controller opens the dialog only while IsOn holds, so here the row is longer than 0 and
    // the next reward isn't null.
    progressImg->fillAmount = float(ticked) / float(AdsInRow());
    const AssetRef<RewardData> reward = AdAccumulateRewardController::ins->NextReward();
    rewardIconImg->SetSprite(reward->icon);
    rewardDescriptionTxt->SetText(reward->Description());
    numRewardRemainTxt->SetText(fill("Daily limit reward\n{0}/{1}",
                                     PlayerDataPrefs::GetNumberTimeReceiveAdAccumulateReward(),
                                     GameConfig::NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY));
}

} // namespace rvx
