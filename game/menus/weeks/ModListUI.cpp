/*
 * Builds the rows of the list, expands and collapses mods in them, and replaces them with the
 * results of a search. The rows are copies of the week data, and the scroller asks for their views
 * by index, so it must be reloaded after the rows change. Select gives a week its row if it can,
 * scrolls to it and tells WeekSelect. The player's choice in chosenWeek survives a search, while
 * selectedWeek may change during it.
 */
#include "game/menus/weeks/ModListUI.h"

#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/ui/ScrollView.h"
#include "game/core/language/Searching.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/menus/weeks/WeekSelect.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/UiUtil.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(ModListUI)
{
    FIELDS(weekItemPrefab, searchInputField, scroller, requestSongButton, nothingFound)
    RUNTIME(needReloadData, rows, selectedWeek, lastSearchKey)
    CALLABLE(OnClickWeekItem, ReloadData, OnSearchValueChanged, OnClickRequestSongButton)
}

void ModListUI::OnStarted()
{
    ins = this;
    BuildModRows();
    selectedWeek = std::clamp(Weeks::ins->currentWeek, 0, Weeks::ins->GetMaxWeek());
    scroller->SetSource(this);
    // The rows are new and still collapsed, so this expands the mod of the week rather than
    // collapsing it.
    OnClickWeekItem(selectedWeek);
}

/// Returns the ids of all weeks in their order. New songs and the server's configuration can change it at any time.
static std::vector<std::string> OrderOfWeeks()
{
    std::vector<std::string> ids;
    for (const WeekInfo& week : Weeks::ins->weeksInfo)
        ids.push_back(week.weekId);
    return ids;
}

void ModListUI::OnEnabled()
{
    if (ins != this)
        return; // OnStarted has not run yet
    // If the mode and the order are the same, the rows keep their expanded mods and their place,
    // and only the views are refreshed.
    if (!needReloadData && listedMode == ModeChoice::ins->gameMode && listedWeeks == OrderOfWeeks())
        return scroller->ReloadKeeping(); // other weeks may be unlocked now
    ReloadData();
    OnClickWeekItem(Weeks::ins->currentWeek);
}

/// Ends the search when the player leaves the screen.
void ModListUI::OnDisabled()
{
    if (lastSearchKey.empty())
        return;
    // Must be cleared before the text: if the field reports the change, OnSearchValueChanged then
    // finds the same key and returns without rebuilding anything.
    lastSearchKey.clear();
    searchInputField->SetText("");
    needReloadData = true;
    TellNothingFound(false);
}

// Rows

void ModListUI::BuildModRows()
{
    rows.clear();
    listedMode = ModeChoice::ins->gameMode;
    listedWeeks = OrderOfWeeks();
    for (const WeekInfo& week : WeeksOnTheWay()) {
        // The first week of a mod stands for the whole mod; the others get rows in Expand.
        if (std::ranges::find(rows, week.modId, &WeekInfo::modId) != rows.end())
            continue;
        WeekInfo row = week;
        row.canExpand = row.isMainWeek = true;
        row.isExpand = false;
        rows.push_back(std::move(row));
    }
}

int ModListUI::RowOf(int week) const
{
    auto found = std::ranges::find(rows, week, &WeekInfo::week);
    return found == rows.end() ? -1 : int(found - rows.begin());
}

int ModListUI::RowOf(std::string_view weekId) const
{
    auto found = std::ranges::find(rows, weekId, &WeekInfo::weekId);
    return found == rows.end() ? -1 : int(found - rows.begin());
}

// Inserts the other weeks of the mod directly behind its row. They are collected first, so that
// the index of the row stays valid during the loop.
void ModListUI::Expand(size_t row)
{
    rows[row].isExpand = true;
    std::vector<WeekInfo> weeks;
    for (const WeekInfo& week : WeeksOnTheWay()) {
        if (week.modId != rows[row].modId || RowOf(week.weekId) >= 0) // a search may have listed it already
            continue;
        WeekInfo& added = weeks.emplace_back(week);
        added.weekName.clear();
        added.modName.clear();
        added.canExpand = added.isExpand = true;
        // Marks the rows that Collapse removes again.
        added.isMainWeek = false;
    }
    rows.insert(rows.begin() + long(row) + 1, weeks.begin(), weeks.end());
}

// The id must not refer to a string inside the rows, because erasing moves them. Toggle passes a
// copy for this reason.
void ModListUI::Collapse(const std::string& modId)
{
    std::erase_if(rows, [&](const WeekInfo& row) { return row.modId == modId && !row.isMainWeek; });
    for (WeekInfo& row : rows)
        if (row.modId == modId)
            row.isExpand = false;
}

/// Expands the mod of this row. If it is expanded and selected, collapses it.
void ModListUI::Toggle(size_t row)
{
    if (!rows[row].canExpand)
        return;
    // The first click on a collapsed mod expands it, and a click on its selected week collapses
    // it. Added weeks count as expanded, so a second click on one of them collapses its mod too.
    if (!rows[row].isExpand)
        Expand(row);
    else if (rows[row].week == selectedWeek)
        Collapse(std::string(rows[row].modId));
}

// Records the player's choice. The search calls Select directly when it moves the selection, so
// that the choice isn't lost.
void ModListUI::OnClickWeekItem(int week)
{
    chosenWeek = week;
    Select(week);
}

void ModListUI::Select(int week)
{
    const std::vector<WeekInfo>& weeks = Weeks::ins->weeksInfo;
    const int row = RowOf(week);
    const auto hidden = std::ranges::find(weeks, week, &WeekInfo::week);
    if (row >= 0) {
        Toggle(size_t(row));
    } else if (hidden != weeks.end()) {
        // The week belongs to a mod that isn't expanded.
        const auto mod = std::ranges::find(rows, hidden->modId, &WeekInfo::modId);
        if (mod != rows.end())
            Expand(size_t(mod - rows.begin()));
    }
    // Has to follow Toggle, which compares the clicked week with the previous selection, and
    // precede Reload, whose new views mark the selected week.
    selectedWeek = week;
    // Uses the row from before the expansion: a week that was listed keeps the place of the list,
    // and one that was hidden doesn't.
    Reload(row >= 0 || hidden == weeks.end());
    UpdateState(week, 0.5f);
    if (WeekSelect::ins)
        WeekSelect::ins->SelectWeek(week);
}

// Select tells WeekSelect about each selection. Without this check, a report of the same week
// would toggle its mod again.
void ModListUI::OnSelectWeekItem(int week)
{
    if (week != selectedWeek)
        OnClickWeekItem(week);
}

// Leaves all mods collapsed and doesn't change the selection. OnEnabled selects a week afterwards,
// which expands its mod.
void ModListUI::ReloadData()
{
    BuildModRows();
    Reload(false);
}

// The list

/// Updates the list after the rows have changed. If they don't fill the width, they are centred.
void ModListUI::Reload(bool keepsPlace)
{
    constexpr float Least = 160; // keeps the rows clear of the arrows at both ends
    // The 100 must agree with GetCellViewSize. With a spacing of 20, 3 rows take 340; in a view of
    // 1000 that leaves 660, so 330 on each side. With 20 rows the rest is negative and Least
    // applies.
    const float length = float(rows.size()) * (100 + scroller->spacing) - scroller->spacing;
    const float room = scroller->View()->GetTransform().Size().x - length;
    scroller->padding.left = scroller->padding.right = std::max(Least, room / 2);
    keepsPlace ? scroller->ReloadKeeping() : scroller->Reload();
}

void ModListUI::UpdateState(int week, float tweenTime)
{
    selectedWeek = week;
    const int row = RowOf(week);
    // A week without a row is still selected, but there is nothing to scroll to.
    if (row < 0)
        return;
    const float room = scroller->View()->GetTransform().Size().x - 2 * scroller->padding.left + scroller->spacing;
    // With a view of 1000, a padding of 160 and a spacing of 20, the room is 700 and 5 rows fit.
    // Row 10 of 20 then makes the list begin at row 8, which puts it in the middle. The 0.1 keeps
    // rounding from losing a row that fits exactly.
    const int fit = std::max(1, int(room / (100 + scroller->spacing) + 0.1f));
    const int last = std::max(int(rows.size()) - fit, 0);
    const float edge = scroller->padding.left / std::max(1.0f, scroller->View()->GetTransform().Size().x);
    scroller->JumpTo(std::clamp(row - fit / 2, 0, last), edge, 0, true, Ease::OutBack, tweenTime);
    RedrawConnectors();
}

Ref<CellView> ModListUI::GetCellView(List& list, int dataIndex, int)
{
    const WeekInfo& row = rows[size_t(dataIndex)];
    Ref<WeekProgressionItem> item = list.Take(weekItemPrefab).As<WeekProgressionItem>();
    item->SetInfo(row, Weeks::ins->IsWeekUnlocked(ModeChoice::ins->gameMode, row.week),
                  PlayerDataPrefs::IsWeekComplete(ModeChoice::ins->gameMode, row.weekId));
    item->ShowSelected(row.week == selectedWeek);
    // A view may still have the lines of the week that it showed before.
    item->DisableAllLine();
    if (item->isSelected)
        DrawConnectors(*item);
    return item;
}

void ModListUI::RedrawConnectors()
{
    for (int row = scroller->FirstVisible(); row <= scroller->LastVisible(); ++row) {
        Ref<WeekProgressionItem> item = scroller->ViewOf(row).As<WeekProgressionItem>();
        if (!item)
            continue;
        item->DisableAllLine();
        if (item->week == selectedWeek)
            DrawConnectors(*item);
    }
}

// Following weeks without a row get no line. With a spacing of 20, a week two rows further on is
// 240 away and uses slot 1, while a direct neighbour uses slot 0.
void ModListUI::DrawConnectors(WeekProgressionItem& item)
{
    const int from = RowOf(item.week);
    int slot = -1;
    for (const std::string& id : Weeks::ins->GetNextWeeksId(item.week)) {
        const int to = RowOf(id);
        if (to < 0)
            continue;
        if (slot < 0)
            slot = std::abs(to - from) > 1 ? 1 : 0; // the first following week decides which line is used for all
        item.DrawLine(float(to - from) * (100 + scroller->spacing), slot,
                      Weeks::ins->IsWeekUnlocked(ModeChoice::ins->gameMode, rows[size_t(to)].week));
    }
}

// The search

static WeekInfo FoundWeek(const Song& song)
{
    const std::vector<WeekInfo>& weeks = Weeks::ins->weeksInfo;
    const auto week = std::ranges::find(weeks, song.weekId, &WeekInfo::weekId);
    const bool isLesson = song.id == Song::TutorialId; // its singer isn't the opponent of the week
    WeekInfo row = isLesson && week != weeks.end() ? *week : WeekInfo(song);
    // A found row stands alone: Toggle ignores it, and Collapse doesn't remove it.
    row.canExpand = false;
    row.isMainWeek = true;
    return row;
}

void ModListUI::FindRows(const std::string& key)
{
    rows.clear();
    for (const SongRef& song : SongCatalog::ins->listSong) {
        const std::string* const texts[] = {&song->songName, &song->singer, &song->id, &song->modName, &song->modId};
        auto matches = [&](const std::string* text) { return IsFoundBy(key, *text); };
        // A week is listed once, however many of its songs match.
        if (std::ranges::any_of(texts, matches) && RowOf(song->weekId) < 0)
            rows.push_back(FoundWeek(*song));
    }
    std::ranges::stable_sort(rows, {}, &WeekInfo::week);
}

void ModListUI::OnSearchValueChanged()
{
    const std::string key = ToLower(searchInputField->Text());
    if (key == lastSearchKey)
        return;
    lastSearchKey = key;
    if (key.empty()) {
        TellNothingFound(false);
        BuildModRows();
        return Select(chosenWeek); // also expands its mod
    }
    FindRows(key);
    TellNothingFound(rows.empty());
    Reload(false);
    // If the chosen week is 5 and the search finds 2 and 7, week 2 is selected for now. chosenWeek
    // stays 5 and is selected again when the field is emptied. If nothing is found, the choice
    // stays selected although it has no row.
    const int week = RowOf(chosenWeek) >= 0 || rows.empty() ? chosenWeek : rows.front().week;
    if (week != selectedWeek) // the start button must belong to a week in the list
        Select(week);
}

void ModListUI::TellNothingFound(bool isTold)
{
    const bool hasStore = !GameConfig::GAME_URL().empty();
    requestSongButton->SetActive(isTold && hasStore);
    nothingFound->SetActive(isTold && !hasStore);
}

void ModListUI::OnClickRequestSongButton() { UiUtil::NoticeAndOpenStore(); }

} // namespace rvx
