/*
 * Builds the tabs above the song list and keeps them in step with the open tab, the pins and the
 * search. LoadListTabHeader comes first, because the other methods work on the tabs that it puts
 * into allTabs. The scroller draws shownTabs, whose entries point to the same records, so a
 * changed flag counts in both lists. A click is passed on to FreePlayController::SelectListSong,
 * while SetTabEnable moves the highlight and picks selectedTab, the tab that the pin button works
 * on. Whoever replaces shownTabs must also make the scroller read it again.
 */
#include "game/menus/freeplay/FreePlayTabHeaderControllerNew.h"

#include "engine/object/Describe.h"
#include "engine/ui/ScrollView.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/Weeks.h"
#include "game/menus/freeplay/FreePlayController.h"
#include "game/ui/Palette.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <set>

namespace rvx {

using namespace engine;
using Songs = ListSongController;

DESCRIBE(FreePlayTabHeaderControllerNew)
{
    FIELDS(tabPlayerInfoPrefab, tabAllPrefab, tabNewPrefab, tabFavoritePrefab, tabHeaderPrefab, tabSearchPrefab)
    FIELDS(tabSeparatePrefab, scroller, pinModButton, pinModIcon, searchInputField, searchButton, closeSearchButton)
    FIELDS(sizeFactor)
    RUNTIME(allTabs, shownTabs, selectedTab, isSearching)
    CALLABLE(OnClickPinModButton, OpenSearchContainer, CloseSearchContainer, OnClickSearchButton)
    CALLABLE(OnSearchSongValueChanged)
}

// Creating the tabs

static TabRef MakeTab(int type, std::string text, int selectedType)
{
    auto tab = std::make_shared<FreePlayTabHeaderData>();
    tab->type = type;
    tab->text = std::move(text);
    tab->active = type == selectedType;
    return tab;
}

/// Returns the mods that have songs in the current list. The first week of each mod provides its name and icon.
static std::vector<FreePlayTabHeaderData> CollectMods()
{
    std::vector<FreePlayTabHeaderData> mods;
    std::set<std::string> listed, taken;
    for (const SongRef& song : SongCatalog::ins->listSong)
        listed.insert(song->ModOrWeekId());
    // A mod can have several weeks, but insert succeeds just for the first: weeks with the mods a,
    // a, b give two entries. Since the test for listed comes first, mods without a song in the
    // catalogue are left out.
    for (const WeekInfo& week : Weeks::ins->weeksInfo)
        if (listed.contains(week.modId) && taken.insert(week.modId).second)
            mods.push_back({Songs::MOD_SONGS, week.weekName, week.week, week.modId, week.iconOP});
    return mods;
}

// Rebuilds the strip in a fixed order: ALL, NEW, Favorite, separator, pinned copies, separator,
// mods. Both separators are added even if nothing is pinned, because OnClickPinModButton finds the
// place for a new pin by the last one. The pinned copies start inactive, so here an open mod is
// highlighted at its normal tab.
void FreePlayTabHeaderControllerNew::LoadListTabHeader(int type, std::string modId)
{
    const std::vector<FreePlayTabHeaderData> mods = CollectMods();
    allTabs = {MakeTab(Songs::ALL_SONGS, "ALL", type), MakeTab(Songs::NEWS_SONGS, "NEW", type),
               MakeTab(Songs::FAVOURITE_SONGS, "Favorite", type)};
    allTabs.push_back(MakeTab(TAB_SEPARATE, "Separate", 0));
    AddPinnedMods(mods);
    allTabs.push_back(MakeTab(TAB_SEPARATE, "Separate", 0));
    AddMods(mods, type, modId);
    SelectFirstActive(allTabs);
    shownTabs = allTabs;
    scroller->SetSource(this);
}

void FreePlayTabHeaderControllerNew::AddPinnedMods(const std::vector<FreePlayTabHeaderData>& mods)
{
    std::vector<std::pair<int, TabRef>> pinned;
    for (const FreePlayTabHeaderData& mod : mods)
        if (int place = PlayerDataPrefs::GetModPinStatus(freePlayController->gameMode, mod.modId); place > 0) {
            // Copies the record because AddMods makes another tab for the same mod, and the two
            // need their own isPinned and active flags.
            pinned.emplace_back(place, std::make_shared<FreePlayTabHeaderData>(mod));
            pinned.back().second->isPinned = true;
        }
    // Sorts by place alone, so that equal places keep the order of the weeks instead of being
    // compared by pointer. Places 3, 1, 2 become 1, 2, 3.
    std::ranges::stable_sort(pinned, {}, &std::pair<int, TabRef>::first);
    for (auto& [place, tab] : pinned)
        allTabs.push_back(tab);
}

void FreePlayTabHeaderControllerNew::AddMods(const std::vector<FreePlayTabHeaderData>& mods, int type,
                                             const std::string& modId)
{
    for (const FreePlayTabHeaderData& mod : mods) {
        const std::string weekId = Weeks::ins->GetWeekIdByWeek(mod.week);
        const bool isOnlyTutorial = weekId == "week0" && SongCatalog::ins->GetWeekSong(weekId).size() < 2;
        if (isOnlyTutorial || !mod.icon)
            continue;
        allTabs.push_back(std::make_shared<FreePlayTabHeaderData>(mod));
        allTabs.back()->active = type == Songs::MOD_SONGS && mod.modId == modId;
    }
}

void FreePlayTabHeaderControllerNew::SelectFirstActive(const std::vector<TabRef>& tabs)
{
    // Leaves selectedTab null if no tab is active, so its users have to check it. If both tabs of
    // a pinned mod are active, this finds the pinned one, which stands further to the front.
    auto found = std::ranges::find_if(tabs, [](const TabRef& tab) { return tab->active; });
    selectedTab = found == tabs.end() ? nullptr : *found;
}

// Views in the strip

struct FreePlayTabHeaderControllerNew::Look {
    TabTemplate original;
    float size;
};

// Gives the template and the unscaled width for a type of tab. GetCellViewSize and
// KeepSelectedInSight both multiply the width by sizeFactor and must go on doing so alike, or the
// computed positions miss the tabs. With a factor of 1.5, a mod tab is 150 wide and a separator
// 15.
FreePlayTabHeaderControllerNew::Look FreePlayTabHeaderControllerNew::LookOf(int type) const
{
    switch (type) {
    case Songs::ALL_SONGS:
        return {tabAllPrefab, 100};
    case Songs::NEWS_SONGS:
        return {tabNewPrefab, 100};
    case Songs::FAVOURITE_SONGS:
        return {tabFavoritePrefab, 100};
    case Songs::MOD_SONGS:
        return {tabHeaderPrefab, 100};
    case TAB_SEPARATE:
        return {tabSeparatePrefab, 10};
    case TAB_PLAYER_INFO:
        return {tabPlayerInfoPrefab, 280};
    case TAB_SEARCH:
        return {tabSearchPrefab, 500};
    default:
        return {tabHeaderPrefab, 120};
    }
}

float FreePlayTabHeaderControllerNew::GetCellViewSize(List&, int dataIndex)
{
    return LookOf(shownTabs[size_t(dataIndex)]->type).size * sizeFactor;
}

Ref<CellView> FreePlayTabHeaderControllerNew::GetCellView(List& list, int dataIndex, int)
{
    const TabRef& record = shownTabs[size_t(dataIndex)];
    Ref<FreePlayTabHeaderNew> tab = list.Take(LookOf(record->type).original).As<FreePlayTabHeaderNew>();
    tab->SetInfo(this, record);
    return tab;
}

// Both values must match. The fixed tabs have an empty modId, so they are found only with an empty
// one, while a pinned mod gets both of its tabs highlighted. The selection has to be made before
// UpdatePinModButton, which reads selectedTab.
void FreePlayTabHeaderControllerNew::SetTabEnable(int type, const std::string& modId)
{
    for (const TabRef& tab : shownTabs)
        tab->active = tab->type == type && tab->modId == modId;
    SelectFirstActive(shownTabs);
    scroller->RefreshVisible();
    UpdatePinModButton(type, freePlayController->gameMode, modId);
    Start(this, KeepSelectedInSight());
}

/// Scrolls until the selected tab is visible, because the pin button makes the strip narrower when it appears. If the
/// mod has two tabs, scrolls to the nearer one.
Routine FreePlayTabHeaderControllerNew::KeepSelectedInSight()
{
    co_await NextFrame(); // the strip has its new width by then
    const float from = scroller->ScrollPosition(), to = from + scroller->View()->GetTransform().Size().x;
    std::optional<float> way;
    float start = 0;
    for (const TabRef& tab : shownTabs) {
        const float end = start + LookOf(tab->type).size * sizeFactor;
        // The distance to scroll: negative if the tab starts left of the view, positive if it ends
        // right of it, 0 if it fits. With a view from 200 to 840, a tab from 100 to 200 needs -100
        // and one from 800 to 900 needs 60.
        const float needed = start < from ? start - from : std::max(end - to, 0.0f);
        if (tab->active && (!way || std::abs(needed) < std::abs(*way)))
            way = needed;
        start = end + scroller->spacing;
    }
    if (way && *way != 0)
        scroller->SetScrollPosition(from + *way);
}

void FreePlayTabHeaderControllerNew::OnClickTabHeader(Ref<FreePlayTabHeaderNew> tab)
{
    const TabRef record = tab->data; // the view may show another tab after Reload
    if (isSearching) {
        isSearching = false;
        searchInputField->SetText("");
        shownTabs = allTabs;
        scroller->Reload();
        // The clicked tab has another index now that the whole strip is back. The jump leaves two
        // tabs in front of it: index 7 gives 5, while index 1, or -1 for a tab that wasn't found,
        // is clamped to 0.
        auto found = std::ranges::find(shownTabs, record->week, &FreePlayTabHeaderData::week);
        const int index = found == shownTabs.end() ? -1 : int(found - shownTabs.begin());
        scroller->JumpTo(std::clamp(index - 2, 0, int(shownTabs.size())));
        CloseSearchContainer();
    }
    freePlayController->SelectListSong(record->type, false, record->modId, 0);
}

// Pins

void FreePlayTabHeaderControllerNew::UpdatePinModButton(int type, GameMode mode, const std::string& modId)
{
    if (!pinModButton)
        return;
    // A mod without a tab can't be pinned. During a search, the list also shows songs of other mods.
    const bool isMod = type == Songs::MOD_SONGS && selectedTab && !isSearching;
    pinModButton->GetObject().SetActive(isMod);
    if (!isMod)
        return;
    const Color color = PlayerDataPrefs::GetModPinStatus(mode, modId) > 0 ? Palette::Mint : Color{};
    pinModButton->SetColor(color);
    if (pinModIcon)
        pinModIcon->SetColor(color);
}

// Pins the selected mod, or unpins it if it has a pin. The local copy of the pointer keeps the
// record alive while tabs are erased and selectedTab changes. After unpinning, the mod's normal
// tab is still active and becomes the selected one.
void FreePlayTabHeaderControllerNew::OnClickPinModButton()
{
    if (!selectedTab)
        return;
    const GameMode mode = freePlayController->gameMode;
    const TabRef mod = selectedTab;
    if (PlayerDataPrefs::GetModPinStatus(mode, mod->modId) != 0) {
        PlayerDataPrefs::SetModPinStatus(mode, mod->modId, 0);
        std::erase_if(allTabs, [&](const TabRef& tab) { return tab->isPinned && tab->modId == mod->modId; });
        SelectFirstActive(allTabs);
    } else {
        // The counter isn't lowered by unpinning, so a new pin sorts behind the older ones when
        // the strip is built again: with a counter of 4, the new place is 5.
        const int place = PlayerDataPrefs::GetModPinnedIndex(mode) + 1;
        PlayerDataPrefs::SetModPinnedIndex(mode, place);
        PlayerDataPrefs::SetModPinStatus(mode, mod->modId, place);
        auto copy = std::make_shared<FreePlayTabHeaderData>(*mod);
        copy->text.clear();
        copy->active = copy->isPinned = true;
        auto isSeparator = [](const TabRef& tab) { return tab->type == TAB_SEPARATE; };
        // Searches from the back for the last separator. base() points one past it, so the step
        // back makes insert put the copy before it, at the end of the pinned tabs. This needs a
        // separator in allTabs.
        allTabs.insert(std::find_if(allTabs.rbegin(), allTabs.rend(), isSeparator).base() - 1, copy);
    }
    shownTabs = allTabs;
    UpdatePinModButton(mod->type, mode, mod->modId);
    scroller->ReloadKeeping();
    Start(this, KeepSelectedInSight());
}

// Search

void FreePlayTabHeaderControllerNew::ShowSearch(bool isOpen)
{
    searchInputField->GetObject().SetActive(isOpen);
    searchButton->SetActive(!isOpen);
    closeSearchButton->SetActive(isOpen);
}

void FreePlayTabHeaderControllerNew::Search(const std::string& text)
{
    ShowSearch(true);
    searchInputField->SetText(text);
    OnSearchSongValueChanged(); // SetText doesn't search if the text is unchanged
}

void FreePlayTabHeaderControllerNew::OpenSearchContainer()
{
    ShowSearch(true);
    searchInputField->StartTyping();
}

void FreePlayTabHeaderControllerNew::CloseSearchContainer() { ShowSearch(false); }

// Just moves the strip; the field is opened by OpenSearchContainer.
void FreePlayTabHeaderControllerNew::OnClickSearchButton() { scroller->View()->SetHorizontalPosition(1); }

// The song list has to search first, because the tabs are then chosen by the songs that it holds.
// isSearching must be set before UpdatePinModButton, which hides the button while it is true. With
// an empty text, all tabs come back.
void FreePlayTabHeaderControllerNew::OnSearchSongValueChanged()
{
    ListSongController& songs = *freePlayController->listSongController;
    songs.OnSearchSong(searchInputField->Text());
    isSearching = !searchInputField->Text().empty();
    shownTabs = allTabs;
    if (isSearching) {
        std::set<std::string> mods;
        for (const SongRef& song : songs.listSongs)
            mods.insert(song->ModOrWeekId());
        // Also removes the fixed tabs and the separators. A pinned mod with found songs keeps both
        // of its tabs.
        std::erase_if(shownTabs,
                      [&](const TabRef& tab) { return tab->type != Songs::MOD_SONGS || !mods.contains(tab->modId); });
    }
    if (selectedTab)
        UpdatePinModButton(selectedTab->type, freePlayController->gameMode, selectedTab->modId);
    scroller->Reload();
}

// Drops the filter, so that the strip has all its tabs when it is enabled again without
// LoadListTabHeader.
void FreePlayTabHeaderControllerNew::OnDisabled()
{
    shownTabs = allTabs;
    isSearching = false;
    CloseSearchContainer();
    scroller->Reload();
}

} // namespace rvx
