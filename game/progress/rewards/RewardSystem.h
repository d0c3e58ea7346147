/// Gives rewards to the player, then shows them one after the other. Rewards that are given during a play are shown
/// after it.
///
///     RewardSystem::ins()->HandleReceivedRewards(achievement.rewards);
#pragma once

#include "engine/object/Component.h"
#include "game/content/RewardData.h"
#include "game/progress/rewards/RewardReceivedPopup.h"

#include <deque>
#include <functional>

namespace rvx {

class RewardSystem : public engine::Component {
public:
    using RewardRef = engine::AssetRef<RewardData>;

    void Describe(engine::Describer&);
    static engine::Ref<RewardSystem> ins();

    engine::Ref<RewardReceivedPopup> rewardReceivedPopup, rewardReceivedLandscapePopup;
    RewardRef insteadOfOwned; ///< coins for players who already own everything that a reward could unlock

    /// Gives the rewards and saves them before it returns. They are shown one after the other, after those that already
    /// wait. `coinsFor` is shown with coins, to say what they were earned for. It may be empty.
    void HandleReceivedRewards(const std::vector<RewardRef>& rewards, const std::string& coinsFor = "");
    /// For rewards that each player gets only once from this source, for example from an achievement. If a backup is
    /// restored after the player has earned them again, their coins and items count once. Returns the rewards that the
    /// player doesn't have yet.
    static std::vector<RewardRef> OnlyOnce(const std::string& source, std::vector<RewardRef> rewards);
    void HandleReceivedReward(RewardRef reward) { HandleReceivedRewards({std::move(reward)}); }
    /// Returns false during a play or an advertisement, and while a loading screen is open.
    static bool CanShow();
    /// Shows the next reward, if one is waiting and CanShow returns true.
    void ShowRewardReceivedPopup();
    void PutOnShown();
    bool IsShowing() const { return openedPopup && openedPopup->GetObject().IsActive(); }

    void OnFrame() override;

private:
    /// A received reward, as the player sees it.
    struct RewardDisplayInfo {
        RewardType rewardType{};
        engine::SpriteRef icon;
        std::string message;    ///< a sentence, for rewards without a picture
        std::string amountText; ///< "x50", or the name of what was unlocked
        std::string description;
        std::function<void()> putOn = nullptr; ///< selects the look; empty for all other rewards
    };

    void HandleReward(const RewardData& reward, const std::string& coinsFor);
    void HandleUnlock(const RewardData& reward);
    void HandleGetCoin(const RewardData& reward, std::string description = "");
    void HandleGetItem(const RewardData& reward);
    engine::Ref<RewardReceivedPopup> GetRewardReceivedPopup();

    std::deque<RewardDisplayInfo> displayQueue;
    RewardDisplayInfo shown;                      ///< the latest reward that was shown
    engine::Ref<RewardReceivedPopup> openedPopup; ///< the dialog that shows it

    static inline engine::Ref<RewardSystem> instance;
};

} // namespace rvx
