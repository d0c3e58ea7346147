/// Checks the achievements after each play and after events that animations raise, shows those that were reached, and
/// gives their rewards a little later. Exists as long as the program, so that a play also counts if the player leaves
/// its result at once.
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
    void StoreUnpaidRewards(const AchievementCollection::Achievements& completed);
    void BringRewards();
    static engine::Routine RewardsRoutine(engine::AssetRef<AchievementCollection> collection);
    static void GrantRewards(const AchievementCollection& collection);
};

} // namespace rvx
