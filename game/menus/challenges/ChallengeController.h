/// The map of challenges, called the road. Passing one task of a challenge unlocks the challenges that follow it.
#pragma once

#include "engine/ui/ScrollView.h"
#include "game/levels/SceneController.h"
#include "game/menus/challenges/ChallengeAchievementDetail.h"
#include "game/menus/challenges/ChallengeItemController.h"

namespace rvx {

class ChallengeController : public SceneController {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using Challenges = std::vector<ChallengeRef>;

    void Describe(engine::Describer&);

    engine::AssetRef<ChallengeRoadMap> challengeRoadMap;
    ObjectRef rootContainer;
    engine::Ref<ChallengeItemController> singleChallengePrefab;
    ObjectRef forkChallengePrefab; ///< holds the branches of a fork side by side
    ObjectRef branchPrefab;        ///< a column of challenges
    engine::Ref<ChallengeAchievementDetail> challengeAchievementDetail;
    engine::Ref<engine::ScrollView> scrollContainer;

    void Show();
    void Hide() { GetObject().SetActive(false); }
    void OnBack();

    void OnCreated() override {} ///< does nothing, because the surrounding screen has already updated the list of songs
    void OnStarted() override;

private:
    void BuildRoadMap();
    void BuildLevel(ObjectRef column, const Challenges& level);
    void CreateChallengeItem(ObjectRef column, ChallengeRef challenge, ChallengeItemController::ItemPosition position);
    void SaveScrollPosition() { BaseChallenge::VerticalMapScrollValue = scrollContainer->VerticalPosition(); }
    void RestoreScrollPosition();
};

} // namespace rvx
