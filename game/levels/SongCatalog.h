/// The songs: all that there are, those that the mode lists, and the current one. It lives through all scenes.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "game/content/songs/SongData.h"
#include "game/data/GameMode.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class FormerWeeks;

class SongCatalog : public engine::Component {
public:
    using View = std::string_view;
    using Songs = std::vector<SongRef>;

    void Describe(engine::Describer&);
    void OnCreated() override;

    static inline engine::Ref<SongCatalog> ins;

    // The lists
    engine::AssetRef<SongData> songData;
    engine::AssetRef<SongData> songDataCharacterTest;
    engine::AssetRef<SongData> songDataAds;
    engine::AssetRef<SongData> eventSongData;
    Songs listAllSongs;              ///< in the order in which they are shown
    Songs listSong;                  ///< those of the mode
    Songs listSongsHtml5;            ///< web games
    int currentSongId = 0;           ///< a place in listSong
    bool needUpdateListSong = false; ///< when the next menu or panel opens

    void LoadLists(); ///< those of earlier downloads, else the delivered ones
    /// Keeps its own where the other has none.
    void TakeListsOf(const SongCatalog& other);
    void PrepareListSong();
    void PrepareListSong(engine::AssetRef<SongData> newSongData);
    engine::Event<const FormerWeeks&> onWeeksCounted; ///< anew: a number may mean another week now
    /// From outside, at any moment: whatever shows or sings songs keeps those with which it began.
    void TakeNewSongs(engine::AssetRef<SongData> newSongData);
    void FollowConfiguration(); ///< what is shown or sung waits for it, too
    void SetGameMode(GameMode mode);
    /// For a song that was chosen among the present ones: newer ones go on waiting.
    void SetModeOfSong(GameMode mode);
    void UpdateListSong(); ///< for the mode, with what waits. The current song stays when the new list has it
    bool CanUpdateListSongInScene(View scene) const;
    static bool IsPlayOpen(); ///< or its result
    void UpdateSongDataAds(engine::AssetRef<SongData> newSongData);
    /// Leaves the list as it is when the text is no list.
    bool MakeListSongHtml5FromText(View text);
    void ClearAllCachedSongAssets();
    /// "week id:song,song": these songs in place of the week's; "all:" in place of all.
    void ChangeListSongWeek(View text);

    Songs Catalogue() const { return VisibleSongs(listAllSongs); } ///< whatever the mode lists
    SongRef GetSong(View songId) const;  ///< any that is known, whatever list is shown; else none
    engine::DateTime newSongCreatedDate; ///< songs from then on count as new

    // Songs of the mode. None when there is no such song.
    SongRef GetCurrentSong() const;
    SongRef GetSongByIndex(int index) const; ///< counts on from the first after the last
    SongRef GetNextSong() const;
    SongRef SetRandomSong() const;              ///< only picks one
    int IndexOf(View songId) const;             ///< -1 without one
    int GetCurrentSongIndex(View songId) const; ///< also by a part of the id
    Songs GetWeekSong(int week) const;
    Songs GetWeekSong(int week, GameMode mode) const;
    Songs GetWeekSong(View weekId) const;
    Songs GetWeekSong(View weekId, GameMode) const { return GetWeekSong(weekId); }
    Songs GetListSongRecommend(const Song& currentSong) const; ///< to play next; may hold one twice
    std::string GetSongIdKey(View songId) const;

private:
    void LoadCachedSongData();
    Songs SongsInOrder() const;
    static Songs VisibleSongs(const Songs& songs);
    void TakeSongsOfMode();
    Songs SongsOfEvent() const;
    void KeepSong(const SongRef& song);
    Songs CatalogSongs(View songIds) const;

    GameMode listedMode = GameMode::FreePlay; ///< for which the list was made
    engine::AssetRef<SongData> newSongs;      ///< wait while older ones are shown or sung
};

} // namespace rvx
