/// The panel after the last song of a week. Shows the week's scores and coins, and the week that was unlocked.
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/Label.h"
#include "game/menus/weeks/WeekProgressionUI.h"
#include "game/progress/rewards/CoinAnimationController.h"
#include "game/progress/rewards/CoinRewardInfo.h"
#include "game/progress/rewards/ResultReveal.h"

namespace rvx {

class RVXWeekClear : public engine::Component, public IResultReveal {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using LabelRef = engine::Ref<engine::Label>;

    void Describe(engine::Describer&);

    LabelRef txtResult;    ///< the finished week with its scores
    ObjectRef gUnlockWeek; ///< shown if a week was unlocked; may be null
    LabelRef txtResult2;   ///< the unlocked week with its songs
    ObjectRef btnNext;     ///< shown if another week follows
    bool isPlayed = false; ///< everything was revealed; this happens only once
    engine::Ref<WeekProgressionUI> weekProgressionUI;
    engine::Ref<CoinRewardInfo> coinRewardInfo;
    engine::Ref<CoinAnimationController> coinAnimationController;

    void OnBtnHomeClick();

    void OnEnabled() override;
    void OnStarted() override;
    bool IsStillShowing() const override { return !isPlayed && GetObject().IsActiveInTree(); }

private:
    engine::Routine PlayResult();
    void ShowCoins();
    engine::Routine ShowOpenedWeek(int week);
    engine::Routine ShowClearedWeek();
};

} // namespace rvx
