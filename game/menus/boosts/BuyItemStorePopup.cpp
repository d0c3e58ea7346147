#include "game/menus/boosts/BuyItemStorePopup.h"

#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/Purchases.h"
#include "game/ui/dialogs/ToastManager.h"

#include <limits>

namespace rvx {

using namespace engine;

DESCRIBE(BuyItemStorePopup)
{
    FIELDS(forCoins, itemIconLeft, itemIconRight, itemTextLeft, itemTextRight, numItemTextLeft, numCoinItemTextLeft)
    FIELDS(description)
    RUNTIME(quantity)
    CALLABLE(OnDecrease, OnInCrease, OnBuyByCoin, OnBuyByAds)
}

/// Returns the price of one item. Replaces configured prices below 1, because items would be free or even bring coins.
static int PriceNow() { return GameConfig::NUM_COIN_PER_ITEM < 1 ? 20 : GameConfig::NUM_COIN_PER_ITEM; }

void BuyItemStorePopup::Show(Ref<BoostItem> item, OwnedCall success, OwnedCall fail)
{
    boostItem = item;
    onSuccess = std::move(success);
    onFail = std::move(fail);
    quantity = 1;
    price = PriceNow(); // kept, because a newer configuration can arrive while the dialog is open
    for (const Ref<Image>& picture : {itemIconLeft, itemIconRight})
        picture->sprite = item->icon->sprite;
    for (const Ref<Label>& text : {itemTextLeft, itemTextRight})
        text->SetText(item->txtInfo->Text());
    description->SetText(item->Description());
    forCoins->SetActive(GameConfig::IS_COIN_SYSTEM_ENABLED >= 1);
    ShowQuantity();
    GetObject().SetActive(true);
}

void BuyItemStorePopup::ShowQuantity()
{
    numItemTextLeft->SetText("x" + std::to_string(quantity));
    numCoinItemTextLeft->SetText(std::to_string(quantity * price));
}

void BuyItemStorePopup::OnDecrease()
{
    if (quantity < 2)
        return;
    --quantity;
    ShowQuantity();
}

/// Increases the quantity, unless the total price would be too large for an int. It would become negative, and the
/// player would get coins.
void BuyItemStorePopup::OnInCrease()
{
    if (quantity >= std::numeric_limits<int>::max() / price)
        return;
    ++quantity;
    ShowQuantity();
}

void BuyItemStorePopup::OnBuyByCoin()
{
    if (!GetObject().IsActive())
        return;
    BuyForCoins(quantity * price, false, [this] { GrantItems(boostItem->boostType, quantity); });
}

void BuyItemStorePopup::GrantItems(BoostItemType type, int count)
{
    PlayerDataPrefs::SetBoostItemCount(type, PlayerDataPrefs::GetBoostItemCount(type) + count);
    if (GetObject().IsActive())
        onSuccess(); // this also tells the player what was bought
    else
        TellPlayer("Successfully");
    GetObject().SetActive(false);
}

void BuyItemStorePopup::OnBuyByAds()
{
    ad.Watch(this, [this, type = boostItem->boostType] { GrantItems(type, 1); }, onFail, onFail);
}

} // namespace rvx
