/// The record of one play: made when it starts, filled anew whenever its results are needed, and shared by everybody
/// who asks what happened in it.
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
    engine::DateTime Date; ///< local, when it was last filled
    rvx::Difficulty Difficulty{};
    int Week = 0;
    std::string WeekId;
    bool ClearWeek = false; ///< the last song of a story week
    bool TryWeek = false;   ///< the week is still locked and played as a try
    std::string SongId;
    std::string NotesOf; ///< the song whose music and notes were played; empty: its own
    float Accuracy = 0;  ///< percent
    bool Passed = true;
    std::vector<int> PressedLanes; ///< each once, in the order of their first press

    virtual rvx::GameMode GetGameMode() const { return gameMode; }
    void SetGameMode(rvx::GameMode mode) { gameMode = mode; }
    int PressedLaneCount() const { return int(PressedLanes.size()); }
    void AddPressedLane(int lane);
    bool HasOwnNotes() const { return NotesOf.empty() || NotesOf == SongId; }
    /// Nobody can miss notes that wait.
    bool TakesSkill() const;

    /// For the log.
    std::string Text() const;

private:
    rvx::GameMode gameMode{};
};

class TwoPlayerGameActivity final : public FinishedGameActivity {
public:
    rvx::GameMode GetGameMode() const override { return GameMode::TwoJivler; }
};

} // namespace rvx
