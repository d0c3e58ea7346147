/// Creates the lucky items of one kind, and reuses them.
#pragma once

#include "game/play/lucky/LuckyItem.h"

namespace rvx {

class LuckyItemController : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::shared_ptr<LuckyItemInfo> itemInfo = std::make_shared<LuckyItemInfo>();
    std::vector<engine::Ref<LuckyItem>> allLuckyItems;
    int numberItemGenerated = 0; ///< in this play, including reused items

    bool CanGenerateItem() const; ///< decides at random, within the limit of items in one play
    void GenerateItem();
    virtual int GetProbabilityActive() const { return itemInfo->probabilityActive; }
};

/// Creates items more often when less health is left.
class DuzorAvozItemController : public LuckyItemController {
public:
    void Describe(engine::Describer&);

    int percentHp1 = 60, percentHp2 = 30; ///< percent of the full health
    int probability_hp1 = 2;              ///< chance in percent, with more health than percentHp1
    int probability_hp2 = 5;              ///< with more health than percentHp2
    int probability_hp3 = 10;

    int GetProbabilityActive() const override;
};

} // namespace rvx
