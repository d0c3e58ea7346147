/*
 * Fills the song list for a tab or a search, restores the scroll position and answers questions
 * about the order of the catalogue. Loading goes through loadListSong, which replaces listSongs,
 * reloads the scroller and starts ScrollToRow; the scroller then asks for sizes and rows by their
 * index in listSongs. Once the rows are laid out, ScrollToRow marks a song and starts the
 * animation of a new rating. The methods for the next and previous song use the whole catalogue
 * instead of listSongs, so their results don't depend on the open tab.
 */
#include "game/menus/freeplay/ListSongController.h"

#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "engine/ui/ArrowKeys.h"
#include "engine/ui/Control.h"
#include "engine/ui/KeyStops.h"
#include "engine/ui/ScrollView.h"
#include "game/core/language/ShowTranslated.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/GameRecords.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongOwnership.h"
#include "game/menus/freeplay/SongServices.h"
#include "game/stage/atlas/MainAnimation.h"
#include "game/ui/loading/ScreenReady.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(ListSongController)
{
    FIELDS(scroller, songPrefab, songPrefabNew, songPrefabLock, textNoticeSongPrefab, songAdsPrefab)
    FIELDS(songWithButtonPlayFullPrefab, verticalSlider, informText, btnGoToTop, elementSize, onSongSelected)
    FIELDS(freeplayBoyfriendAnim)
    RUNTIME(listSongs, listSongsSource, currentTab, noticeRowIndex, searchText, modKey, weekNumber, gameMode)
    CALLABLE(OnSearchSong, searchSong, searchSongValueChange, onToggleSearchBySongName, onToggleSearchBySinger)
    CALLABLE(LoadListSongWeek, LoadListSongMod, reloadData, reload, ScrollToTop, ScrollToBottom, OnVerticalSlide)
    CALLABLE(OnClickPlayRandomSong, unlockAllSong)
}

// TemplateFor returns songPrefabNew without a check, so it falls back to songPrefab here. The
// template for promoted songs is loaded by its path only if none was set.
void ListSongController::OnCreated()
{
    if (!songPrefabNew)
        songPrefabNew = songPrefab;
    if (!songAdsPrefab)
        if (Ref<Object> found = Resources::Template("Prefabs/SongAdsUI"))
            songAdsPrefab = found->Get<SongUI>();
}

void ListSongController::OnStarted()
{
    PrepareListSong();
    scroller->SetSource(this);
    // The button appears once scrolling stops with the first visible row at index 4 or later.
    scroller->scrollingChanged.Add(this, [this](List& list, bool isMoving) {
        if (!isMoving)
            ShowGoToTop(list.FirstVisible() > 3);
    });
    if (verticalSlider) {
        scroller->View()->changed.Add(this, [this](Vec2 position) {
            if (scroller->View()->vertical)
                verticalSlider->ShowValue(position.y);
        });
        verticalSlider->changed.Add(this, [this](float value) { OnVerticalSlide(value); });
    }
}

// Loading the songs of a tab

void ListSongController::loadListSong(int tab, View mod, int scrollIndex)
{
    // An empty search means a return to the tab that was open before. This works because a search
    // doesn't overwrite currentTab: after a search from a mod's tab, clearing the text loads
    // MOD_SONGS again, and the empty mod argument leaves modKey as it was.
    if (tab == SEARCH_SONGS && searchText.empty())
        tab = currentTab;
    if (tab == MOD_SONGS && !mod.empty())
        modKey = mod;
    // Reset before the songs are collected, or the index of the previous tab's hint row would
    // apply to the new list.
    noticeRowIndex = NoNotice;
    listSongs = SongsOfTab(tab);
    isSearchShown = tab == SEARCH_SONGS;
    if (!isSearchShown)
        currentTab = tab;
    TellWhenEmpty(tab);
    scroller->Reload();
    Start(this, ScrollToRow(scrollIndex));
}

void ListSongController::TellWhenEmpty(int tab)
{
    if (informText) {
        ShowTranslated(informText->Get<Label>(), tab == FAVOURITE_SONGS
                                                     ? "No favourites yet. Click the heart of a song that you like!"
                                                     : "No songs found");
        informText->SetActive(listSongs.empty());
    }
    if (listSongs.empty())
        ShowGoToTop(false);
}

void ListSongController::OnSearchSong(std::string text)
{
    searchText = std::move(text);
    searchSong();
}

void ListSongController::LoadListSongWeek(int week)
{
    weekNumber = week;
    loadListSong(WEEK_SONGS, "", 0);
}

void ListSongController::LoadListSongMod(std::string mod)
{
    modKey = std::move(mod);
    loadListSong(MOD_SONGS, "", 0);
}

void ListSongController::reload() { scroller->ReloadKeeping(); }

// The order matters: the list is emptied first, so that no row is in use when the recycled ones
// are dropped, and reloadData then starts without old views.
void ListSongController::ResetData()
{
    listSongs.clear();
    scroller->Reload();
    scroller->DropRecycled();
    reloadData();
}

// Rows

float ListSongController::GetCellViewSize(List&, int dataIndex)
{
    constexpr float NoticeSize = 120;
    return dataIndex == noticeRowIndex ? NoticeSize : elementSize;
}

// The first match wins: a promoted song keeps its own template whatever the options say, and
// CUSTOM_SONG_OPTION_ENABLE goes before SONG_UI_CUSTOM. The row with the play button also needs
// its template to be set, otherwise songPrefab is used.
ListSongController::RowTemplate ListSongController::TemplateFor(const Song& song) const
{
    if (song.songType == SongType::ADS)
        return songAdsPrefab;
    if (GameConfig::CUSTOM_SONG_OPTION_ENABLE >= 1)
        return songPrefabNew;
    return GameConfig::SONG_UI_CUSTOM == 1 && songWithButtonPlayFullPrefab ? songWithButtonPlayFullPrefab : songPrefab;
}

Ref<CellView> ListSongController::GetCellView(List& list, int dataIndex, int)
{
    // The hint row has an entry of its own in listSongs, so that row and song indices agree. The
    // entry is dereferenced before the check and so can't be null.
    const Song& song = *listSongs[size_t(dataIndex)];
    if (dataIndex == noticeRowIndex)
        return list.Take(textNoticeSongPrefab);
    Ref<SongUI> row = list.Take(TemplateFor(song)).As<SongUI>();
    FillRow(*row, dataIndex);
    return row;
}

void ListSongController::FillRow(SongUI& row, int index)
{
    // With the hint at index 2, rows 0 and 1 get the numbers 1 and 2, and row 3 gets 3.
    const int number = index < noticeRowIndex ? index + 1 : index; // the hint row has no number
    // Rows are reused, so without this each refill would add another handler and one click would
    // select the song several times.
    row.onClickSong.RemoveAll();
    row.onClickSong.Add(this, [this] { onSongSelected(); });
    row.ShowSong(gameMode, std::to_string(number), listSongs[size_t(index)], this);
    row.AllowSongLeaderboard([this](SongRef shown) { OnSongLeaderboardClicked(shown); });
}

void ListSongController::OnSongLeaderboardClicked(SongRef song)
{
    if (ISongLeaderboard::current)
        ISongLeaderboard::current->Show(std::move(song));
}

// Scroll position

void ListSongController::ShowGoToTop(bool isShown)
{
    if (btnGoToTop)
        btnGoToTop->SetActive(isShown);
}

Routine ListSongController::ScrollToRow(int index)
{
    // A remembered row may be gone: with 10 songs, 25 becomes 9. An empty list gives -1, which
    // counts as the top.
    index = std::min(index, int(listSongs.size()) - 1);
    scroller->ForceLayout();
    co_await EndOfFrame();
    if (index < 1)
        ScrollToTop();
    else
        scroller->JumpTo(index);
    co_await EndOfFrame();
    // Marking waits for the end of the frame after the jump because it needs the view of the row.
    // The rating comes last, since it may scroll on to another song.
    MarkSong();
    co_await ShowNewRating();
}

// Climbs from the marked control to the row around it. The result is empty if nothing is marked or
// the control isn't part of a row.
std::string ListSongController::MarkedSong()
{
    const Ref<Control> marked = ArrowKeys::Marked();
    const Ref<SongUI> row = marked ? marked->GetObject().GetInParents<SongUI>() : Ref<SongUI>();
    return row ? row->songID : "";
}

void ListSongController::MarkSong()
{
    // Takes the id out of songToMark, so that a later reload doesn't move the mark again.
    const auto found = std::ranges::find(listSongs, std::exchange(songToMark, ""), &Song::id);
    const Ref<CellView> row =
        found == listSongs.end() ? Ref<CellView>() : scroller->ViewOf(int(found - listSongs.begin()));
    if (row)
        ArrowKeys::GoTo(RowStop::In(row->GetObject()));
}

/// If the last play has improved the best rating of a song, scrolls to its row and animates the new badge there, once.
Routine ListSongController::ShowNewRating()
{
    DataTransaction& play = DataTransaction::Instance();
    auto found = std::ranges::find(listSongs, play.songIdNewRatingFreePlay, &Song::id);
    const bool isShownHere =
        play.gameModeFreePlay == gameMode && play.difficultModeFreePlay == ModeChoice::ins->gameDifficultMode;
    if (play.ratingLevelFreePlay == Rating::None || found == listSongs.end() || !isShownHere)
        co_return;
    const int index = int(found - listSongs.begin());
    // The last visible row counts as out of sight too: if that is row 8 and the song is there, the
    // list jumps to row 7, which leaves one row above the song.
    if (index > scroller->LastVisible() - 1)
        scroller->JumpTo(index - 1);
    co_await EndOfFrame();
    Ref<SongUI> row = scroller->ViewOf(index).As<SongUI>();
    if (!row)
        co_return;
    // Shows the old rating until the screen can be seen, so that the player gets to see the
    // change.
    row->SetRating(int(play.ratingLevelFreeplayBefore));
    co_await ScreenSeen();
    if (!row || row->songID != play.songIdNewRatingFreePlay)
        co_return; // the list was filled again, which also calls this function again
    // Taking the rating out makes the animation run once: if several calls were waiting for the
    // screen, the later ones find None and stop.
    const Rating rating = std::exchange(play.ratingLevelFreePlay, Rating::None);
    if (rating == Rating::None)
        co_return;
    // Captures the greeter by value, because the animation's callback can run after this routine
    // has ended.
    auto greet = [greeter = freeplayBoyfriendAnim](const char* how) {
        if (greeter)
            greeter->PlayAnimation(how);
    };
    greet("Prepare");
    row->DisplayRatingAnimation([greet, rating] { greet(rating == Rating::Bad ? "Ehh" : "Yay"); }, int(rating));
}

void ListSongController::ScrollToTop()
{
    scroller->JumpTo(0);
    ShowGoToTop(false);
}

// Puts the sixth row from the end at the top: 20 songs give row 14, while 6 or fewer give row 0
// and hide the button.
void ListSongController::ScrollToBottom()
{
    const int row = std::max(0, int(listSongs.size()) - 6);
    scroller->JumpTo(row);
    ShowGoToTop(row > 0);
}

void ListSongController::OnVerticalSlide(float value)
{
    scroller->View()->SetVerticalPosition(value);
    // The slider is at 1 at the top, so 1 - value is the part of the list scrolled past. With 20
    // songs, 0.9 gives about 2 rows and hides the button, and 0.75 gives 5 and shows it.
    ShowGoToTop((1 - value) * float(listSongs.size()) > 3);
}

// The catalogue

void ListSongController::OpenAdsSongLink(const Song& song)
{
    // Tries the song's own address, then the first one that isn't empty among the promoted songs
    // of the same week, then the default. If all are empty, it logs an error and opens nothing.
    std::string link = song.songAdsUrl;
    if (const AssetRef<SongData>& promoted = SongCatalog::ins->songDataAds; link.empty() && promoted)
        for (const SongRef& other : promoted->listSong)
            if (link.empty() && other->weekId == song.weekId)
                link = other->songAdsUrl;
    if (link.empty())
        link = GameConfig::DEFAULT_SONG_ADS_TARGET_URL;
    if (link.empty())
        return DebugLog::LogError("A promoted song has no address");
    OpenLink(link);
}

void ListSongController::unlockAllSong()
{
    for (const SongRef& song : SongCatalog::ins->listSong)
        PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, song->id, 1);
    loadListSong(ALL_SONGS, "", 0);
}

int ListSongController::GetSongIndex(View id)
{
    const Songs& songs = SongCatalog::ins->listSong;
    auto found = std::ranges::find(songs, id, [](const SongRef& song) { return View(song->id); });
    return found == songs.end() ? -1 : int(found - songs.begin());
}

// Returns null outside the catalogue, which lets the callers step past either end without a check.
static SongRef SongAt(int index)
{
    const ListSongController::Songs& songs = SongCatalog::ins->listSong;
    return index >= 0 && index < int(songs.size()) ? songs[size_t(index)] : nullptr;
}

static int StarsOf(const SongRef& song) { return song ? GameRecords::getHighScoreStar(song->id) : 0; }

SongRef ListSongController::getSongByID(View id) { return SongAt(GetSongIndex(id)); }

SongRef ListSongController::getNextSong(View id)
{
    // An unknown id has to stop here, because -1 + 1 would give the first song. getPreviousSong
    // needs no such test: -1 becomes -2, and the first song's 0 becomes -1, both of which give
    // null.
    const int index = GetSongIndex(id);
    return index < 0 ? nullptr : SongAt(index + 1);
}

SongRef ListSongController::getPreviousSong(View id) { return SongAt(GetSongIndex(id) - 1); }
int ListSongController::getStarOfNextSong(View id) { return StarsOf(getNextSong(id)); }
int ListSongController::getStarOfLastSong(View id) { return StarsOf(getPreviousSong(id)); }

// Returns the index of the song before the first locked one, not of the locked one: if song 4 is
// the first locked, the result is 3. It is 0 if the first song is locked, and also if none is.
int ListSongController::getFirstSongLock() const
{
    const Songs& songs = SongCatalog::ins->listSong;
    auto isLocked = [this](const SongRef& song) { return !IsSongOpen(gameMode, *song); };
    auto found = std::ranges::find_if(songs, isLocked);
    return found == songs.end() ? 0 : std::max(int(found - songs.begin()) - 1, 0);
}

} // namespace rvx
