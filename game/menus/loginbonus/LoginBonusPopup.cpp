/*
 * Builds one item for each day of a calendar and hands out the rewards one at a time. Claim finds
 * the first waiting item, whose ClaimReward marks the day, passes on the rewards and calls back
 * into OnClaimed. That updates the button and sets isAllClaimed, which OnFrame checks to close the
 * calendar once the rewards are no longer showing.
 */
#include "game/menus/loginbonus/LoginBonusPopup.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/rewards/RewardSystem.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(LoginBonusItem)
{
    BASES(InScriptTextTranslatorUI)
    FIELDS(iconRewardClaimed, txtDay, iconReward, iconDay)
}
DESCRIBE(LoginBonusPopup)
{
    BASES(InScriptTextTranslatorUI)
    FIELDS(container, itemPrefab, loginDayTxt, btnClaim)
    CALLABLE(Claim, Hide)
}

// A day

void LoginBonusItem::Init(LoginBonusRef master, const LoginBonusDayMaster& day, std::function<void()> claimed)
{
    bonus = std::move(master);
    dayMaster = day;
    onClaimed = std::move(claimed);
    // Needs bonus and dayMaster from above, because the text is made from them.
    OnUpdateTextLanguage();
    if (day.iconReward)
        iconReward->sprite = day.iconReward;
    ShowState();
}

void LoginBonusItem::ShowState()
{
    constexpr Color Claimed{0.5f, 0.5f, 0.5f}, Waiting{1, 235 / 255.f, 4 / 255.f}, ToCome{1, 18 / 255.f, 219 / 255.f};
    const bool isClaimed = PlayerDataPrefs::IsLoginBonusRewardClaimed(bonus->id, dayMaster.day);
    iconRewardClaimed->SetActive(isClaimed);
    // A taken day is grey whatever else holds. Otherwise, yellow marks a waiting day and pink the
    // rest.
    iconDay->SetColor(isClaimed ? Claimed : HasRewardToClaim() ? Waiting : ToCome);
}

void LoginBonusItem::OnUpdateTextLanguage()
{
    // The language may change before Init, when there is no day to show yet. A day's own dayText
    // replaces the counted form, such as "DAY 3".
    if (bonus)
        txtDay->SetText(dayMaster.dayText.empty() ? Format(Translated("DAY {0}"), dayMaster.day) : dayMaster.dayText);
}

void LoginBonusItem::ClaimReward()
{
    if (!HasRewardToClaim())
        return;
    // This is saved together with the rewards.
    PlayerDataPrefs::SetLoginBonusRewardClaimed(bonus->id, dayMaster.day, 1);
    // The key names the calendar and the day: day 3 of a calendar with the id "may" gives
    // "bonus-may-3".
    if (const Ref<RewardSystem> rewards = RewardSystem::ins())
        rewards->HandleReceivedRewards(
            RewardSystem::OnlyOnce("bonus-" + bonus->id + "-" + std::to_string(dayMaster.day), dayMaster.rewards));
    ShowState();
    if (onClaimed)
        onClaimed();
}

// The calendar

void LoginBonusPopup::Show(LoginBonusRef master)
{
    // The master must not be null, since its id is read right away. Days are kept if the same
    // calendar is shown again.
    shownMaster = std::move(master);
    if (builtMasterId != shownMaster->id)
        BuildDays();
    GetObject().SetActive(true);
    RefreshClaimButton();
    isAllClaimed = false; // nothing was taken yet, so the calendar stays open
}

void LoginBonusPopup::BuildDays()
{
    // The child has to be gone at once, or this loop would never see the count reach 0.
    while (container->ChildCount() > 0)
        DestroyNow(container->Child(0));
    for (const LoginBonusDayMaster& day : shownMaster->days)
        Instantiate(itemPrefab, container)->Init(shownMaster, day, [this] { OnClaimed(); });
    OnUpdateTextLanguage();
    builtMasterId = shownMaster->id;
}

/// Closes the calendar together with the last reward, so that the player doesn't need another press.
void LoginBonusPopup::OnFrame()
{
    if (isAllClaimed && !RewardSystem::ins()->IsShowing())
        Hide();
}

void LoginBonusPopup::OnClaimed()
{
    RefreshClaimButton();
    isAllClaimed = !shownMaster->HasRewardToClaim();
}

void LoginBonusPopup::OnUpdateTextLanguage()
{
    if (!shownMaster)
        return;
    const int today = PlayerDataPrefs::GetLoginDay(shownMaster->id);
    // With days 1 to 7, login day 7 or more gives the text of the last day, and login day 3 gives
    // "Login Day: 3".
    const bool isLast = std::ranges::all_of(shownMaster->days, [today](const auto& day) { return day.day <= today; });
    loginDayTxt->SetText(isLast ? Translated("The last day of this calendar!")
                                : Format(Translated("Login Day: {0}"), today));
}

void LoginBonusPopup::Claim()
{
    for (const Ref<LoginBonusItem>& day : container->AllInChildren<LoginBonusItem>())
        if (day->HasRewardToClaim()) {
            day->ClaimReward();
            break;
        }
    RefreshClaimButton();
}

void LoginBonusPopup::RefreshClaimButton() { btnClaim->SetActive(shownMaster && shownMaster->HasRewardToClaim()); }

} // namespace rvx
