/// Sells the boost that a player has run out of: any number for coins, or one for an advertisement.
#pragma once

#include "game/ads/AdReward.h"
#include "game/menus/boosts/BoostItem.h"
#include "game/ui/OwnedCall.h"

namespace rvx {

class BuyItemStorePopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> forCoins;                   ///< hidden if the game uses no coins
    engine::Ref<engine::Image> itemIconLeft, itemIconRight; ///< in the offer for coins, in the one for an advertisement
    engine::Ref<engine::Label> itemTextLeft, itemTextRight;
    engine::Ref<engine::Label> numItemTextLeft, numCoinItemTextLeft;
    engine::Ref<engine::Label> description;
    int quantity = 1;

    void Show(engine::Ref<BoostItem> item, OwnedCall success, OwnedCall fail);
    void OnDecrease();
    void OnInCrease();
    void OnBuyByCoin();
    void OnBuyByAds();

private:
    void ShowQuantity();
    void GrantItems(BoostItemType type, int count);

    engine::Ref<BoostItem> boostItem;
    int price = 0; ///< coins for one item
    OwnedCall onSuccess, onFail;
    AdReward ad;
};

} // namespace rvx
