/*
 * Shows one boost and lets the player choose it for the next play. A table describes the known
 * types, and the text, the display and the handling of taps depend on its entries. A tap on a sold
 * boost activates it if one is left, and otherwise opens the purchase dialog, which reports back
 * through OnActive or OnBuyFailed. The choice and the speed are kept in BoostEffectState, not in
 * this component, so Refresh reads them again whenever the item is enabled.
 */
#include "game/menus/boosts/BoostItem.h"

#include "engine/app/Analytics.h"
#include "engine/object/Describe.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/levels/ModeChoice.h"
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

/// Describes one kind of boost. The two fixed speeds aren't sold: they only show their rates, and a tap does nothing.
struct BoostItem::Kind {
    BoostItemType type;
    const float* rate; ///< null if the text isn't a fixed rate
    const char* description;
    bool IsSold() const { return description; }
};

const BoostItem::Kind* BoostItem::Find() const
{
    // The table is static because callers keep a pointer into it. Rates are held as pointers too,
    // so Refresh shows the configured value of the moment, not a copy from the first call.
    static const Kind kinds[] = {
        {BoostItemType::Health, &GameConfig::BOOST_HEALTH_RATE, "More hearts: you can miss more notes"},
        {BoostItemType::SpeedDown, &GameConfig::BOOST_SPEED_DOWN_RATE, nullptr},
        {BoostItemType::SpeedUp, &GameConfig::BOOST_SPEED_UP_RATE, nullptr},
        {BoostItemType::GhostTap, nullptr, "Pressing where no note is costs no hearts"},
        {BoostItemType::DuzorAvoz, nullptr, "Catch the star in the song: no lost hearts, more points"},
        {BoostItemType::Speed, nullptr, "Faster notes, and more points for short ones"},
    };
    auto found = std::ranges::find(kinds, boostType, &Kind::type);
    return found == std::end(kinds) ? nullptr : found;
}

std::string BoostItem::Description() const
{
    const Kind* kind = Find();
    if (!kind || !kind->IsSold())
        return "";
    // modes without hearts don't count points
    const bool bringsPoints = !ModeChoice::ins->Rules().Has(GameModeRules::NoHearts);
    return Translated(boostType == BoostItemType::Speed && !bringsPoints ? "Faster notes" : kind->description);
}

void BoostItem::OnEnabled() { Refresh(); }

void BoostItem::Refresh()
{
    const Kind* kind = Find();
    if (!kind)
        return;
    const bool isChosen = BoostEffectState::IsChosen(boostType);
    gInUse->SetActive(isChosen);
    // A boost with neither a fixed rate nor a speed, such as GhostTap, keeps the text that txtInfo
    // already has. The speed boost shows x1.0 until it is chosen.
    if (kind->rate)
        txtInfo->SetText(TextUtil::InLanguage(fmt::format("x{:g}", *kind->rate)));
    else if (boostType == BoostItemType::Speed)
        txtInfo->SetText(TextUtil::InLanguage(fmt::format("x{:.1f}", isChosen ? BoostEffectState::speedBoostRate : 1)));
    if (kind->IsSold())
        txtNum->SetText(std::to_string(BoostEffectState::CountLeft(boostType)));
}

void BoostItem::OnBtnClick()
{
    const Kind* kind = Find();
    if (!kind || !kind->IsSold())
        return;
    if (BoostEffectState::IsChosen(boostType))
        return ToggleSpeedSlider();
    if (BoostEffectState::CountLeft(boostType) >= 1)
        return OnActive();
    buyItemStorePopup->Show(this, {this, [this] { OnActive(); }}, {this, [this] { OnBuyFailed(); }});
}

void BoostItem::OnActive()
{
    // The exchange sets the flag and returns its old value. A repeated call therefore ends here,
    // without a second toast or analytics event and without resetting the speed.
    if (std::exchange(BoostEffectState::IsChosen(boostType), true))
        return;
    if (boostType == BoostItemType::Speed)
        BoostEffectState::speedBoostRate = 1; // not that of an earlier play
    Refresh();
    ToastManager::Instance().showToast(Description());
    ToggleSpeedSlider();
    Analytics::Design("BoostItem:" + std::string(NameOf(boostType)));
}

void BoostItem::OnBuyFailed()
{
    gInUse->SetActive(false);
    TellNoAds();
}

// The speed

void BoostItem::ToggleSpeedSlider()
{
    if (boostType != BoostItemType::Speed || !BoostEffectState::isSpeedBoost)
        return;
    // The slider takes over the stored speed only when the panel is about to open.
    const Ref<Object> panel = slider->GetObject().Parent();
    if (!panel->IsActiveInTree())
        slider->SetValue(BoostEffectState::speedBoostRate);
    panel->SetActive(!panel->IsActiveInTree());
}

// Example: a slider value of 1.27 gives 12.701, which is cut to 12, so 1.2 is stored and "x1.2" is
// shown.
void BoostItem::OnSliderValueChange()
{
    // Rounds down to tenths. The small addition compensates for the rounding errors of floats.
    BoostEffectState::speedBoostRate = float(int(slider->Value() * 10 + 0.001f)) / 10;
    txtInfo->SetText(TextUtil::InLanguage(fmt::format("x{:.1f}", BoostEffectState::speedBoostRate)));
}

} // namespace rvx
