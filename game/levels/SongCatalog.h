/// The lists of all songs and of the songs in the current mode, and the current song. They are kept when the scene
/// changes.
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
    Songs listSong;                  ///< the songs of the current mode
    Songs listSongsHtml5;            ///< web games
    int currentSongId = 0;           ///< index in listSong
    bool needUpdateListSong = false; ///< UpdateListSong is due when the next menu or panel opens

    void LoadLists(); ///< loads the lists that were downloaded earlier, else the built-in ones
    /// Takes the event list of another catalogue, and its other lists where this one has none.
    void TakeListsOf(const SongCatalog& other);
    void PrepareListSong();
    void PrepareListSong(engine::AssetRef<SongData> newSongData);
    engine::Event<const FormerWeeks&> onWeeksCounted; ///< raised after the weeks got new numbers
    /// Takes a new list at any time. If a play, its result or a screen with songs is open, the new list waits for the
    /// next menu or panel.
    void TakeNewSongs(engine::AssetRef<SongData> newSongData);
    void FollowConfiguration(); ///< rebuilds the lists, or waits like TakeNewSongs
    void SetGameMode(GameMode mode);
    /// Sets the mode for a song that was chosen from the current list. A new list that is waiting goes on waiting,
    /// because it may lack that song.
    void SetModeOfSong(GameMode mode);
    /// Lists the songs of the current mode, from a new list if one is waiting. Keeps the current song if the new list
    /// has it.
    void UpdateListSong();
    bool CanUpdateListSongInScene(View scene) const;
    static bool IsPlayOpen(); ///< true while a play or its result is open
    void UpdateSongDataAds(engine::AssetRef<SongData> newSongData);
    /// Reads the list of web games. Returns false and keeps the old list if the text isn't a JSON list.
    bool MakeListSongHtml5FromText(View text);
    void ClearAllCachedSongAssets();
    /// Replaces the songs of a week. The text is "week id:song,song", or "all:song,song" to replace the whole list.
    void ChangeListSongWeek(View text);

    Songs Catalogue() const { return VisibleSongs(listAllSongs); } ///< visible songs of all modes
    /// Searches all songs that can be played. Returns null if none has this id.
    SongRef GetSong(View songId) const;
    engine::DateTime newSongCreatedDate; ///< songs created since then count as new

    // Songs of the current mode. A missing song is returned as null
    SongRef GetCurrentSong() const;
    SongRef GetSongByIndex(int index) const; ///< wraps around: of 5 songs, index 5 is the first one
    SongRef GetNextSong() const;
    SongRef SetRandomSong() const;              ///< doesn't make it the current song
    int IndexOf(View songId) const;             ///< -1 if the list lacks the song
    int GetCurrentSongIndex(View songId) const; ///< finds a song by a part of its id, too
    Songs GetWeekSong(int week) const;
    Songs GetWeekSong(int week, GameMode mode) const;
    Songs GetWeekSong(View weekId) const;
    Songs GetWeekSong(View weekId, GameMode) const { return GetWeekSong(weekId); }
    Songs GetListSongRecommend(const Song& currentSong) const; ///< suggestions for the next song; may contain one twice
    std::string GetSongIdKey(View songId) const;

private:
    void LoadCachedSongData();
    Songs SongsInOrder() const;
    static Songs VisibleSongs(const Songs& songs);
    void TakeSongsOfMode();
    Songs SongsOfEvent() const;
    void KeepSong(const SongRef& song);
    Songs CatalogSongs(View songIds) const;

    GameMode listedMode = GameMode::FreePlay; ///< the mode for which listSong was made
    engine::AssetRef<SongData> newSongs;      ///< a new list that waits until the old one is no longer in use
};

} // namespace rvx
