/// A boost for the next play. A tap chooses it. If the player has none left, a dialog offers some.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/progress/BoostEffectState.h"

namespace rvx {

class BuyItemStorePopup;

class BoostItem : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> gInUse;
    engine::Ref<engine::Label> txtInfo; ///< its rate, or its effect in a word
    BoostItemType boostType = BoostItemType::Health;
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Slider> slider; ///< for the speed boost; its parent is the panel that opens and closes
    engine::Ref<engine::Label> txtNum;
    engine::Ref<BuyItemStorePopup> buyItemStorePopup;

    void OnBtnClick();
    void OnSliderValueChange();
    void CheckAndShowBoostItem() { GetObject().SetActive(BoostEffectState::HelpsInMode(boostType)); }
    std::string Description() const; ///< the effect in one line; "" for boosts that aren't sold

    void OnEnabled() override;

private:
    struct Kind;
    const Kind* Find() const;
    void Refresh();
    void OnActive();
    void OnBuyFailed();
    void ToggleSpeedSlider();
};

} // namespace rvx
