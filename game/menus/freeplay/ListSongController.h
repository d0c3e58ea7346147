/// The list of songs in the free play screens: finds the songs of a tab or a search, and fills the rows.
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/List.h"
#include "engine/ui/Slider.h"
#include "game/menus/freeplay/SongUI.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

namespace Animate {
class MainAnimation;
}

class ListSongController : public engine::Component, public engine::ListSource {
public:
    using View = std::string_view;
    using Songs = std::vector<SongRef>;
    using RowTemplate = engine::Ref<SongUI>;

    void Describe(engine::Describer&);

    // Tabs: what is listed
    static constexpr int ALL_SONGS = 1;
    static constexpr int FAVOURITE_SONGS = 2;
    static constexpr int SEARCH_SONGS = 3;
    static constexpr int YOUTUBE_SONGS = 4; ///< from the web
    static constexpr int NEWS_SONGS = 5;
    static constexpr int WEEK_SONGS = 6;
    static constexpr int MOD_SONGS = 7;

    engine::Ref<engine::List> scroller;
    RowTemplate songPrefab, songPrefabNew, songPrefabLock, textNoticeSongPrefab, songAdsPrefab;
    RowTemplate songWithButtonPlayFullPrefab;
    engine::Ref<engine::Slider> verticalSlider;
    engine::Ref<engine::Object> informText; ///< nothing was found
    engine::Ref<engine::Object> btnGoToTop;
    engine::Ref<Animate::MainAnimation> freeplayBoyfriendAnim; ///< greets new ratings
    float elementSize = 300;                                   ///< of a row

    static constexpr const char* NoticeId = "text_notice";
    static constexpr int NoNotice = 9999;
    int noticeRowIndex = NoNotice; ///< where the hint stands how the next song is opened
    Songs listSongs;               ///< of the tab, with the hint
    Songs listSongsSearched;
    Songs listSongsSource; ///< what the tabs choose from
    static inline Songs listOnlineSongs;
    int currentTab = 0;         ///< the last one that was no search
    bool isSearchShown = false; ///< in its place
    GameMode gameMode = GameMode::FreePlay;
    std::string searchText, lastSearchQuery, modKey;
    std::string songToMark; ///< by the arrow keys, as soon as its row is there
    int weekNumber = -1;
    engine::Event<> onSongSelected;

    void loadListSong(int tab, View mod, int scrollIndex);
    void OnSearchSong(std::string text);
    void searchSong() { loadListSong(SEARCH_SONGS, "", 0); }
    void searchSongValueChange() { searchSong(); }
    void onToggleSearchBySongName() { lastSearchQuery.clear(); }
    void onToggleSearchBySinger() { lastSearchQuery.clear(); }
    void LoadListSongWeek(int week);
    void LoadListSongMod(std::string mod);
    void reloadData() { loadListSong(currentTab, "", 0); }
    void reload(); ///< shows the same songs anew
    void ResetData();
    void PrepareListSong();

    /// The id of the one whose row the arrow keys have marked; empty: none.
    static std::string MarkedSong();

    void ScrollToTop();
    void ScrollToBottom();
    void OnVerticalSlide(float value);
    void OnClickPlayRandomSong();
    void OnSongLeaderboardClicked(SongRef song);
    void unlockAllSong();

    // In the level controller's list. None or 0 when there is no such song.
    static SongRef getSongByID(View id);
    static SongRef getNextSong(View id);
    static SongRef getPreviousSong(View id);
    static int getStarOfNextSong(View id);
    static int getStarOfLastSong(View id);
    static int GetSongIndex(View id); ///< -1 when absent
    int getFirstSongLock() const;     ///< the one before it

    /// Its own page, else that of its week, else the configured one.
    static void OpenAdsSongLink(const Song& song);

    int GetNumberOfCells(engine::List&) override { return int(listSongs.size()); }
    float GetCellViewSize(engine::List&, int dataIndex) override;
    engine::Ref<engine::CellView> GetCellView(engine::List& list, int dataIndex, int cellIndex) override;

    void OnCreated() override;
    void OnEnabled() override { PrepareListSong(); }
    void OnStarted() override;

private:
    // SongTabs.cpp
    Songs SongsOfTab(int tab);
    Songs AllSongs();
    bool NeedsNotice(const Song& song, const Song& before) const;
    Songs FavouriteSongs() const;
    void TellWhenEmpty(int tab);
    static Songs NewestSongs();
    Songs SearchResult();

    engine::Routine ScrollToRow(int index);
    engine::Routine ShowNewRating();
    void MarkSong();
    void ShowGoToTop(bool isShown);
    RowTemplate TemplateFor(const Song& song) const;
    void FillRow(SongUI& row, int index);
    void BuyAndStart(const SongRef& wanted);
    void StartHidden(SongRef song);

    RowTemplate hiddenPlaySongUI; ///< starts songs that no row shows
};

} // namespace rvx
