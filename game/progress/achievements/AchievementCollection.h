/// All achievements of the game, in the order in which they are shown.
#pragma once

#include "game/progress/achievements/BaseAchievement.h"

namespace rvx {

class AchievementCollection : public engine::Asset {
public:
    using Achievements = std::vector<AchievementRef>;

    void Describe(engine::Describer&);
    Achievements allAchievements; ///< as written in the content

    /// Returns all achievements, including those for unlocked modes. Leaves out those that can't be earned because no
    /// song list contains their songs.
    Achievements AllAchievements() const;
    Achievements UncollectedAchievements() const;
    /// Checks all achievements that aren't collected yet. Returns those that this activity has completed.
    Achievements Check(const IGameActivity& activity) const;
};

} // namespace rvx
