/// A panel that offers a reward for an advertisement and begins it by itself, unless the player declines within three
/// seconds. What it offers stands in the scene.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "game/ui/controls/TimeCountDown.h"

namespace rvx {

class RewardFullAutoShow : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Event<> onAutoRun; ///< it was earned
    engine::Event<> onSkip;    ///< declined, none there, failed or not watched to its end
    engine::Ref<TimeCountDown> txtCountDown;

    void Skip();
    void ShowAdsReward();

    void OnEnabled() override;
};

} // namespace rvx
