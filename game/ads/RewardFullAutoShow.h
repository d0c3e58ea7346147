/// A panel that offers a reward for watching an advertisement, and starts it after three seconds unless the player
/// declines. The reward is set in the scene.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "game/ui/controls/TimeCountDown.h"

namespace rvx {

class RewardFullAutoShow : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Event<> onAutoRun; ///< the player has earned the reward
    engine::Event<> onSkip;    ///< declined, not available, failed, or not watched to its end
    engine::Ref<TimeCountDown> txtCountDown;

    void Skip();
    void ShowAdsReward();

    void OnEnabled() override;
};

} // namespace rvx
