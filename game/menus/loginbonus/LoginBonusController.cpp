/*
 * Counts login days for the first active calendar and opens it once if a reward is waiting.
 * OnStarted picks the calendar, counts the day, decides whether to start the delayed opening, and
 * stores today's date last. This order matters, because the count compares today with the date
 * that UpdateTimeLogin overwrites. If the feature is off or no calendar is active, currentMaster
 * stays null, so no day is counted and no calendar opens.
 */
#include "game/menus/loginbonus/LoginBonusController.h"

#include "engine/object/Describe.h"
#include "engine/ui/Interface.h"
#include "game/core/GameClock.h"
#include "game/core/SetShown.h"
#include "game/data/Age.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/FreeForQuestion.h"

namespace rvx {

using namespace engine;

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
        if (!PlayerDataPrefs::isLoginBonusShown && currentMaster && currentMaster->HasRewardToClaim())
            Start(this, ShowOnceBehindTitle());
    }
    SetShown(calendarButton, currentMaster && !currentMaster->IsFinished());
    UpdateTimeLogin(); // days without a calendar aren't counted later
}

/// Opens the calendar when the player has seen the title screen. If the player leaves it before, the next visit tries
/// again.
Routine LoginBonusController::ShowOnceBehindTitle()
{
    constexpr float TitleIsSeen = 1.5f; // seconds
    auto isTitleSeen = [] { return IsFreeForQuestion() && !Interface::Get().HasCover(); };
    // The title must be free both before and after the 1.5 seconds; otherwise the wait starts
    // again.
    do { // a film or a dialog may open meanwhile
        co_await Until(isTitleSeen);
        co_await Seconds(TitleIsSeen);
    } while (!isTitleSeen());
    PlayerDataPrefs::isLoginBonusShown = true;
    ShowLoginBonusPopup();
}

void LoginBonusController::CalculateLoginBonusReward()
{
    if (!currentMaster)
        return;
    // Only dates are compared: starts at 23:50 and 00:10 count as two days, two starts on one date
    // as one.
    const DateTime today = GameClock::Now().Date(), last = PlayerDataPrefs::GetLastLoginDate().Date();
    const bool isNewDay = today > last || IsFarAhead(last, today);
    // isNewDay adds 1 or 0. If the last start was on the 3rd and today is the 5th, login day 4
    // becomes 5, not 6.
    PlayerDataPrefs::SetLoginDay(currentMaster->id, PlayerDataPrefs::GetLoginDay(currentMaster->id) + isNewDay);
}

void LoginBonusController::UpdateTimeLogin()
{
    PlayerDataPrefs::SetLastLoginDate(GameClock::Now().Write(DateForm::Short));
}

void LoginBonusController::ShowLoginBonusPopup()
{
    if (currentMaster)
        loginBonusPopup->Show(currentMaster);
}

} // namespace rvx
