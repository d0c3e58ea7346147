/// What the player has chosen and where the play stands: mode, difficulty, songs, week and scores. Screens write it,
/// plays and results read it. It lives through all scenes.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "game/chart/WeekRelationship.h"
#include "game/content/songs/SongData.h"
#include "game/data/LevelState.h"
#include "game/levels/ActiveEventFinder.h"
#include "game/levels/GameModes.h"
#include "game/levels/PlayChoices.h"
#include "game/levels/WeekInfo.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace rvx {

struct Html5GameData;
struct LoopGameActionTrackingDataWrapper;

class LevelController : public engine::Component, public ILevelState, public PlayChoices {
public:
    using View = std::string_view;
    using Songs = std::vector<SongRef>;

    void Describe(engine::Describer&);
    void OnCreated() override;
    void OnSceneLoaded(View scene) override;

    static inline engine::Ref<LevelController> ins;

    // The choice
    GameMode gameMode = GameMode::FreePlay;
    GameMode gameModeChallenge = GameMode::FreePlay; ///< in which a challenge is played
    Difficulty gameDifficultMode = Difficulty::normal;
    void SetGameMode(GameMode mode); ///< with the list of its songs
    void ResetDifficulty();          ///< to the configured one
    /// For the coming play, whose mode chooses it. The player's own comes back with the next menu.
    void LendDifficulty(Difficulty difficulty);
    void GiveBackDifficulty();
    /// As it was chosen for all songs. What was lent for one ends with it, what a mode lends goes on.
    Difficulty DifficultyOfNextSong() const;
    void ForgetChoices() { static_cast<PlayChoices&>(*this) = {}; }
    /// With a menu all that was chosen for the play before it ends.
    void EndPlay();

    // What sets the mode apart: GameModes.cpp
    const GameModeRules& Rules() const { return RulesOf(gameMode); }
    GameMode SongMode() const; ///< in which the best scores of songs are kept
    bool IsStoryMode() const { return Rules().kind == ModeKind::Weeks; }
    bool IsPracticeMode() const { return Rules().kind == ModeKind::Practice; }
    bool IsPCMode() const override { return Rules().Has(GameModeRules::Lying); }
    bool IsIgnnoreSubCharacterInMap() const override { return Rules().Has(GameModeRules::NoOtherSingers); }
    static bool GameModeHasSongOption(GameMode mode);
    bool CanCustomMusicSong() const { return !Rules().Has(GameModeRules::NoOwnMusic); }
    bool CanShowListSongRecommend() const;
    bool CanShowRecommendAdjustLatencyAudioDialog() const { return !Rules().Has(GameModeRules::NoLatencyAdvice); }
    bool CanPracticeSong() const; ///< when it was lost
    bool IsIgnoreHealthChangeFromTool() const;
    bool HasGhostTappingItem() const;
    bool HasDuzorAvozBoostItem() const;

    std::string GetSceneGameName() const; ///< the play scene for the mode and the song
    std::string GetSceneGameChallengeName() const;
    static std::string_view GetDifficultyText(Difficulty difficulty) { return ChartSuffix(difficulty); }
    std::string_view gameDifficultyText() const { return GetDifficultyText(gameDifficultMode); }

    // The catalogue
    engine::AssetRef<SongData> songData;
    engine::AssetRef<SongData> songDataCharacterTest;
    engine::AssetRef<SongData> songDataAds;
    engine::AssetRef<SongData> eventSongData;
    Songs listAllSongs;              ///< in the order in which they are shown
    Songs listSong;                  ///< those of the mode
    Songs listSongsHtml5;            ///< web games
    int currentSongId = 0;           ///< a place in listSong
    bool needUpdateListSong = false; ///< when the next menu or panel opens
    void PrepareListSong();
    void PrepareListSong(engine::AssetRef<SongData> newSongData); ///< with the weeks
    /// From outside, at any moment: whatever shows or sings songs keeps those with which it began.
    void TakeNewSongs(engine::AssetRef<SongData> newSongData);
    void UpdateListSong(); ///< for the mode, with what waits. The current song stays when the new list has it
    bool CanUpdateListSongInScene(View scene) const;
    void UpdateSongDataAds(engine::AssetRef<SongData> newSongData);
    /// Leaves the list as it is when the text is no list.
    bool MakeListSongHtml5FromText(View text);
    void ClearAllCachedSongAssets();

    Songs Catalogue() const { return VisibleSongs(listAllSongs); } ///< whatever the mode lists
    SongRef GetSong(View songId) const; ///< any that is known, whatever list is shown; else none

    // Songs of the mode. None when there is no such song.
    SongRef GetCurrentSong() const;
    SongRef GetSongByIndex(int index) const; ///< counts on from the first after the last
    SongRef GetNextSong() const;
    int GetCurrentSongIndex(View songId) const; ///< also by a part of the id; -1 without one
    Songs GetWeekSong(int week) const;
    Songs GetWeekSong(int week, GameMode mode) const;
    Songs GetWeekSong(View weekId) const;
    Songs GetWeekSong(View weekId, GameMode) const { return GetWeekSong(weekId); }
    Songs GetListSongRecommend(const Song& currentSong) const; ///< to play next; may hold one twice
    std::string GetSongIdKey(View songId) const;

    // The run: one song after the other
    void StartGame(GameMode mode, std::string songId, bool isTry);
    void ContinueGame(GameMode mode, std::string songId, bool isTry); ///< keeps the scores of the run
    void StartPractice(); ///< of the current song. The play that was lost waits for the player's return
    std::string GetLastLevel(GameMode mode) const;
    void GoToLevel(int index); ///< from any screen, by the usual way into a play
    void GoToLevel(View songId) { GoToLevel(IndexOf(songId)); }
    SongRef ReplaySong();
    SongRef NextSong() const; ///< none when the run is over. The run moves on when that song begins
    SongRef PreviousSong();
    void EndSong() {}
    bool IsTryWeek() const { return isTryWeek; }
    bool CanUnlockSong() const;
    bool IsClearWeek() const; ///< the current song is the last one of a story's week
    /// When that song is won. What it opens is stored before any screen shows it.
    void FinishWeek();
    std::vector<int> weeksJustOpened; ///< by it, until the player has seen them open
    bool IsWeekJustOpened(int week) const;
    /// A story's or an event's week that is left half way goes on with this song, and with its points so far. Behind
    /// the end of the week: it begins anew.
    void KeepRun(const SongRef& next);
    SongRef SongToStart(int week) const; ///< where it goes on, else its first one
    // These start the play anew with another song
    void NextLevel();
    void ChangeLevel(int index);
    void ChangeLevelId(View songId);
    void ChangeWeek(int week);
    /// "week id:song,song": these songs in place of the week's; "all:" in place of all.
    void ChangeListSongWeek(View text);
    void EnterEventMode();
    void QuitEventMode();
    SongRef SetRandomSong() const; ///< only picks one

    // Events
    std::string eventId; ///< "" outside events
    ActiveEventFinder eventService;
    bool IsDefaultEventID() const { return eventId.empty() || eventId == "note-up"; }

    // The coming play. What is chosen for it alone stands in PlayChoices.
    bool isSelectTapArea1 = true;
    int tapAreaControlMode = 1;
    int numRevival = 0;
    bool isSelectPlayer1 = true;
    int currentCharacterIndex = 0;
    float timeStartLoadGame = 0;      ///< real time
    std::string screenId, screenName; ///< where it was started
    std::shared_ptr<Html5GameData> html5GameData;
    std::shared_ptr<LoopGameActionTrackingDataWrapper> previewRecordedData;

    // The stage of the chosen week, loaded ahead
    engine::Ref<engine::Object> mapPreload;
    std::string mapPreloadId; ///< its song
    /// Its music is heard if this screen is still open then.
    void LoadMapData(engine::Ref<engine::Component> listener, std::function<void(bool)> done);

    // For stored data
    View EventId() const override { return eventId; }
    bool IsEventRunning(View id) const override { return bool(eventService.FindById(id)); }
    Difficulty GetDifficulty() const override { return gameDifficultMode; }
    GameMode GetGameMode() const override { return gameMode; }
    bool IsSwapCharacter() const override { return isSwapCharacter; }
    engine::DateTime NewSongCreatedDate() const override { return newSongCreatedDate; }
    std::string PlayScene() const override { return GetSceneGameName(); }
    void SetCurrentScore(int score) override;
    int StartTimeCustom() const override { return startTimeCustom; }
    int EndTimeCustom() const override { return endTimeCustom; }
    engine::AudioClipRef CustomAudioClip() const override { return customAudioClip; }

private:
    static bool IsPlayOpen(); ///< or its result
    void SetUp();
    void HandOverTo(LevelController& live);
    void OnRemoteConfigLoaded();
    void LoadCachedSongData();
    View SceneOfSong() const;
    GameMode PlayedMode() const; ///< in a challenge the one it is played in

    Songs SongsInOrder() const;
    static Songs VisibleSongs(const Songs& songs);
    void TakeSongsOfMode();
    Songs SongsOfEvent() const;
    Songs NewestSongs() const;
    void KeepSong(const SongRef& song);
    int IndexOf(View songId) const;
    engine::Routine PreloadMap(SongRef song, engine::Ref<engine::Component> listener, std::function<void(bool)> done);
    void PlayMapMusic(engine::Ref<engine::Component> listener) const;

    bool IsLastOfEventWeek() const; ///< the current song
    bool HasRunOfWeek() const { return IsStoryMode() || gameMode == GameMode::EventMode; }
    std::string WeekRunKey(View weekId) const;
    void TakeKeptScores();

    void ReloadPlay();
    Songs CatalogSongs(View songIds) const;

    engine::DateTime newSongCreatedDate;
    GameMode listedMode = GameMode::FreePlay; ///< for which the list was made
    Difficulty defaultDifficulty = Difficulty::normal;
    std::optional<Difficulty> ownDifficulty; ///< the player's, while a mode's is lent
    engine::AssetRef<SongData> newSongs;     ///< wait while older ones are shown or sung
    bool isTryWeek = false;                  ///< one locked week on trial
    engine::RoutineRef mapPreloadRoutine;
};

} // namespace rvx
