/*
 * Runs one draw of the lanterns from payment to prize. DrawGacha picks the prize, takes the
 * payment and stores a note of both before the light starts, so the animation only leads to a
 * result that is already fixed. OnFrame moves the light and clears isRunning at the target, and
 * ReceiveRewardRoutine waits for that flag before it calls Grant. OnDisabled takes the same way
 * out when the player leaves early. Open has to come first, because drawing and displaying read
 * gachaMaster without a check.
 */
#include "game/progress/gacha/GachaPopup.h"

#include "engine/base/Random.h"
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/core/AnalyticsHub.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/gacha/GachaDrawer.h"
#include "game/progress/rewards/RewardSystem.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(GachaPopup)
{
    FIELDS(listRewardUI, descriptionText, numItemPerRoundText, numPlayerItemText, iconItemInButton, iconItemInfo)
    FIELDS(buttonDrawEffect, buttonDrawImg, drawSoundEff)
    RUNTIME(isDrawing)
    CALLABLE(DrawGacha, Close)
}

/// The setting that stores the ids of the lanterns (GachaMaster) and of the drawn prize. It is saved together with the
/// payment.
static constexpr std::string_view Pending = "gacha_pending";

// Display

void GachaPopup::Open(AssetRef<GachaMaster> gacha)
{
    gachaMaster = std::move(gacha);
    SetupRewardUI();
    UpdateInfo();
    GetObject().SetActive(true);
}

/// Fills the ring with the prizes that can still be won. They repeat if there are fewer prizes than fields.
void GachaPopup::SetupRewardUI()
{
    const std::vector<GachaRewardMaster*> prizes = GachaDrawer::Drawable(*gachaMaster);
    // With three prizes and eight fields the ring shows 0 1 2 0 1 2 0 1. Without prizes the loop
    // is skipped, which also keeps the modulo from dividing by zero, and the fields stay as they
    // were.
    for (size_t i = 0; i < listRewardUI.size() && !prizes.empty(); ++i) {
        const GachaRewardMaster& shown = *prizes[i % prizes.size()];
        if (listRewardUI[i]->rewardId != shown.reward->id)
            listRewardUI[i]->SetLight(0); // the light of the last draw belongs to another prize
        listRewardUI[i]->SetInfo(shown.reward->id, shown.icon, shown.reward->num);
        listRewardUI[i]->SetBackground(shown.customBgIcon, shown.customColor);
    }
    iconItemInfo->sprite = iconItemInButton->sprite = gachaMaster->itemRequire->icon;
    numItemPerRoundText->SetText("x" + std::to_string(gachaMaster->numItemPerRound));
}

void GachaPopup::UpdateInfo()
{
    const bool canPay = gachaMaster->PayableRounds() > 0;
    numPlayerItemText->SetText(std::to_string(PlayerDataPrefs::GetGachaItemCount(gachaMaster->itemRequire->id)));
    buttonDrawEffect->SetActive(canPay);
    buttonDrawImg->color.a = canPay ? 1 : 0.6f;
    descriptionText->SetText(Replace(gachaMaster->DescriptionByCurrentLanguage(), "T_T", "\n"));
}

void GachaPopup::Close()
{
    if (!isDrawing)
        GetObject().SetActive(false);
}

// Drawing a prize

void GachaPopup::DrawGacha()
{
    if (isDrawing)
        return;
    const std::string& item = gachaMaster->itemRequire->id;
    if (gachaMaster->PayableRounds() < 1)
        return TellPlayer("Not enough item!!!");
    drawn = GachaDrawer::Draw(*gachaMaster);
    // Nothing has been paid at this point, so a draw without a result costs the player nothing.
    if (!drawn)
        return;
    isDrawing = true;
    PlayerDataPrefs::AddGachaItemCount(item, -gachaMaster->numItemPerRound);
    // GrantPending builds the same "gacha/reward" text to find the prize again, so both places
    // must keep the same format.
    StoredSettings().SetText(Pending, gachaMaster->id + "/" + drawn->id);
    StoredSettings().Save();
    numPlayerItemText->SetText(std::to_string(PlayerDataPrefs::GetGachaItemCount(item)));
    StartDrawAnimation(*drawn);
    AnalyticsHub::Instance().CustomGameEvents->DesignEventWithValue("Gacha:" + gachaMaster->id + ":Draw", 1);
}

// Chooses at random among the fields that show the prize, for example 1, 4 or 7. If no field shows
// it, the light stops at field 0, but the player still gets the drawn prize.
void GachaPopup::StartDrawAnimation(const RewardData& reward)
{
    std::vector<int> fields;
    for (size_t i = 0; i < listRewardUI.size(); ++i)
        if (listRewardUI[i]->rewardId == reward.id)
            fields.push_back(int(i));
    targetIndex = fields.empty() ? 0 : fields[SharedRandom().Index(fields.size())];
    lapCount = 0;
    timeCounter = 0;
    // Must be set before the routine starts, because its first wait ends as soon as isRunning is
    // false.
    isRunning = true;
    AudioManager2::Instance().PlaySFX(drawSoundEff, "");
    Start(this, ReceiveRewardRoutine());
}

void GachaPopup::OnFrame()
{
    if (isRunning)
        UpdateDrawAnimation();
}

void GachaPopup::UpdateDrawAnimation()
{
    timeCounter += Time::Delta();
    if (timeCounter < timeStep)
        return;
    // The rest of the time is dropped, so the light moves at most one field in a frame. At 60
    // frames a second, it moves on every second frame.
    timeCounter = 0;
    AudioManager2::Instance().PlaySFX("tick");
    const int count = int(listRewardUI.size());
    if (++currentIndex == count) {
        currentIndex = 0;
        ++lapCount;
    }
    // A lap counts when the light passes from the last field to field 0. From field 3 of 8 with
    // target 2, the fifth lap is complete after 37 steps, and the light stops after 39.
    isRunning = lapCount < minLapCount || currentIndex != targetIndex;
    // The trail fades 1, 0.8, 0.6, 0.4, 0.2, and the last step darkens all of it but the head.
    // Adding count keeps the index from going negative: field 1 minus 4 plus 8 gives field 5.
    for (int behind = 0; behind < TrailLength; ++behind) {
        const float light = float(TrailLength - behind) / TrailLength;
        listRewardUI[size_t((currentIndex - behind + count) % count)]->SetLight(isRunning || !behind ? light : 0);
    }
}

Routine GachaPopup::ReceiveRewardRoutine()
{
    co_await Until([this] { return !isRunning; });
    co_await Seconds(0.2f);
    Grant();
    SetupRewardUI();
    UpdateInfo();
    co_await Seconds(0.5f);
    // Cleared last, so that a new draw or Close has to wait until the result has been seen for
    // half a second.
    isDrawing = false;
}

void GachaPopup::Grant()
{
    // Emptying `drawn` first makes a second call return early, so the routine and OnDisabled can't
    // both pay the same prize.
    const AssetRef<RewardData> reward = std::exchange(drawn, nullptr);
    if (!reward)
        return;
    StoredSettings().Erase(Pending); // saved together with the reward
    RewardSystem::ins()->HandleReceivedReward(reward);
}

/// Gives the prize if the player leaves while the light is running. If the program is ending, the next start gives it.
void GachaPopup::OnDisabled()
{
    isRunning = isDrawing = false;
    if (!World::Get().IsQuitting())
        Grant();
}

// Searches the whole list and not just the active gachas, so a prize is still paid after its
// period has ended.
void GachaPopup::GrantPending(const GachaMasterCollection& gachas)
{
    const std::string pending = StoredSettings().GetText(Pending);
    if (pending.empty())
        return;
    for (const AssetRef<GachaMaster>& gacha : gachas.listGachaMaster)
        for (const GachaRewardMaster& one : gacha->listRewards)
            if (pending == gacha->id + "/" + one.reward->id) {
                StoredSettings().Erase(Pending);
                return RewardSystem::ins()->HandleReceivedReward(one.reward);
            }
}

} // namespace rvx
