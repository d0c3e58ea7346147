/// The calendar with rewards for coming back. Each press on its button takes the first reward that is waiting.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/core/language/TextTranslatorUI.h"
#include "game/progress/loginbonus/LoginBonus.h"

#include <functional>

namespace rvx {

/// One day of the calendar.
class LoginBonusItem : public InScriptTextTranslatorUI {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> iconRewardClaimed;
    engine::Ref<engine::Label> txtDay;
    engine::Ref<engine::Image> iconReward;
    /// its colour shows whether the reward was taken, is waiting, or is still to come
    engine::Ref<engine::Image> iconDay;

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

    engine::Ref<engine::Object> container; ///< the parent of the days; contains nothing else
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

    bool isAllClaimed = false; ///< the player has just taken the last waiting reward

    std::string builtMasterId; ///< id of the calendar whose days are in the container
    LoginBonusRef shownMaster;
};

} // namespace rvx
