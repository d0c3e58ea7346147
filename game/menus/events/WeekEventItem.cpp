/*
 * Fills one row with either a week or the rewards of a week, depending on which `SetData` is
 * called. The state comes from comparing the week's index with `currentWeek`, and for rewards also
 * from whether they are claimed. Rewards that are waiting make the row a button. A tap passes
 * `rewardList` to the `EventController` of the scene, which claims them and shows them in its
 * panel.
 */
#include "game/menus/events/WeekEventItem.h"

#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/Button.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/Weeks.h"
#include "game/menus/events/EventController.h"

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(WeekEventItem::ItemType, week, reward)
DESCRIBE(WeekEventItem)
{
    FIELDS(type, txtName, txtHardMode, gGlow, gFinished, gNext, listTxtTrackName, tRewardHolder, gPrefabRewardItem)
    RUNTIME(weekSetting, rewardList)
}

void WeekEventItem::SetData(const EventWeekSetting& setting)
{
    weekSetting = setting;
    txtName->SetText(ToUpper(Translated(setting.weekName)));
    txtHardMode->SetText(ToUpper(EnumOf<Difficulty>().Text(int64_t(setting.hardMode))));
    Weeks& weeks = *Weeks::ins;
    gGlow->SetActive(setting.index == weeks.currentWeek);
    gFinished->SetActive(setting.index < weeks.currentWeek);
    gNext->SetActive(type == ItemType::week || setting.index == weeks.GetMaxWeekLocal() - 1);

    const SongCatalog::Songs songs = SongCatalog::ins->GetWeekSong(setting.index);
    // Labels without a song are hidden, and songs beyond the last label are left out.
    for (size_t i = 0; i < listTxtTrackName.size(); ++i) {
        listTxtTrackName[i]->GetObject().SetActive(i < songs.size());
        if (i < songs.size())
            listTxtTrackName[i]->SetText(songs[i]->songName);
    }
}

static const char* LabelOf(EventRewardType type)
{
    switch (type) {
    case EventRewardType::GirlFriend:
        return "GIRLFRIEND";
    case EventRewardType::OpponentCharacter:
        return "OPPONENT";
    case EventRewardType::ArrowTheme:
        return "ARROW";
    // Any other type is shown with this text too.
    default:
        return "BOYFRIEND";
    }
}

void WeekEventItem::SetData(std::vector<EventReward> rewards)
{
    rewardList = std::move(rewards);
    // The first reward decides the state of the whole row, which is why the list can't be empty.
    const EventReward& first = rewardList.front();
    const bool isClaimed = first.IsClaimed(ModeChoice::ins->eventId);
    // With `currentWeek` 2, unclaimed rewards of index 1 are waiting, and those of index 2 are not
    // yet earned.
    const bool isWaiting = first.weekIndex < Weeks::ins->currentWeek && !isClaimed;
    if (isWaiting)
        LetCollect();
    gGlow->SetActive(isWaiting);
    gFinished->SetActive(isClaimed);
    gNext->SetActive(type == ItemType::week || first.weekIndex != Weeks::ins->GetMaxWeekLocal());
    for (const EventReward& reward : rewardList)
        AddRewardItem(gPrefabRewardItem, tRewardHolder, reward.rewardIcon, LabelOf(reward.rewardType));
}

void WeekEventItem::LetCollect()
{
    if (GetObject().Get<Button>())
        return; // the row is filled again, and the button uses the rewards that are shown then
    GetObject().Add<Button>()->click.Add(
        this, [this] { FindFirst<EventController>()->ReceiveReward(rewardList, rewardList.front().weekIndex); });
}

} // namespace rvx
