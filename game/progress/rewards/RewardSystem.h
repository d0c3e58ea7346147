/// Gives the player what a reward stands for, then shows it, one thing after the other. A play isn't disturbed: what
/// comes meanwhile is shown behind it.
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
    RewardRef insteadOfOwned; ///< coins for those who have all that a reward could unlock

    /// On the disk when it returns. Shown one after the other, behind those that wait already. Coins say what they are
    /// for, if that is told.
    void HandleReceivedRewards(const std::vector<RewardRef>& rewards, const std::string& coinsFor = "");
    void HandleReceivedReward(RewardRef reward) { HandleReceivedRewards({std::move(reward)}); }
    /// Neither a play nor an advertisement is disturbed, and no loading page is covered.
    static bool CanShow();
    /// The next one; nothing when all have been seen.
    void ShowRewardReceivedPopup();
    void PutOnShown();
    bool IsShowing() const { return openedPopup && openedPopup->GetObject().IsActive(); }

    void OnFrame() override;

private:
    /// One thing that the player has got.
    struct RewardDisplayInfo {
        RewardType rewardType{};
        engine::SpriteRef icon;
        std::string message;    ///< a sentence in place of a picture
        std::string amountText; ///< "x50", or the name of the only one
        std::string description;
        std::function<void()> putOn = nullptr; ///< none for what can't be worn
    };

    void HandleReward(const RewardData& reward, const std::string& coinsFor);
    void HandleUnlock(const RewardData& reward);
    void HandleGetCoin(const RewardData& reward, std::string description = "");
    void HandleGetItem(const RewardData& reward);
    engine::Ref<RewardReceivedPopup> GetRewardReceivedPopup();

    std::deque<RewardDisplayInfo> displayQueue;
    RewardDisplayInfo shown;                      ///< last
    engine::Ref<RewardReceivedPopup> openedPopup; ///< with it

    static inline engine::Ref<RewardSystem> instance;
};

} // namespace rvx
