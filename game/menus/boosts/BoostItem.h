/// One kind of help for the next play. A tap takes one from the player's store; who has none is offered some.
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
    engine::Ref<engine::Label> txtInfo; ///< what it does
    BoostItemType boostType = BoostItemType::Health;
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Slider> slider; ///< of the speed; its parent is the panel that comes and goes
    engine::Ref<engine::Label> txtNum;
    engine::Ref<BuyItemStorePopup> buyItemStorePopup;

    void OnBtnClick();
    void OnSliderValueChange();
    void CheckAndShowBoostItem() { GetObject().SetActive(BoostEffectState::HelpsInMode(boostType)); }
    std::string Description() const; ///< in a line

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
