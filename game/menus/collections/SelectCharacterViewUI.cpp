/*
 * Opens one list of the dressing room at a time and hides the screens behind it. Open picks the
 * list from the request in ComingPlay, and it and the OpenList... methods all end in OpenList,
 * which swaps the visible list and remembers it in opened. Close closes that list, brings the
 * hidden objects back and shows the screen given to ShowAfterwards.
 */
#include "game/menus/collections/SelectCharacterViewUI.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/levels/ComingPlay.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(SelectCharacterViewUI)
{
    FIELDS(listBoyfriends, listGirlfriends, listOpponents, listCustomCharacter, listNotes, listMaps, listSongs)
    FIELDS(listHealthBars)
    FIELDS(listTouchEffect, listComboText, listComboTextEachTurn, countDownStartGame, listDisable)
    CALLABLE(Open, Close, OpenListBoyfriends, OpenListGirlfriends, OpenListOpponents, OpenListNotes, OpenListMaps)
    CALLABLE(OpenListSongs, OpenListHealthBars, OpenListTouchEffect, OpenListComboText, OpenListComboTextEachTurn)
    CALLABLE(OpenListCountDownStartGame, OpenListCustomCharacter)
}

void SelectCharacterViewUI::Open()
{
    struct Screen {
        std::string_view name;
        void (SelectCharacterViewUI::*open)();
    };
    using View = SelectCharacterViewUI;
    // The names must match the requested screen name exactly. An unknown or empty name falls
    // through to the search by singer.
    static constexpr Screen Screens[] = {
        {"Character", &View::OpenListBoyfriends},
        {"Note", &View::OpenListNotes},
        {"Map", &View::OpenListMaps},
        {"Song", &View::OpenListSongs},
        {"HealthBar", &View::OpenListHealthBars},
        {"TouchEffect", &View::OpenListTouchEffect},
        {"ComboText", &View::OpenListComboText},
        {"ComboTextEachTurn", &View::OpenListComboTextEachTurn},
        {"CountDownStartGame", &View::OpenListCountDownStartGame},
        {"CustomCharacter", &View::OpenListCustomCharacter},
    };
    // This is a reference, so clearing it empties the request itself. That has to wait until the
    // search is done, and it keeps the next Open from jumping to the same list.
    std::string& wanted = ComingPlay::ins->screenName;
    LogInfo("SelectCharacterViewUI OnEnable{}", wanted);
    auto found = std::ranges::find(Screens, wanted, &Screen::name);
    wanted.clear();
    if (found != std::end(Screens))
        return (this->*found->open)();
    // A banner may have named a singer who exists only as partner or only as opponent.
    const SelectedCharacterResource& singers = SelectedCharacterResource::Instance();
    const std::string& id = ComingPlay::ins->screenId;
    // An empty id or a missing list counts as not found.
    auto isIn = [&id](const auto& list) { return !id.empty() && list && list->Resources().Find(id); };
    // The player's list wins if it has the singer or if no list has. A singer found among both
    // opponents and partners opens the opponents.
    if (isIn(singers.boyfriends) || !(isIn(singers.opponents) || isIn(singers.girlfriends)))
        OpenListBoyfriends();
    else
        isIn(singers.opponents) ? OpenListOpponents() : OpenListGirlfriends();
}

void SelectCharacterViewUI::OpenList(Ref<CharacterSelect> list)
{
    for (const ObjectRef& hidden : listDisable)
        hidden->SetActive(false);
    GetObject().SetActive(true);
    // Checked at each opening, so the tab appears only while there are custom singers.
    listCustomCharacter->tabCharacter->GetObject().SetActive(!CustomCharacterListController::All().empty());
    // Opening the same list again must not deactivate it first.
    if (opened && opened != list)
        opened->GetObject().SetActive(false);
    opened = list;
    list->Open();
}

void SelectCharacterViewUI::Close()
{
    if (opened)
        opened->Close();
    GetObject().SetActive(false);
    for (const ObjectRef& hidden : listDisable)
        hidden->SetActive(true);
    // The screen is forgotten as it is taken, so a later Close doesn't show it again.
    if (ObjectRef screen = std::exchange(previous, nullptr))
        screen->SetActive(true);
}

} // namespace rvx
