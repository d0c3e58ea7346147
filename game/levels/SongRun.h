/// The run, which is the row of songs that the player plays one after another. Starts songs, finds the next one, and
/// handles the end of a week. It is kept when the scene changes.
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
    bool CanPracticeSong() const; ///< true if the current song can be practised after it was lost
    /// Practises the current song. The lost play is remembered, so that the player can return to it.
    void StartPractice();
    std::string GetSceneGameName() const; ///< the play scene for the mode and the song: PlayScenes.cpp
    std::string GetSceneGameChallengeName() const;
    std::string GetLastLevel(GameMode mode) const;
    void GoToLevel(int index); ///< starts the play of a song from any screen
    void GoToLevel(View songId);
    SongRef ReplaySong();
    /// Returns null if the run is over. Doesn't change the current song.
    SongRef NextSong() const;
    SongRef PreviousSong();
    int numRevival = 0; ///< revivals in the current song

    // Weeks
    bool IsTryWeek() const { return isTryWeek; }
    bool CanUnlockSong() const;
    bool IsClearWeek() const; ///< true if the current song is the last one of a story week
    /// Called after a won song. If it ended a week, stores the week as finished and opens the next ones, before any
    /// screen shows them.
    void FinishWeek();
    std::vector<int> weeksJustOpened; ///< by FinishWeek; kept until the player has seen them
    bool IsWeekJustOpened(int week) const;
    /// Stores where the current week of a story or an event continues if the player leaves it: at the song `next`, with
    /// the current points. If `next` belongs to another week or is null, the week starts from its beginning next time.
    void KeepRun(const SongRef& next);
    SongRef SongToStart(int week) const; ///< the song at which the week continues, or its first one
    /// Returns the difficulty for this song. If the song continues a week that was left half way, this is the
    /// difficulty of that run.
    Difficulty DifficultyOf(const Song& next) const;
    void ChangeDifficultyOfRun(int week); ///< stores the chosen difficulty for a week that was left half way

    // Restart the play with another song
    void NextLevel();
    void ChangeLevel(int index);
    void ChangeLevelId(View songId);
    void ChangeWeek(int week);

    void EnterEventMode();
    void QuitEventMode();

private:
    bool IsLastOfEventWeek() const;
    std::string WeekRunKey(View weekId) const;
    void TakeKeptScores();
    void EnterWeekOf(const SongRef& song); ///< makes its week the current one of the story
    void ReloadPlay();

    bool isTryWeek = false; ///< a week is played on trial, although it is locked
};

} // namespace rvx
