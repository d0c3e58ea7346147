/*
 * Fills the two kinds of rows of an event. Both compare their index with `currentWeek`: smaller
 * ones are finished. A reward row also asks `PlayerDataPrefs` whether its rewards were received,
 * and gets a button only while they are waiting. They are taken by a tap on the row through
 * `Collect`, or by the event screen, which calls `ShowReceived` itself. Both ways end in the same
 * look.
 */
#include "game/menus/events/EventWeekRows.h"

#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/ui/Button.h"
#include "game/core/CommonUtils.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/Weeks.h"
#include "game/menus/events/EventController.h"

namespace rvx {

using namespace engine;

DESCRIBE(WeekEventRegularItemUI)
{
    FIELDS(txtName, iconEasy, iconNormal, iconHard, iconHell, bg, gFinished, gNext, listTxtTrackName)
}
DESCRIBE(WeekEventRewardRegularItemUI) { FIELDS(bg, gFinished, gNext, tRewardHolder, gPrefabRewardItem) }

static constexpr Color Done{0.5f, 0.5f, 0.5f}, ToCome{1, 1, 1};

// A week

void WeekEventRegularItemUI::SetData(int weekIndex, int weekCount, const EventWeekData& week)
{
    constexpr Color Now{1, 162 / 255.f, 14 / 255.f};
    txtName->SetText(ToUpper(Translated(week.weekName)));
    iconEasy->SetActive(week.gameDifficultMode == Difficulty::easy);
    iconNormal->SetActive(week.gameDifficultMode == Difficulty::normal);
    iconHard->SetActive(week.gameDifficultMode == Difficulty::hard);
    iconHell->SetActive(week.gameDifficultMode == Difficulty::hell);

    const bool isCleared = weekIndex < Weeks::ins->currentWeek;
    // With `currentWeek` 2, the rows 0 and 1 are grey, row 2 is highlighted and later ones are
    // white.
    bg->SetColor(isCleared ? Done : weekIndex == Weeks::ins->currentWeek ? Now : ToCome);
    gFinished->SetActive(isCleared);
    // The last week has a row below it only if it gives rewards. In an event of 3 weeks, index 2
    // fails the first test and the rewards decide.
    gNext->SetActive(weekIndex < weekCount - 1 || !week.rewards.empty());

    const SongCatalog::Songs songs = SongCatalog::ins->GetWeekSong(week.weekId);
    // Goes through the labels, not the songs, so labels left over are emptied and songs beyond
    // them aren't listed.
    for (size_t i = 0; i < listTxtTrackName.size(); ++i)
        listTxtTrackName[i]->SetText(i < songs.size() ? songs[i]->songName : "");
}

// The rewards of a week

void AddRewardItem(Ref<Object> prefab, Ref<Object> holder, SpriteRef icon, std::string text)
{
    const Ref<Object> item = Instantiate(prefab, holder);
    item->Get<Image>()->sprite = std::move(icon);
    item->GetInChildren<Label>()->SetText(std::move(text));
}

void WeekEventRewardRegularItemUI::SetData(std::string eventId, int weekIndex, int weekCount, const EventWeekData& week)
{
    const bool reached = weekIndex < Weeks::ins->currentWeek;
    const bool received = PlayerDataPrefs::IsEventRewardReceived(eventId, week.weekId);
    // The id is moved away here, so the lookup above has to come first.
    shownEvent = std::move(eventId);
    shownWeek = week;
    if (reached && !received)
        GetObject().Add<Button>()->click.Add(this, [this] { Collect(); });
    UpdateReceivedRewardStatus(reached, received);
    gNext->SetActive(weekIndex < weekCount - 1);
    for (const AssetRef<RewardData>& reward : week.rewards)
        if (reward) // a newer event may have rewards that this version doesn't know
            AddRewardItem(gPrefabRewardItem, tRewardHolder, reward->icon, Format("x{0}", reward->num));
}

void WeekEventRewardRegularItemUI::Collect()
{
    EventController::HandleReceiveReward(shownEvent, shownWeek);
    ShowReceived();
}

void WeekEventRewardRegularItemUI::ShowReceived()
{
    // Without the button, a second tap can't give the rewards again.
    CommonUtils::RemoveComponent<Button>(&GetObject());
    UpdateReceivedRewardStatus(true, true);
}

void WeekEventRewardRegularItemUI::UpdateReceivedRewardStatus(bool reached, bool received)
{
    constexpr Color Waiting{1, 235 / 255.f, 4 / 255.f};
    gFinished->SetActive(received);
    bg->SetColor(!reached ? ToCome : received ? Done : Waiting);
}

} // namespace rvx
