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
    void OweRewards(const AchievementCollection::Achievements& completed);
    void BringRewards();
    static engine::Routine RewardsRoutine(engine::AssetRef<AchievementCollection> collection);
    static void GrantRewards(const AchievementCollection& collection);
};

} // namespace rvx
