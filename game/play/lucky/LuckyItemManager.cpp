/*
 * Connects the play with the controllers of the item kinds. Requests go to the controller of the
 * wanted type, presses are compared with the catchable items of all controllers, and questions
 * about protection and points are answered from the items active at that moment.
 */
#include "game/play/lucky/LuckyItemManager.h"

#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(LuckyItemManager)
{
    BASES(ILuckyItems)
    FIELDS(luckyItemsController, barOffset, fallRate)
}

void LuckyItemManager::GenerateLuckyItem(LuckyItemType type)
{
    auto serves = [type](const Ref<LuckyItemController>& one) { return one->itemInfo->type == type; };
    auto found = std::ranges::find_if(luckyItemsController, serves);
    // The controller draws at random here, so a request may create nothing.
    if (found != luckyItemsController.end() && (*found)->CanGenerateItem())
        (*found)->GenerateItem();
}

/// If a press touches several items, catches the lowest one, or the highest one if notes rise.
bool LuckyItemManager::HandleTouch(float x, float y, float z, bool isDownToUp)
{
    Ref<LuckyItem> caught;
    auto height = [isDownToUp](const Ref<LuckyItem>& item) {
        // The sign turns the order round. Of items at heights 2 and 5, the one at 2 is caught, but
        // if notes rise, -5 is less than -2 and the one at 5 is.
        return item->GetTransform().Position().y * (isDownToUp ? -1 : 1);
    };
    for (const Ref<LuckyItemController>& controller : luckyItemsController)
        for (const Ref<LuckyItem>& item : controller->allLuckyItems)
            if (item->isStarted && !item->IsActivating() && item->IsTouched({x, y, z}) &&
                (!caught || height(item) < height(caught)))
                caught = item;
    if (caught)
        caught->OnActivate();
    return bool(caught);
}

// Collected anew at each call by the clock, so an effect stops counting on time even if the item's
// OnFrame hasn't ended it yet.
std::vector<Ref<LuckyItem>> LuckyItemManager::Activating() const
{
    std::vector<Ref<LuckyItem>> found;
    for (const Ref<LuckyItemController>& controller : luckyItemsController)
        std::ranges::copy_if(controller->allLuckyItems, std::back_inserter(found),
                             [](const Ref<LuckyItem>& item) { return item->IsActivating(); });
    return found;
}

bool LuckyItemManager::Any(bool LuckyItemInfo::* protection) const
{
    return std::ranges::any_of(Activating(), [&](const Ref<LuckyItem>& item) { return (*item->info).*protection; });
}

float LuckyItemManager::GetScoreBoost() const
{
    // Boosts add up instead of multiplying: two items with 0.5 each give 2, and no item leaves the
    // points as they are.
    float boost = 1;
    for (const Ref<LuckyItem>& item : Activating())
        boost += item->info->scoreBoostRate;
    return boost;
}

} // namespace rvx
