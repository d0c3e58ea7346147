/// The calendar of rewards for coming back. Each press of its button takes the first day that waits.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/core/language/TextTranslatorUI.h"
#include "game/progress/loginbonus/LoginBonus.h"

#include <functional>

namespace rvx {

/// One day of it.
class LoginBonusItem : public InScriptTextTranslatorUI {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> iconRewardClaimed;
    engine::Ref<engine::Label> txtDay;
    engine::Ref<engine::Image> iconReward;
    engine::Ref<engine::Image> iconDay; ///< its colour tells whether the day is taken, waits, or is still to come

    void Init(LoginBonusRef master, const LoginBonusDayMaster& day, std::function<void()> claimed);
    bool HasRewardToClaim() const { return bonus && bonus->CanClaimDay(dayMaster); }
    void ClaimReward();

    void OnCreated() override {}
    void OnUpdateTextLanguage() override;

private:
    void ShowState();

    LoginBonusRef bonus;
    LoginBonusDayMaster dayMaster;
    std::function<void()> onClaimed;
};

class LoginBonusPopup : public InScriptTextTranslatorUI {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> container; ///< of the days, and of nothing else
    engine::Ref<LoginBonusItem> itemPrefab;
    engine::Ref<engine::Label> loginDayTxt;
    engine::Ref<engine::Object> btnClaim;

    void Show(LoginBonusRef master);
    void Claim();
    void Hide() { GetObject().SetActive(false); }
    void RefreshClaimButton();

    void OnCreated() override {}
    void OnFrame() override;
    void OnUpdateTextLanguage() override;

private:
    void BuildDays();
    void OnClaimed();

    bool isAllClaimed = false; ///< just now

    std::string builtMasterId; ///< whose days are in the container
    LoginBonusRef shownMaster;
};

} // namespace rvx
