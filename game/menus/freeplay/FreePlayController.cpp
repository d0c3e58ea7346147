/*
 * Drives the song list of free play and remembers the open tab, scroll position and marked song
 * for each game mode. `OnEnabled` takes the mode from `ModeChoice`, sets the list up for it and
 * opens the sub-screen, which picks the first songs: a search, a week chosen elsewhere, or the
 * remembered tab. `SelectListSong` loads a tab and stores it in the memory, and `OnDisabled` adds
 * the position and the mark. Song data that arrives later comes in through `ShowNewSongs`.
 */
#include "game/menus/freeplay/FreePlayController.h"

#include "engine/object/Describe.h"
#include "game/core/CommonUtils.h"
#include "game/core/SetShown.h"
#include "game/core/language/ShowTranslated.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongDataLoaderController.h"
#include "game/levels/Weeks.h"
#include "game/menus/freeplay/MusicPlayerScreen.h"
#include "game/menus/freeplay/NewSongsOffer.h"
#include "game/stage/atlas/AtlasImage.h"
#include "game/ui/loading/ScreenReady.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(FreePlaySetting)
{
    FIELDS(gameMode, songPrefab, songPrefabNew, songPrefabLock, textNoticeSongPrefab, songAdsPrefab)
    FIELDS(songWithButtonPlayFullPrefab)
}

DESCRIBE(FreePlayController)
{
    BASES(SceneController)
    FIELDS(listSongController, freePlaySettings, modeName, poster, gameMode)
    RUNTIME(scrolledToTop, tabHeaderController)
    CALLABLE(OnBackButtonClick, SearchSong)
}

void FreePlayController::OnEnabled()
{
    const GameMode before = gameMode;
    gameMode = listSongController->gameMode = ModeChoice::ins->gameMode;
    // The row templates are exchanged before the list is filled with the songs of the mode.
    TakeRowsOfMode();
    ShowModeName();
    if (gameMode != before) {
        SongCatalog::ins->UpdateListSong();
        listSongController->PrepareListSong();
        listSongController->ResetData();
    }
    if (!tabHeaderController) {
        tabHeaderController = GetObject().GetInChildren<FreePlayTabHeaderControllerNew>(true);
        tabHeaderController->freePlayController = this;
    }
    ForgetMissingMod();
    OpenSubScreen("");
    const TabMemory& memory = GetCurrentModeEntry();
    tabHeaderController->LoadListTabHeader(memory.tab, memory.id);
    if (gameMode == GameMode::FreePlayHtml5 && SongCatalog::ins->listSongsHtml5.empty())
        Start(this, ShowWebSongsWhenTheyCome());
}

void FreePlayController::OnLateFrame()
{
    const Ref<Animate::MainAnimation> greeter = listSongController->freeplayBoyfriendAnim;
    const Ref<Animate::AtlasImage> figure = greeter ? greeter->Get<Animate::AtlasImage>() : nullptr;
    const bool isGreeting = figure && figure->frame >= 0;
    // The poster gives way to the greeting figure while that has a frame to show, and to the open
    // music player.
    SetShown(poster, !isGreeting && !(MusicPlayerScreen::ins && MusicPlayerScreen::ins->IsOpen()));
}

void FreePlayController::OnStarted()
{
    ModeChoice::ins->eventId.clear();
    if (const Ref<SongDataLoaderController> loader = SongDataLoaderController::ins)
        loader->onDownloadedSongData.Add(this,
                                         [this] { OfferNewSongs(listSongController, [this] { ShowNewSongs(); }); });
    ScreenReady();
}

void FreePlayController::OnDisabled()
{
    // `gameMode` still holds the mode this screen was enabled with, so the entry is the right one
    // even if `ModeChoice` has moved on.
    TabMemory& memory = GetCurrentModeEntry();
    // Stored one higher than the row, and `OpenSubScreen` subtracts it again: row 7 is kept as 8
    // and reopened as 7.
    memory.scrollIndex = listSongController->scroller->FirstVisible() + 1;
    memory.markedSong = listSongController->MarkedSong();
}

FreePlayController::TabMemory& FreePlayController::GetCurrentModeEntry()
{
    // A mode gets its entry at the first request. The reference points into a vector, so it must
    // not be kept over a call that may add another entry.
    auto found = std::ranges::find(tabMemories, gameMode, &TabMemory::gameMode);
    return found == tabMemories.end() ? tabMemories.emplace_back(TabMemory{.gameMode = gameMode}) : *found;
}

/// Closes the open tab if its mod is no longer in the song list.
void FreePlayController::ForgetMissingMod()
{
    TabMemory& memory = GetCurrentModeEntry();
    auto isOfMod = [&](const SongRef& song) { return song->ModOrWeekId() == memory.id; };
    // Resets the whole entry, so the scroll position and the marked song are dropped with the tab.
    if (memory.tab == ListSongController::MOD_SONGS && std::ranges::none_of(SongCatalog::ins->listSong, isOfMod))
        memory = {.gameMode = gameMode};
}

void FreePlayController::TakeRowsOfMode()
{
    // Modes without their own setting use the one of `FreePlay`. If that is missing too, the list
    // keeps its templates.
    auto setting = std::ranges::find(freePlaySettings, gameMode, &FreePlaySetting::gameMode);
    if (setting == freePlaySettings.end())
        setting = std::ranges::find(freePlaySettings, GameMode::FreePlay, &FreePlaySetting::gameMode);
    if (setting == freePlaySettings.end())
        return;
    ListSongController& list = *listSongController;
    // An empty field leaves the template that the list already has.
    auto take = [](Ref<SongUI>& target, const Ref<SongUI>& row) {
        if (row)
            target = row;
    };
    take(list.songPrefab, setting->songPrefab);
    take(list.songPrefabNew, setting->songPrefabNew);
    take(list.songPrefabLock, setting->songPrefabLock);
    take(list.textNoticeSongPrefab, setting->textNoticeSongPrefab);
    take(list.songAdsPrefab, setting->songAdsPrefab);
    take(list.songWithButtonPlayFullPrefab, setting->songWithButtonPlayFullPrefab);
}

void FreePlayController::OpenSubScreen(std::string name)
{
    SceneController::OpenSubScreen(std::move(name));
    constexpr View Search = "search_";
    // `search_rap` is no real sub-screen: it starts a search for `rap` and is closed at once.
    if (currentSubScreen.starts_with(Search)) {
        Start(this, SearchSong(currentSubScreen.substr(Search.size())));
        return OnCloseSubScreen();
    }
    if (JumpToWeek())
        return;
    const TabMemory memory = GetCurrentModeEntry();
    listSongController->songToMark = memory.markedSong;
    // With -1 there is no tab to restore, so the full list is shown from its top.
    if (memory.tab == -1)
        SelectListSong(ListSongController::ALL_SONGS, true, "", 0);
    else
        Start(this, SelectListSongDeferred(memory.tab, true, memory.id, memory.scrollIndex - 1));
}

void FreePlayController::ShowModeName()
{
    if (!modeName)
        return;
    ShowTranslated(modeName, std::string(CommonUtils::GetEnumDescription(gameMode)));
}

/// If a banner or an event led to this screen and chose a week, lists the songs of its mod. Otherwise returns false.
bool FreePlayController::JumpToWeek()
{
    constexpr View Screens[] = {"FreePlay", "FreePlayLandscape", "PracticeFreePlay", "TwoJivler"};
    if (Weeks::ins->currentWeek < 1 || !std::ranges::count(Screens, ComingPlay::ins->screenName))
        return false;
    const SongCatalog::Songs songs = SongCatalog::ins->GetWeekSong(Weeks::ins->currentWeek);
    if (songs.empty())
        Start(this, SelectListSongDeferred(ListSongController::ALL_SONGS, true, "", 0));
    else
        Start(this, SelectListSongDeferred(ListSongController::MOD_SONGS, true, songs.front()->ModOrWeekId(), 0));
    // Cleared so that the jump happens once and the next opening goes back to the remembered tab.
    ComingPlay::ins->screenName.clear();
    return true;
}

/// Waits until the end of the frame, because the tabs have been built by then.
Routine FreePlayController::SelectListSongDeferred(int tab, bool force, std::string id, int scrollIndex)
{
    co_await EndOfFrame();
    SelectListSong(tab, force, id, scrollIndex);
}

/// Shows a new list of songs. It can contain new weeks and lack old ones. A search is repeated in the new list.
void FreePlayController::ShowNewSongs()
{
    listSongController->PrepareListSong();
    // Checked before the memory is copied, so a tab whose mod has gone isn't opened again.
    ForgetMissingMod();
    const TabMemory memory = GetCurrentModeEntry();
    tabHeaderController->LoadListTabHeader(memory.tab, memory.id);
    // Starts at the top, because a stored position belongs to the old list.
    SelectListSong(memory.tab, true, memory.id, 0);
    if (tabHeaderController->isSearching)
        tabHeaderController->OnSearchSongValueChanged();
}

/// Waits for the list of web games, which may still be loading when the program is started for the first time.
Routine FreePlayController::ShowWebSongsWhenTheyCome()
{
    co_await Until([] { return !SongCatalog::ins->listSongsHtml5.empty(); });
    SongCatalog::ins->UpdateListSong();
    ShowNewSongs();
}

void FreePlayController::SelectListSong(int tab, bool force, std::string id, int scrollIndex)
{
    TabMemory& memory = GetCurrentModeEntry();
    // A forced call, another tab or id, or a visible search loads the list. A tap on the tab that
    // is already shown goes on below and only scrolls.
    if (force || tab != memory.tab || id != memory.id || listSongController->isSearchShown) {
        memory.tab = tab;
        memory.id = id;
        scrolledToTop = false;
        listSongController->loadListSong(tab, id, scrollIndex);
        return tabHeaderController->SetTabEnable(tab, id);
    }
    // A freshly loaded list has `false` here, so the first repeated tap goes to the top, the
    // second to the bottom, and so on in turn.
    if (scrolledToTop)
        listSongController->ScrollToBottom();
    else
        listSongController->ScrollToTop();
    scrolledToTop = !scrolledToTop;
}

Routine FreePlayController::SearchSong(std::string searchKey)
{
    // The wait lets `OpenSubScreen` finish closing the sub-screen before the search begins.
    co_await NextFixedStep();
    tabHeaderController->Search(searchKey);
}

void FreePlayController::OnBackButtonClick() { LoadScene(SCENE_MODE_SELECT()); }

} // namespace rvx
