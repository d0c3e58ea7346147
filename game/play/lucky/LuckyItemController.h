/// Brings the lucky items of one kind, and uses them again.
#pragma once

#include "game/play/lucky/LuckyItem.h"

namespace rvx {

class LuckyItemController : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::shared_ptr<LuckyItemInfo> itemInfo = std::make_shared<LuckyItemInfo>();
    std::vector<engine::Ref<LuckyItem>> allLuckyItems;
    int numberItemGenerated = 0; ///< in this play, those used again too

    bool CanGenerateItem() const; ///< draws by chance
    void GenerateItem();
    virtual int GetProbabilityActive() const { return itemInfo->probabilityActive; }
};

/// The less health is left, the more often it helps.
class DuzorAvozItemController : public LuckyItemController {
public:
    void Describe(engine::Describer&);

    int percentHp1 = 60, percentHp2 = 30; ///< of the health
    int probability_hp1 = 2;              ///< above the first
    int probability_hp2 = 5;              ///< above the second
    int probability_hp3 = 10;

    int GetProbabilityActive() const override;
};

} // namespace rvx
