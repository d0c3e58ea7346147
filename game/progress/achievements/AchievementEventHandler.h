/// Turns what happens in plays into achievements: shows what is reached, and brings the rewards a little later. It
/// lives as long as the program, so that a play also counts while its result is left.
#pragma once

#include "engine/object/Routine.h"
#include "game/progress/GameActivityCenter.h"
#include "game/progress/achievements/AchievementCollection.h"

namespace rvx {

class AchievementNotificationController;

class AchievementEventHandler : public engine::Component, public IGameActivityHandler {
public:
    void Describe(engine::Describer&);

    engine::Ref<AchievementNotificationController> achievementNotificationController;
    engine::AssetRef<AchievementCollection> achievementCollection;

    void Handle(IGameActivity& activity) override;
    void OnStarted() override;

private:
    using Ids = std::vector<std::string>;

    void OweRewards(const AchievementCollection::Achievements& completed);
    void BringRewards(Ids achievementIds);
    static engine::Routine RewardsRoutine(engine::AssetRef<AchievementCollection> collection, Ids achievementIds);
    static void GrantRewards(const AchievementCollection& collection, const Ids& achievementIds);
};

} // namespace rvx
