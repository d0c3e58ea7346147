#include "game/menus/loginbonus/LoginBonusController.h"

#include "engine/object/Describe.h"
#include "game/core/GameClock.h"
#include "game/core/SetShown.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"

namespace rvx {

DESCRIBE(LoginBonusController)
{
    FIELDS(loginBonusCollection, loginBonusPopup, calendarButton)
    CALLABLE(ShowLoginBonusPopup)
}

void LoginBonusController::OnStarted()
{
    if (GameConfig::IS_LOGIN_BONUS_ENABLED >= 1) {
        const std::vector<LoginBonusRef> active = loginBonusCollection->GetActiveMasters();
        currentMaster = active.empty() ? nullptr : active.front();
        CalculateLoginBonusReward();
        if (!PlayerDataPrefs::isLoginBonusShown && currentMaster && currentMaster->HasRewardToClaim()) {
            ShowLoginBonusPopup();
            PlayerDataPrefs::isLoginBonusShown = true;
        }
    }
    SetShown(calendarButton, currentMaster && !currentMaster->IsFinished());
    UpdateTimeLogin(); // days without a calendar don't count later either
}

void LoginBonusController::CalculateLoginBonusReward()
{
    if (!currentMaster)
        return;
    const bool isNewDay = GameClock::Now().Date() > PlayerDataPrefs::GetLastLoginDate().Date();
    PlayerDataPrefs::SetLoginDay(currentMaster->id, PlayerDataPrefs::GetLoginDay(currentMaster->id) + isNewDay);
}

void LoginBonusController::UpdateTimeLogin()
{
    PlayerDataPrefs::SetLastLoginDate(GameClock::Now().Write(engine::DateForm::Short));
}

void LoginBonusController::ShowLoginBonusPopup()
{
    if (currentMaster)
        loginBonusPopup->Show(currentMaster);
}

} // namespace rvx
