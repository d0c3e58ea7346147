/*
 * Builds rows of tabs above a song list from templates: fixed tabs first, then one for each mod.
 * AddTab copies and connects a template, and AddMod adds the data of a week to such a copy. Finish
 * has to follow the last tab, because it moves the search box to the end and then calls Init. The
 * two bars differ in what a press does: one passes the selection to FreePlayController, the other
 * loads its ListSongController directly.
 */
#include "game/menus/freeplay/SongTabBars.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/Button.h"
#include "game/core/ImageLayoutUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/Weeks.h"
#include "game/menus/freeplay/FreePlayController.h"

#include <set>

namespace rvx {

using namespace engine;
using Songs = ListSongController;

DESCRIBE(FreePlayTabHeader)
{
    BASES(TabHeader)
    FIELDS(icon, week, modId)
}

DESCRIBE(SongTabBar)
{
    BASES(TabController)
    FIELDS(tabAllPrefab, tabNewPrefab, tabFavoritePrefab, tabHeaderPrefab, gSearchBox)
}

DESCRIBE(FreePlayTabHeaderController)
{
    BASES(SongTabBar)
    FIELDS(freePlayController)
}

DESCRIBE(PracticeFreePlayTabHeaderController)
{
    BASES(SongTabBar)
    FIELDS(listSongController)
}

DESCRIBE(FreePlayTabHeaderSearch)
{
    BASES(FreePlayTabHeaderNew)
    FIELDS(searchInputField)
    CALLABLE(OnSearchValueChanged)
}

void FreePlayTabHeader::SetIcon(SpriteRef sprite)
{
    if (sprite)
        icon->SetSprite(std::move(sprite));
    ImageLayoutUtil::FitHeightToSprite(icon);
}

// Common steps

TabHeaderRef SongTabBar::AddTab(TabHeaderRef source, std::string_view label, std::function<void()> onPress)
{
    const TabHeaderRef tab = Instantiate(source, Ref<Object>(&GetObject()));
    tab->GetObject().SetActive(true);
    if (tab->text)
        tab->text->SetText(label);
    // An empty sprite keeps the picture of the template but still fits its height.
    tab->SetIcon({});
    tab->Get<Button>()->click.Add(this, [tab, onPress = std::move(onPress)] {
        tab->setActive(true);
        onPress();
    });
    return tab;
}

TabHeaderRef SongTabBar::AddMod(const WeekInfo& mod, std::function<void(std::string)> onPress)
{
    const TabHeaderRef tab =
        AddTab(tabHeaderPrefab, Translated(mod.weekName), [onPress, id = mod.modId] { onPress(id); });
    tab->SetIcon(mod.iconOP);
    tab->modId = mod.modId;
    tab->week = mod.week;
    return tab;
}

void SongTabBar::Finish()
{
    if (gSearchBox) {
        gSearchBox->SetParent(&GetObject(), false);
        gSearchBox->SetLastSibling();
    }
    Init();
}

std::vector<WeekInfo> SongTabBar::GetListModInfo(bool onlyUnlocked)
{
    std::vector<WeekInfo> mods;
    std::set<std::string> taken;
    // The insertion is tested last, so a locked week doesn't use up its mod. If the first week of
    // a mod is locked and the second is open, the second one stands for the mod.
    for (const WeekInfo& week : Weeks::ins->weeksInfo)
        if ((!onlyUnlocked || Weeks::ins->IsWeekUnlocked(GameMode::StoryMode, week.week)) &&
            taken.insert(week.modId).second)
            mods.push_back(week);
    return mods;
}

// For the free play screen

static std::string NameOfTab(int tab, const std::string& id) { return "Tab_" + std::to_string(tab) + id; }

void FreePlayTabHeaderController::LoadListTabHeader(int selected, std::string selectedId)
{
    auto select = [this](int tab, std::string id) { freePlayController->SelectListSong(tab, false, std::move(id), 0); };
    const std::tuple<TabHeaderRef, const char*, int> fixed[] = {
        {tabAllPrefab, "ALL", Songs::ALL_SONGS},
        {tabNewPrefab, "NEW", Songs::NEWS_SONGS},
        {tabFavoritePrefab, "Favorite", Songs::FAVOURITE_SONGS}};
    // The object's name is the key by which SetTabEnable finds a tab. Tab 2 with the id "abc"
    // would be "Tab_2abc"; fixed tabs have an empty id.
    for (const auto& [source, label, tab] : fixed)
        AddTab(source, label, [select, tab = tab] { select(tab, ""); })->GetObject().name = NameOfTab(tab, "");
    for (const WeekInfo& mod : GetListModInfo(false)) {
        // Skips week0 if it has fewer than two songs. Other weeks get their tab without this
        // check.
        if (mod.weekId == "week0" && SongCatalog::ins->GetWeekSong(mod.weekId).size() < 2)
            continue;
        const TabHeaderRef tab = AddMod(mod, [select](std::string id) { select(Songs::MOD_SONGS, id); });
        tab->GetObject().name = NameOfTab(Songs::MOD_SONGS, mod.modId);
    }
    Finish();
    // Comes last, because it searches the children by name and so needs all tabs in place.
    SetTabEnable(selected, selectedId);
}

void FreePlayTabHeaderController::SetTabEnable(int selected, const std::string& id)
{
    // Sets each tab, not just the new one, so the previous selection is cleared in the same pass.
    // If no name matches, none stays selected.
    for (const Ref<TabHeader>& tab : GetObject().AllInChildren<TabHeader>(true))
        tab->setActive(tab->Name() == NameOfTab(selected, id));
}

// For practice

void PracticeFreePlayTabHeaderController::BuildTabHeaders()
{
    auto load = [this](int tab) { return [this, tab] { listSongController->loadListSong(tab, "", 0); }; };
    const TabHeaderRef all = AddTab(tabAllPrefab, "ALL", load(Songs::ALL_SONGS));
    // The song data may be null. Then, or if it lists no new songs, this tab is left out.
    if (const auto& songs = SongCatalog::ins->songData; songs && !songs->listNewSongsID.empty())
        AddTab(tabNewPrefab, "NEW", load(Songs::NEWS_SONGS));
    AddTab(tabFavoritePrefab, "Favorite", load(Songs::FAVOURITE_SONGS));
    for (const WeekInfo& mod : GetListModInfo(true))
        AddMod(mod, [this](std::string id) { listSongController->LoadListSongMod(id); });
    Finish();
    // Switches all off before "ALL" goes on, so the start doesn't depend on the state that the
    // copies took from their templates.
    DisableAllTab();
    all->setActive(true);
}

void FreePlayTabHeaderSearch::OnSearchValueChanged()
{
    tabBar->freePlayController->listSongController->OnSearchSong(searchInputField->Text());
}

} // namespace rvx
