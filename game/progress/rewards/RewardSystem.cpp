/*
 * Stores what rewards bring, and queues what the player should see of them. HandleReceivedRewards
 * passes each reward to the handler for its type, which writes the gain first and then adds to
 * displayQueue. ShowRewardReceivedPopup moves the front entry into shown and opens a dialog, whose
 * Hide asks for the next one. OnFrame tries again while no dialog is open, so entries wait in the
 * queue until CanShow allows them.
 */
#include "game/progress/rewards/RewardSystem.h"

#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "engine/view/Screen.h"
#include "game/ads/AdOnScreen.h"
#include "game/core/RandomListUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/Ledger.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/PlayerInfoController.h"
#include "game/progress/gacha/GachaPopup.h"
#include "game/progress/rewards/Prizes.h"
#include "game/progress/rewards/ResultReveal.h"
#include "game/stage/PlayUnderWay.h"
#include "game/ui/KeptTemplate.h"
#include "game/ui/loading/ScreenReady.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(RewardSystem) { FIELDS(rewardReceivedPopup, rewardReceivedLandscapePopup, insteadOfOwned) }

Ref<RewardSystem> RewardSystem::ins() { return KeptTemplate(instance, "RewardSystem"); }

void RewardSystem::HandleReceivedRewards(const std::vector<RewardRef>& rewards, const std::string& coinsFor)
{
    if (rewards.empty())
        return;
    for (const RewardRef& reward : rewards)
        if (reward)
            HandleReward(*reward, coinsFor);
    // One save covers the whole list. It comes before any dialog opens, so closing the game at
    // that point doesn't lose the rewards.
    StoredSettings().Save();
    if (!IsShowing()) // otherwise the next reward opens when the player closes the current one
        ShowRewardReceivedPopup();
}

static const std::string& ItemId(const RewardData& reward)
{
    return reward.specialRewardId.empty() ? reward.id : reward.specialRewardId;
}

std::vector<RewardSystem::RewardRef> RewardSystem::OnlyOnce(const std::string& source, std::vector<RewardRef> rewards)
{
    std::erase_if(rewards, [&source](const RewardRef& reward) {
        const bool isCoins = reward && reward->rewardType == RewardType::GET_COIN;
        const bool isItem = reward && reward->rewardType == RewardType::GET_ITEM;
        // Example: source "a" and a reward "r" of 50 coins call WriteReward with "a-r",
        // "PlayerCoin" and 50. If that returns false, the reward is dropped from the list. Unlocks
        // and null entries have an empty count and stay in the list without being written.
        const std::string count = isCoins ? "PlayerCoin" : isItem ? "gachaItem_" + ItemId(*reward) : "";
        return !count.empty() && !WriteReward(source + "-" + reward->id, count, reward->num);
    });
    return rewards;
}

void RewardSystem::HandleReward(const RewardData& reward, const std::string& coinsFor)
{
    if (reward.rewardType == RewardType::GET_COIN)
        HandleGetCoin(reward, coinsFor);
    else if (reward.rewardType == RewardType::GET_ITEM)
        HandleGetItem(reward);
    else
        HandleUnlock(reward);
}

void RewardSystem::HandleGetCoin(const RewardData& reward, std::string description)
{
    PlayerDataPrefs::AddPlayerCoin(reward.num);
    // Comes after the coins are added, so that the display can take up the new number.
    PlayerInfoController::Instance().UpdatePlayerCoin();
    if (GameConfig::IS_COIN_SYSTEM_ENABLED < 1)
        return; // the coins are kept, but only shown if the configuration enables coins
    displayQueue.push_back({reward.rewardType, reward.icon, "", Format("x{0}", reward.num), std::move(description)});
}

void RewardSystem::HandleGetItem(const RewardData& reward)
{
    PlayerDataPrefs::AddGachaItemCount(ItemId(reward), reward.num);
    // Lets the gacha machines that exist now update to the new number.
    for (const Ref<GachaPopup>& machine : FindAll<GachaPopup>())
        machine->UpdateInfo();
    displayQueue.push_back({reward.rewardType, reward.icon, "", Format("x{0}", reward.num), reward.Description()});
}

/// Unlocks prizes, or gives coins if the player already owns all of them.
void RewardSystem::HandleUnlock(const RewardData& reward)
{
    // A reward that names its prize gives at least one, even if its num is 0: max(0, 1) is 1.
    // Without a name, num alone counts.
    const int count = std::max(reward.num, reward.specialRewardId.empty() ? 0 : 1);
    const std::vector<Prize> prizes = RandomListUtil::TakeRandom(PrizesLeft(reward), count);
    // The substitute goes straight to HandleGetCoin, so its num is added as coins whatever its
    // type. If insteadOfOwned is null, the player gets nothing here.
    if (prizes.empty() && insteadOfOwned)
        HandleGetCoin(*insteadOfOwned, Translated("You have all of these already. Take some coins!"));
    for (const Prize& prize : prizes) {
        prize.Unlock();
        DebugLog::Log("REWARD UNLOCK {}{}", prize.prefix, prize.id);
        displayQueue.push_back({reward.rewardType, prize.icon, prize.message, prize.name, reward.Description()});
        // The function holds its own copy of the prize, because it runs when the player presses
        // the button, long after this list is gone.
        if (prize.isLook)
            displayQueue.back().putOn = [prize] { prize.PutOn(); };
    }
}

// Showing the rewards

/// Returns the dialog for the current orientation of the screen. Creates it when it is first needed.
Ref<RewardReceivedPopup> RewardSystem::GetRewardReceivedPopup()
{
    const ScreenOrientation held = Screen::Orientation();
    const bool isWide = held == ScreenOrientation::LandscapeLeft || held == ScreenOrientation::LandscapeRight;
    // A reference to the member, so that the dialog created below is kept there and used again for
    // this orientation.
    Ref<RewardReceivedPopup>& popup = isWide ? rewardReceivedLandscapePopup : rewardReceivedPopup;
    if (!popup) {
        const char* path = isWide ? "RewardReceivedLandscapePopup" : "RewardReceivedPopup";
        popup = Instantiate(Resources::Template(path), &GetObject())->Get<RewardReceivedPopup>();
    }
    return popup;
}

bool RewardSystem::CanShow() { return !IsPlayUnderWay() && !IsAdOnScreen() && IsScreenSeen(); }

void RewardSystem::ShowRewardReceivedPopup()
{
    if (displayQueue.empty() || !CanShow())
        return;
    // The entry leaves the queue when it opens, not when it closes. PutOnShown and OnFrame
    // therefore work with shown. It must be set only while no dialog is open, or the reward on
    // screen would be replaced unseen.
    shown = std::move(displayQueue.front());
    displayQueue.pop_front();
    openedPopup = GetRewardReceivedPopup();
    // The message decides the form of the dialog: songs and weeks have a sentence, while coins,
    // items, singers and looks leave it empty.
    if (shown.message.empty())
        openedPopup->ShowRewardPopup(shown.icon, shown.amountText, shown.description, bool(shown.putOn));
    else
        openedPopup->ShowRewardPopup(shown.message);
}

void RewardSystem::PutOnShown()
{
    if (shown.putOn)
        shown.putOn();
}

/// Shows the next reward as soon as possible. If a play begins while a reward is shown, hides it and shows it again
/// after the play.
void RewardSystem::OnFrame()
{
    // Runs on each frame without an open dialog, so rewards held back by a play, an advertisement
    // or a loading screen appear once that ends.
    if (!IsShowing() && IsResultTold())
        return ShowRewardReceivedPopup();
    if (!IsShowing() || !IsPlayUnderWay())
        return;
    openedPopup->GetObject().SetActive(false);
    // Goes to the front, so that it is shown before the rewards earned during the play. This
    // happens once per interruption, because IsShowing is false from now on and CanShow refuses to
    // open a dialog until the play ends.
    displayQueue.push_front(shown);
}

} // namespace rvx
