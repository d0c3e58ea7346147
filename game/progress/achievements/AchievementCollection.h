/// All achievements of the game, in the order in which they are shown.
#pragma once

#include "game/progress/achievements/BaseAchievement.h"

namespace rvx {

class AchievementCollection : public engine::Asset {
public:
    using Achievements = std::vector<AchievementRef>;

    void Describe(engine::Describer&);
    Achievements allAchievements; ///< as written

    /// With those that open modes, and without those that nobody can earn: a server's list has dropped their songs.
    Achievements AllAchievements() const;
    Achievements UncollectedAchievements() const;
    /// Tells all that are not collected what has happened, and returns those that it has completed.
    Achievements Check(const IGameActivity& activity) const;
};

} // namespace rvx
