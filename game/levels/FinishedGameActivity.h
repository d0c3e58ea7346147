/// The record of one play. It is created when the play starts, updated whenever its results are needed, and shared by
/// all classes that evaluate the play.
#pragma once

#include "engine/base/Dates.h"
#include "game/data/GameMode.h"

#include <string>
#include <vector>

namespace rvx {

class FinishedGameActivity {
public:
    virtual ~FinishedGameActivity() = default;

    int Score = 0;
    int PerfectCount = 0, GoodCount = 0, CoolCount = 0, MissCount = 0;
    int TopPercent = 0;    ///< the estimated rank among all players, 1 to 99: smaller is better
    engine::DateTime Date; ///< local time of the last update
    rvx::Difficulty Difficulty{};
    int Week = 0;
    std::string WeekId;
    bool ClearWeek = false; ///< the last song of a story week
    bool TryWeek = false;   ///< the week was locked and played on trial
    std::string SongId;
    std::string NotesOf; ///< id of the song whose music and notes were played; empty: the song's own
    float Accuracy = 0;  ///< percent
    bool Passed = true;
    std::vector<int> PressedLanes; ///< each once, in the order of their first press

    virtual rvx::GameMode GetGameMode() const { return gameMode; }
    void SetGameMode(rvx::GameMode mode) { gameMode = mode; }
    int PressedLaneCount() const { return int(PressedLanes.size()); }
    void AddPressedLane(int lane);
    bool HasOwnNotes() const { return NotesOf.empty() || NotesOf == SongId; }
    /// Returns false for modes in which the notes wait for the player, because no note can be missed there.
    bool TakesSkill() const;

    /// Returns the main values as text, for the log.
    std::string Text() const;

private:
    rvx::GameMode gameMode{};
};

class TwoPlayerGameActivity final : public FinishedGameActivity {
public:
    rvx::GameMode GetGameMode() const override { return GameMode::TwoJivler; }
};

} // namespace rvx
