/// The panel behind the last song of a week: what the week was worth, and how the road goes on.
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

    LabelRef txtResult;    ///< the week with its scores
    ObjectRef gUnlockWeek; ///< there when a week has opened; missing where none can
    LabelRef txtResult2;   ///< that week with its songs
    ObjectRef btnNext;     ///< there when the story goes on
    bool isPlayed = false; ///< it is told once
    engine::Ref<WeekProgressionUI> weekProgressionUI;
    engine::Ref<CoinRewardInfo> coinRewardInfo;
    engine::Ref<CoinAnimationController> coinAnimationController;

    void OnBtnHomeClick();

    void OnEnabled() override;
    bool IsTelling() const override { return !isPlayed && GetObject().IsActiveInTree(); }

private:
    engine::Routine PlayResult();
    void ShowCoins();
    engine::Routine ShowOpenedWeek(int week);
    engine::Routine ShowClearedWeek();
};

} // namespace rvx
