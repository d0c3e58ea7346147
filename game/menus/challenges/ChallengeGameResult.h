/// The result scene of a challenge. It has one panel for songs that were played to the end or lost, and another one for
/// challenges that ended early because a condition was broken.
#pragma once

#include "game/menus/challenges/ChallengeController.h"
#include "game/menus/results/GameResultSceneController.h"
#include "game/menus/results/RVXGameResult.h"

namespace rvx {

/// The choices that both panels offer: replay the song, or unlock the next challenges by watching an advertisement.
class ChallengeChoices {
public:
    void Take(ChallengeRef challenge, ChallengeAchievementRef achievement);
    void Replay(engine::Ref<engine::Component> panel);
    void UnlockByAds(engine::Ref<ChallengeController> road);

private:
    ChallengeRef shownChallenge;
    ChallengeAchievementRef shownAchievement;
};

class ChallengeGameResult : public RVXGameResult {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> txtGameResult;
    engine::Ref<ChallengeController> challengeController;
    ObjectRef won, lost; ///< the pictures for victory and defeat

    void Show(ChallengeRef challenge, ChallengeAchievementRef achievement, const FinishedSongActivity& activity);

    void OnClickBtnReplay() override { choices.Replay(this); }
    void OnClickBtnUnlockAndNext() override { choices.UnlockByAds(challengeController); }
    void OnClickBtnNext() override {} ///< does nothing, because the button in the scene opens the map of challenges
    void OnStarted() override {}

private:
    engine::Routine PlayResult() override { co_return; }

    ChallengeChoices choices;
};

class ChallengeBrokenGameResult : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> txtGameResult, txtContent;
    engine::Ref<engine::Button> btnUnlockWithAds;
    engine::Ref<ChallengeController> challengeController;

    void Show(ChallengeRef challenge, ChallengeAchievementRef achievement,
              const FinishedGameContextFilterInput& context);

    void OnClickBtnReplay() { choices.Replay(this); }
    void OnUnlockByAdsButtonClicked() { choices.UnlockByAds(challengeController); }

private:
    ChallengeChoices choices;
};

class ChallengeGameResultController : public GameResultSceneController {
public:
    void Describe(engine::Describer&);

    engine::Ref<ChallengeBrokenGameResult> challengeBrokenGameResult;
    engine::Ref<ChallengeGameResult> challengeGameResult;

    void PresentResult() override;
};

} // namespace rvx
