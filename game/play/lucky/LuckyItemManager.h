/// Answers for all lucky items of a play.
#pragma once

#include "game/play/lucky/LuckyItemController.h"
#include "game/progress/LuckyItems.h"

namespace rvx {

class LuckyItemManager : public engine::Component, public ILuckyItems {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<LuckyItemController>> luckyItemsController; ///< the first of each type counts
    engine::Vec2 barOffset{0.36f, 0}; ///< from the end of the health bar to where items stay while they help
    float fallRate = 1;               ///< of their speed. Where notes rise, stars come out just above the targets

    void GenerateLuckyItem(LuckyItemType type) override;
    bool HandleTouch(float x, float y, float z, bool isDownToUp) override;
    bool IsNotLoseHpWhenTouchWrong() const override { return Any(&LuckyItemInfo::isNotLoseHpWhenTouchWrong); }
    bool IsNotLoseHpWhenMissNote() const override { return Any(&LuckyItemInfo::isNotLoseHPWhenMissNote); }
    float GetScoreBoost() const override;

    void OnCreated() override { current = this; }

private:
    std::vector<engine::Ref<LuckyItem>> Activating() const;
    bool Any(bool LuckyItemInfo::* protection) const;
};

} // namespace rvx
