/*
 * Builds a row of week nodes that begins with the current week, joins them with lines, and keeps
 * their locks, selection and scroll position up to date. LoadWeekProgression fills weekItems once,
 * and the other methods search that list, so a week without a node is passed over. The order of
 * following weeks in the WeekRelationship decides which line slot each of them gets, both when the
 * lines are drawn and when they are recoloured after an unlock. A click is handed on to WeekSelect
 * and changes nothing here.
 */
#include "game/menus/weeks/WeekProgressionUI.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/core/DelayedAction.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/menus/weeks/WeekSelect.h"
#include "game/sound/AudioManager2.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(WeekProgressionUI)
{
    FIELDS(weekItemPrefab, weekContainer, scrollRect)
    RUNTIME(isMapLoaded, weekItems)
    CALLABLE(LoadWeekProgression, PlayAnimUnlockNextWeek)
}

void WeekProgressionUI::OnStarted()
{
    ins = this;
    LoadWeekProgression();
}

void WeekProgressionUI::LoadWeekProgression()
{
    // The exchange sets the flag and returns its former value, so a second call returns here and
    // adds no duplicate nodes. The map therefore keeps the starting week of its first load.
    if (std::exchange(isMapLoaded, true))
        return;
    constexpr size_t Most = 10;
    const std::vector<WeekInfo> weeks = WeeksOnTheWay();
    // If the current week isn't in the list, start equals weeks.size() and no node is created.
    // With 14 weeks and start 7, the loop ends at min(17, 14) and creates 7 nodes.
    const size_t start = std::ranges::find(weeks, Weeks::ins->currentWeek, &WeekInfo::week) - weeks.begin();
    for (size_t i = start; i < std::min(start + Most, weeks.size()); ++i) {
        Item item = Instantiate(weekItemPrefab, weekContainer);
        // Both states are only placeholders. UpdateState below replaces them with the real ones.
        item->SetInfo(weeks[i].week, weeks[i].weekId, weeks[i].iconOP, weeks[i].weekName, false, false);
        // The handler copies the week number because the local list of weeks is gone by the time
        // of a click.
        item->Get<Button>()->click.Add(this, [this, week = weeks[i].week] { OnClickWeek(week); });
        weekItems.push_back(item);
    }
    UpdateState();
    // after the layout has placed the items
    Start(this, DelayedAction::Run(float(Time::Delta()), [this] { DrawWeekLines(); }));
}

WeekProgressionUI::Item WeekProgressionUI::FindItem(int week) const
{
    // Returns a null reference if the week has no node, so callers have to test the result.
    auto found = std::ranges::find_if(weekItems, [&](const Item& item) { return item->week == week; });
    return found == weekItems.end() ? Item() : *found;
}

WeekProgressionUI::Item WeekProgressionUI::FindItem(std::string_view weekId) const
{
    auto found = std::ranges::find_if(weekItems, [&](const Item& item) { return item->weekId == weekId; });
    return found == weekItems.end() ? Item() : *found;
}

// Lines

/// Returns 1 if the first following week isn't the neighbour of this one. The straight line of slot 0 then stays
/// unused.
int WeekProgressionUI::SlotShift(const WeekProgressionItem& item, const WeekRelationship& weeks) const
{
    // For week 3 with week 5 as its first following week, 5 - 3 is more than 1, so its lines use
    // the slots from 1 on. A first week without a node gives 0.
    const Item first = weeks.nextWeeksId.empty() ? Item() : FindItem(weeks.nextWeeksId.front());
    return first && first->week - item.week > 1 ? 1 : 0;
}

/// Draws the lines between the weeks on the map. Following weeks beyond its end get none.
void WeekProgressionUI::DrawWeekLines()
{
    // Adding 1 to i, rather than subtracting 1 from the size, keeps the condition false for an
    // empty list, where the unsigned size would wrap around.
    for (size_t i = 0; i + 1 < weekItems.size(); ++i) {
        WeekProgressionItem& item = *weekItems[i];
        const WeekRelationship* weeks = Weeks::ins->FindRelationship(item.week);
        if (!weeks)
            continue;
        const int shift = SlotShift(item, *weeks);
        // The slot counts following weeks without a node too. ShowOpened calculates slots in the
        // same way, so both must change together.
        for (size_t j = 0; j < weeks->nextWeeksId.size(); ++j)
            if (Item next = FindItem(weeks->nextWeeksId[j]))
                item.DrawLine(*next, int(j) + shift);
    }
}

// Selection and progress

void WeekProgressionUI::UpdateState() { UpdateState(Weeks::ins->currentWeek, 0); }

void WeekProgressionUI::UpdateState(int week, float duration)
{
    // OnEnabled may call this before any node exists. The return also prevents the division by
    // zero at the end.
    if (weekItems.empty())
        return;
    size_t place = 0;
    for (size_t i = 0; i < weekItems.size(); ++i) {
        WeekProgressionItem& item = *weekItems[i];
        // The name is copied into a temporary string that lives until SetInfo returns, so the view
        // passed to it doesn't depend on the label that is being refreshed.
        item.SetInfo(item.week, item.weekId, item.weekIcon->GetSprite(), std::string(item.weekName->Text()),
                     WeekProgressionItem::IsShownUnlocked(item.week),
                     PlayerDataPrefs::IsWeekComplete(ModeChoice::ins->gameMode, item.weekId));
        const bool isSelected = item.week == week;
        item.ShowSelected(isSelected);
        // Only the lines that start at the selected week stay visible.
        for (const Ref<LinePathUI>& path : item.linePaths)
            path->GetObject().SetActive(isSelected);
        if (isSelected)
            place = i;
    }
    // The position comes from the index of the node, not from the week number: the fourth of ten
    // nodes gives 3 / 10 = 0.3. If no node matches, place stays 0 and the map scrolls to its
    // beginning.
    ScrollTo(scrollRect, {float(place) / float(weekItems.size()), scrollRect->VerticalPosition()}, duration);
}

void WeekProgressionUI::ScrollToCurrent(float duration)
{
    const int last = Weeks::ins->GetMaxWeek();
    // Here the week number counts: week 3 with a highest week of 12 gives 0.25. A highest week of
    // 0 would divide by zero, so it gives 1.
    const float place = last > 0 ? std::min(float(Weeks::ins->currentWeek) / float(last), 1.0f) : 1;
    ScrollTo(scrollRect, {place, scrollRect->VerticalPosition()}, duration);
}

void WeekProgressionUI::PlayAnimClearWeek(int week)
{
    // Both animations belong to this component, so starting one stops the other before they work
    // on the same nodes.
    KillTweens(this);
    if (Item item = FindItem(week))
        Sequence(this).Append(Scale(item->weekIcon, 1.5f, 0.2f)).Append(Scale(item->weekIcon, 1, 0.2f));
}

void WeekProgressionUI::PlayAnimUnlockNextWeek()
{
    constexpr float Step = 0.2f;
    KillTweens(this);
    const Item current = FindItem(Weeks::ins->currentWeek);
    const std::vector<int> opened = Weeks::ins->GetNextWeeksCanUnlock(Weeks::ins->currentWeek);
    std::vector<Item> next;
    std::ranges::copy_if(weekItems, std::back_inserter(next),
                         [&](const Item& item) { return std::ranges::count(opened, item->week) > 0; });

    Sequence steps(this);
    // The steps run one after another. With two opened weeks there are four fades of 0.2 seconds,
    // 0.8 seconds in all.
    if (current)
        steps.Append(Fade(current->lockIcon, 0, Step)).Append(Fade(current->clearIcon, 1, Step));
    for (const Item& item : next)
        steps.Append(Fade(item->lockIcon, 0, Step));
    // The references are captured by value because the locals are gone when the sequence ends.
    steps.OnComplete([this, current, next] { ShowOpened(current, next); });
}

void WeekProgressionUI::ShowOpened(Item current, const std::vector<Item>& next)
{
    for (const Item& item : next)
        item->SetScale(1.1f);
    if (!current)
        return;
    current->SetScale(1);
    const WeekRelationship* weeks = Weeks::ins->FindRelationship(current->week);
    if (!weeks)
        return;
    const int shift = SlotShift(*current, *weeks);
    for (const std::string& id : weeks->nextWeeksIdCanUnlock) {
        // An id that isn't in nextWeeksId gets the slot size + shift, which the next condition
        // rejects. With two following weeks and shift 1, valid slots are 1 and 2, and a missing id
        // gives 3.
        const size_t slot = std::ranges::find(weeks->nextWeeksId, id) - weeks->nextWeeksId.begin() + size_t(shift);
        if (slot < std::min(current->linePaths.size(), weeks->nextWeeksId.size() + size_t(shift)))
            current->linePaths[slot]->SetColor(WeekProgressionItem::LineColor(true));
    }
}

void WeekProgressionUI::OnClickWeek(int week)
{
    AudioManager2::Instance().PlaySFX("clickText");
    if (WeekSelect::ins)
        WeekSelect::ins->SelectWeek(week);
}

} // namespace rvx
