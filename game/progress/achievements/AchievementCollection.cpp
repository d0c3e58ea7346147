/*
 * Narrows one list in steps: the achievements for modes and those of the content, then those
 * within reach, then those not collected yet, which a check runs against an activity. It keeps no
 * progress itself, so each call asks again what is collected.
 */
#include "game/progress/achievements/AchievementCollection.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"

#include <exception>

namespace rvx {

using namespace engine;
using Achievements = AchievementCollection::Achievements;

DESCRIBE(AchievementCollection) { FIELDS(allAchievements) }

/// Returns false if the songs of the achievement are missing. Achievements that were earned before stay.
static bool IsInReach(const BaseAchievement& achievement)
{
    return achievement.Collected() || HaveSongs(achievement.filters);
}

Achievements AchievementCollection::AllAchievements() const
{
    // These are new objects on each call, so achievements must be compared by id, not by pointer.
    Achievements achievements = GeneralAchievement::ModeUnlocks();
    achievements.insert(achievements.end(), allAchievements.begin(), allAchievements.end());
    std::erase_if(achievements, [](const AchievementRef& achievement) { return !IsInReach(*achievement); });
    return achievements;
}

Achievements AchievementCollection::UncollectedAchievements() const
{
    Achievements achievements = AllAchievements();
    std::erase_if(achievements, [](const AchievementRef& achievement) { return achievement->Collected(); });
    return achievements;
}

Achievements AchievementCollection::Check(const IGameActivity& activity) const
{
    Achievements completed;
    for (const AchievementRef& achievement : UncollectedAchievements())
        try {
            // A completed achievement is marked as collected in this call, so a later check leaves
            // it out and its notice comes once.
            if (achievement->Check(activity))
                completed.push_back(achievement);
        } catch (const std::exception& error) { // a broken achievement must not stop the others
            LogError("Achievement {}: {}", achievement->id, error.what());
        }
    return completed;
}

} // namespace rvx
