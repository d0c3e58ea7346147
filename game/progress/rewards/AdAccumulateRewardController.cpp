#include "game/progress/rewards/AdAccumulateRewardController.h"

#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "engine/view/Screen.h"
#include "game/core/GameClock.h"
#include "game/data/Age.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/rewards/AdAccumulateRewardPopup.h"
#include "game/progress/rewards/RewardSystem.h"
#include "game/ui/KeptTemplate.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(ListRewardData) { FIELDS(listRewardData) }
DESCRIBE(AdAccumulateRewardController) { RUNTIME(isShowing) }

void AdAccumulateRewardController::OnCreated() { current = ins = this; }

void AdAccumulateRewardController::OnStarted()
{
    listRewardData = Resources::Load<ListRewardData>("rewards/collections/ad_accumulate_reward");
}

/// Empties the row if its date isn't today's. Only checked once in each run of the program, so that players who play
/// past midnight keep their row. Called at the first advertisement, because the server's time is known by then.
void AdAccumulateRewardController::BeginNewDay()
{
    if (std::exchange(isDayChecked, true))
        return;
    const DateTime today = GameClock::Now();
    if (!IsNewDay(PlayerDataPrefs::GetLastAdAccumulateDate(), today))
        return;
    PlayerDataPrefs::SetNumberTimeReceiveAdAccumulateReward(0);
    PlayerDataPrefs::SetNumberAdAccumulateReward(0);
    PlayerDataPrefs::SetLastAdAccumulateDate(today.Write(DateForm::Short));
}

/// Returns whether the player can still get a reward today.
bool AdAccumulateRewardController::IsOn() const
{
    return PlayerDataPrefs::GetNumberTimeReceiveAdAccumulateReward() <
               GameConfig::NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY &&
           GameConfig::NUM_AD_ACCUMULATE_PER_REWARD > 0 && NextReward();
}

AssetRef<RewardData> AdAccumulateRewardController::NextReward() const
{
    if (!listRewardData || listRewardData->listRewardData.empty())
        return nullptr;
    const auto& rewards = listRewardData->listRewardData;
    return rewards[size_t(PlayerDataPrefs::GetNumberTimeReceiveAdAccumulateReward()) % rewards.size()];
}

/// Ticks the next box. A full row pays at once, so that players keep the reward if they close the program now.
void AdAccumulateRewardController::CountNumberTimeWatchAd()
{
    BeginNewDay();
    const int full = std::max(GameConfig::NUM_AD_ACCUMULATE_PER_REWARD, 0);
    const int count = std::clamp(PlayerDataPrefs::GetNumberAdAccumulateReward() + 1, 0, full);
    const AssetRef<RewardData> reward = NextReward();
    const bool isPaid = count == full && IsOn();
    PlayerDataPrefs::SetNumberAdAccumulateReward(isPaid ? 0 : count);
    if (!isPaid)
        return;
    PlayerDataPrefs::SetNumberTimeReceiveAdAccumulateReward(PlayerDataPrefs::GetNumberTimeReceiveAdAccumulateReward() +
                                                            1);
    RewardSystem::ins()->HandleReceivedReward(reward);
}

AdAccumulateRewardController::PopupRef AdAccumulateRewardController::PopupForScreen()
{
    const ScreenOrientation orientation = Screen::Orientation();
    if (orientation == ScreenOrientation::LandscapeLeft || orientation == ScreenOrientation::LandscapeRight)
        return KeptTemplate(landscapePopup, "Prefabs/AdAccumulateRewardScreenLandscape");
    return KeptTemplate(portraitPopup, "Prefabs/AdAccumulateRewardScreen");
}

/// Shows the boxes, then the advertisement. If no reward is left today or the dialog can't be created, the
/// advertisement starts at once.
void AdAccumulateRewardController::OnWatchAd(std::function<void()> goOn)
{
    BeginNewDay();
    const PopupRef popup = IsOn() ? PopupForScreen() : PopupRef();
    auto end = [this, goOn = std::move(goOn)] {
        if (goOn)
            goOn();
        isShowing = false;
    };
    if (!popup)
        return end();
    popup->Show(end);
    isShowing = true;
}

void AdAccumulateRewardController::Hide()
{
    for (const PopupRef& popup : {portraitPopup, landscapePopup})
        if (popup)
            popup->container->SetActive(false);
    isShowing = false;
}

} // namespace rvx
