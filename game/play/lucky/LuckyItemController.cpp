/*
 * Keeps a pool of items that only grows when none is free. Callers ask CanGenerateItem first,
 * since GenerateItem checks neither the limit nor the chance. The second class replaces the fixed
 * chance by one that depends on health.
 */
#include "game/play/lucky/LuckyItemController.h"

#include "engine/base/Random.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/play/GameController.h"
#include "game/play/hud/HealthBar.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(LuckyItemController)
{
    FIELDS(itemInfo)
    RUNTIME(numberItemGenerated)
}

DESCRIBE(DuzorAvozItemController)
{
    BASES(LuckyItemController)
    FIELDS(percentHp1, percentHp2, probability_hp1, probability_hp2, probability_hp3)
}

bool LuckyItemController::CanGenerateItem() const
{
    if (itemInfo->numberItemMax != -1 && numberItemGenerated >= itemInfo->numberItemMax)
        return false;
    // A chance of 5 is met by the draws 0 to 4, and a chance of 0 by none.
    return SharedRandom().Int(0, 100) < GetProbabilityActive();
}

void LuckyItemController::GenerateItem()
{
    auto free = std::ranges::find_if(allLuckyItems, [](const Ref<LuckyItem>& item) { return item->IsFree(); });
    if (free == allLuckyItems.end()) {
        allLuckyItems.push_back(Instantiate(itemInfo->itemPrefab, &GetObject()));
        // Adding an item may move the vector's storage, so the iterator has to be taken anew.
        free = std::prev(allLuckyItems.end());
    }
    (*free)->Init(itemInfo);
    ++numberItemGenerated;
}

int DuzorAvozItemController::GetProbabilityActive() const
{
    const Ref<GameController> play = GameController::THIS;
    if (!play || !play->healthBar)
        return 0;
    const float health = play->healthBar->currentHealth * 100 / play->healthBar->MAX_HEALTH;
    // With the defaults, 45 percent health gives a chance of 5. So does exactly 60, because a
    // limit belongs to the step below it.
    return health > float(percentHp1)   ? probability_hp1
           : health > float(percentHp2) ? probability_hp2
                                        : probability_hp3;
}

} // namespace rvx
