#include "game/menus/boosts/BoostItem.h"

#include "engine/app/Analytics.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/LevelController.h"
#include "game/menus/boosts/BuyItemStorePopup.h"
#include "game/progress/BoostEffectState.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(BoostItem)
{
    FIELDS(gInUse, txtInfo, boostType, icon, slider, txtNum, buyItemStorePopup)
    CALLABLE(OnBtnClick, OnSliderValueChange, CheckAndShowBoostItem)
}

/// The two speeds have no use: they show their rates, and a tap does nothing.
struct BoostItem::Kind {
    BoostItemType type;
    bool* isChosen;
    const float* rate; ///< none: the scene says what it does
    bool isSold = true;
};

const BoostItem::Kind* BoostItem::Find() const
{
    using State = BoostEffectState;
    static const Kind kinds[] = {
        {BoostItemType::Health, &State::isHealthBoost, &GameConfig::BOOST_HEALTH_RATE},
        {BoostItemType::SpeedDown, &State::isSpeedDownBoost, &GameConfig::BOOST_SPEED_DOWN_RATE, false},
        {BoostItemType::SpeedUp, &State::isSpeedUpBoost, &GameConfig::BOOST_SPEED_UP_RATE, false},
        {BoostItemType::GhostTap, &State::isGhostTapBoost, nullptr},
        {BoostItemType::DuzorAvoz, &State::isDuzorAvozBoost, nullptr},
        {BoostItemType::Speed, &State::isSpeedBoost, nullptr},
    };
    auto found = std::ranges::find(kinds, boostType, &Kind::type);
    return found == std::end(kinds) ? nullptr : found;
}

bool BoostItem::IsAvailable() const
{
    if (boostType == BoostItemType::DuzorAvoz)
        return LevelController::ins->HasDuzorAvozBoostItem();
    return boostType != BoostItemType::GhostTap || LevelController::ins->HasGhostTappingItem();
}

void BoostItem::OnEnabled() { Refresh(); }

void BoostItem::Refresh()
{
    const Kind* kind = Find();
    if (!kind)
        return;
    gInUse->SetActive(*kind->isChosen);
    if (kind->rate)
        txtInfo->SetText(fmt::format("x{:g}", *kind->rate));
    else if (boostType == BoostItemType::Speed)
        txtInfo->SetText(fmt::format("x{:.1f}", BoostEffectState::GetSpeedRate()));
    if (kind->isSold)
        txtNum->SetText(std::to_string(PlayerDataPrefs::GetBoostItemCount(boostType)));
}

void BoostItem::OnBtnClick()
{
    const Kind* kind = Find();
    if (!kind || !kind->isSold)
        return;
    if (*kind->isChosen)
        return ToggleSpeedSlider();
    if (PlayerDataPrefs::GetBoostItemCount(boostType) >= 1)
        return OnActive();
    buyItemStorePopup->Show(this, {this, [this] { OnActive(); }}, {this, [this] { OnBuyFailed(); }});
}

void BoostItem::OnActive()
{
    bool& isChosen = *Find()->isChosen;
    if (isChosen)
        return;
    PlayerDataPrefs::SetBoostItemCount(boostType, PlayerDataPrefs::GetBoostItemCount(boostType) - 1);
    isChosen = true;
    Refresh();
    ToggleSpeedSlider();
    Analytics::Design("BoostItem:" + std::string(NameOf(boostType)));
}

void BoostItem::OnBuyFailed()
{
    gInUse->SetActive(false);
    ToastManager::Instance().showToast(Translated("No ads or network is not available, please try again later"));
}

// The speed

void BoostItem::ToggleSpeedSlider()
{
    if (boostType != BoostItemType::Speed || !BoostEffectState::isSpeedBoost)
        return;
    const Ref<Object> panel = slider->GetObject().Parent();
    if (!panel->IsActiveInTree())
        slider->SetValue(BoostEffectState::speedBoostRate);
    panel->SetActive(!panel->IsActiveInTree());
}

void BoostItem::OnSliderValueChange()
{
    // In tenths, never rounded up. The small part makes up for what a float can't hold.
    BoostEffectState::speedBoostRate = float(int(slider->Value() * 10 + 0.001f)) / 10;
    txtInfo->SetText(fmt::format("x{:.1f}", BoostEffectState::speedBoostRate));
}

} // namespace rvx
