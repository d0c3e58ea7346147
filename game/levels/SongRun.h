/// The run: from the choice of a song to the next one, and out again. It lives through all scenes.
#pragma once

#include "engine/object/Component.h"
#include "game/chart/Song.h"
#include "game/data/GameMode.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class SongRun : public engine::Component {
public:
    using View = std::string_view;

    void Describe(engine::Describer&);
    void OnCreated() override { ins = this; }

    static inline engine::Ref<SongRun> ins;

    void StartGame(GameMode mode, std::string songId, bool isTry);
    void ContinueGame(GameMode mode, std::string songId, bool isTry); ///< keeps the scores of the run
    bool CanPracticeSong() const;                                     ///< when it was lost
    void StartPractice();                 ///< of the current song. The play that was lost waits for the player's return
    std::string GetSceneGameName() const; ///< the play scene for the mode and the song: PlayScenes.cpp
    std::string GetSceneGameChallengeName() const;
    std::string GetLastLevel(GameMode mode) const;
    void GoToLevel(int index); ///< from any screen, by the usual way into a play
    void GoToLevel(View songId);
    SongRef ReplaySong();
    SongRef NextSong() const; ///< none when the run is over. The run moves on when that song begins
    SongRef PreviousSong();
    int numRevival = 0; ///< of the present song

    // Weeks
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
    /// That with which its week was left half way, else as it was chosen for all songs.
    Difficulty DifficultyOf(const Song& next) const;
    void ChangeDifficultyOfRun(int week); ///< to the chosen one

    // These start the play anew with another song
    void NextLevel();
    void ChangeLevel(int index);
    void ChangeLevelId(View songId);
    void ChangeWeek(int week);

    void EnterEventMode();
    void QuitEventMode();

private:
    bool IsLastOfEventWeek() const; ///< the current song
    std::string WeekRunKey(View weekId) const;
    void TakeKeptScores();
    void EnterWeekOf(const SongRef& song); ///< of the story
    void ReloadPlay();

    bool isTryWeek = false; ///< one locked week on trial
};

} // namespace rvx
