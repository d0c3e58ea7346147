/*
 * Implements the parts of a play's record that need more than its plain fields: the pressed lanes,
 * the test for skill and the log text.
 */
#include "game/levels/FinishedGameActivity.h"

#include "engine/base/Numbers.h"
#include "game/levels/GameModes.h"

#include <algorithm>

namespace rvx {

void FinishedGameActivity::AddPressedLane(int lane)
{
    // Presses of lanes 2, 0, 2 leave {2, 0}.
    if (std::find(PressedLanes.begin(), PressedLanes.end(), lane) == PressedLanes.end())
        PressedLanes.push_back(lane);
}

// Asks the virtual GetGameMode, so a TwoPlayerGameActivity is judged as TwoJivler whatever mode
// was set.
bool FinishedGameActivity::TakesSkill() const { return !RulesOf(GetGameMode()).Has(GameModeRules::NotesWait); }

std::string FinishedGameActivity::Text() const
{
    // "rating" shows TopPercent, the estimated rank.
    return engine::Format("accuracy: {0}, miss {1}, rating {2}, date {3}, difficulty {4}, week {5}, game mode {6}, "
                          "clear week {7}, song id {8}, pressed lane {9}, try week {10}",
                          Accuracy, MissCount, TopPercent, Date.Write(engine::DateForm::General), NameOf(Difficulty),
                          Week, NameOf(GetGameMode()), ClearWeek, SongId, PressedLaneCount(), TryWeek);
}

} // namespace rvx
