/// Manages all lucky items of a play.
#pragma once

#include "game/play/lucky/LuckyItemController.h"
#include "game/progress/LuckyItems.h"

namespace rvx {

class LuckyItemManager : public engine::Component, public ILuckyItems {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<LuckyItemController>> luckyItemsController; ///< only the first one of each type is used
    engine::Vec2 barOffset{0.36f, 0}; ///< place of items at the health bar, relative to its left end
    /// Factor for the speed of falling items. Smaller where notes rise, because stars appear just above the targets
    /// there.
    float fallRate = 1;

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
