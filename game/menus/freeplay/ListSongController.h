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

    // Tabs of the list
    static constexpr int ALL_SONGS = 1;
    static constexpr int FAVOURITE_SONGS = 2;
    static constexpr int SEARCH_SONGS = 3;
    static constexpr int YOUTUBE_SONGS = 4; ///< songs from the web
    static constexpr int NEWS_SONGS = 5;
    static constexpr int WEEK_SONGS = 6;
    static constexpr int MOD_SONGS = 7;

    engine::Ref<engine::List> scroller;
    RowTemplate songPrefab, songPrefabNew, songPrefabLock, textNoticeSongPrefab, songAdsPrefab;
    RowTemplate songWithButtonPlayFullPrefab;
    engine::Ref<engine::Slider> verticalSlider;
    engine::Ref<engine::Object> informText; ///< shown if the list is empty
    engine::Ref<engine::Object> btnGoToTop;
    engine::Ref<Animate::MainAnimation> freeplayBoyfriendAnim; ///< celebrates new ratings
    float elementSize = 300;                                   ///< height of a row

    static constexpr const char* NoticeId = "text_notice";
    static constexpr int NoNotice = 9999;
    int noticeRowIndex = NoNotice; ///< index of the hint row: how to unlock the next song
    Songs listSongs;               ///< what the rows show, including the hint row
    Songs listSongsSearched;
    Songs listSongsSource; ///< for the tabs of all and favourite songs, and for the search
    static inline Songs listOnlineSongs;
    int currentTab = 0;         ///< the last one that was not a search
    bool isSearchShown = false; ///< a search result is shown instead of the current tab
    GameMode gameMode = GameMode::FreePlay;
    std::string searchText, lastSearchQuery, modKey;
    std::string songToMark; ///< id of the song whose row the arrow keys mark once the list is filled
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
    void reload(); ///< shows the same songs again, at the same position
    void ResetData();
    void PrepareListSong();

    /// Returns the id of the song whose row is marked by the arrow keys, or "" if there is none.
    static std::string MarkedSong();

    void ScrollToTop();
    void ScrollToBottom();
    void OnVerticalSlide(float value);
    void OnClickPlayRandomSong();
    void OnSongLeaderboardClicked(SongRef song);
    void unlockAllSong();

    // These search the current song list of SongCatalog. They return null or 0 if there is no such song.
    static SongRef getSongByID(View id);
    static SongRef getNextSong(View id);
    static SongRef getPreviousSong(View id);
    static int getStarOfNextSong(View id);
    static int getStarOfLastSong(View id);
    static int GetSongIndex(View id); ///< -1 if there is no such song
    int getFirstSongLock() const;     ///< the index before the first locked song, or 0

    /// Opens the link of a promoted song. If it has none, opens the link of its week, or the configured one.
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

    RowTemplate hiddenPlaySongUI; ///< an invisible row that starts random songs
};

} // namespace rvx
