#include "game/menus/challenges/ChallengeGameResult.h"

#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/ads/AdsManager.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/DelayedAction.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/levels/DataTransaction.h"
#include "game/ui/dialogs/ToastManager.h"

#include <fmt/core.h>

namespace rvx {

using namespace engine;

DESCRIBE(ChallengeGameResult)
{
    BASES(RVXGameResult)
    FIELDS(txtGameResult, challengeController, won, lost)
}
DESCRIBE(ChallengeBrokenGameResult)
{
    FIELDS(txtGameResult, txtContent, btnUnlockWithAds, challengeController)
    CALLABLE(OnClickBtnReplay, OnUnlockByAdsButtonClicked)
}
DESCRIBE(ChallengeGameResultController)
{
    BASES(GameResultSceneController)
    FIELDS(challengeBrokenGameResult, challengeGameResult)
}

/// Only shows the result. The play has already reported it to achievements and stored it.
void ChallengeGameResultController::PresentResult()
{
    const DataTransaction& play = DataTransaction::Instance();
    const ChallengeRef& challenge = BaseChallenge::PlayingChallenge;
    const ChallengeAchievementRef& achievement = BaseChallenge::PlayingChallengeAchievement;
    if (!challenge || !achievement)
        OnBtnHomeClick(); // a drive script may start a play without a task
    else if (play.gameResult == PlayResult::CHALLENGE_BROKEN && play.onBrokeChallengeContext)
        challengeBrokenGameResult->Show(challenge, achievement, *play.onBrokeChallengeContext);
    else if (play.onFinishedSongActivity)
        challengeGameResult->Show(challenge, achievement, *play.onFinishedSongActivity);
    else
        OnBtnHomeClick(); // no play has ended yet
}

// Panels

static std::string Verdict(bool isPassed)
{
    return fmt::format("<color={}>{}</color>", isPassed ? "#FBEF73" : "#FF1300",
                       Translated(isPassed ? "VICTORY" : "LOSE"));
}

void ChallengeGameResult::Show(ChallengeRef challenge, ChallengeAchievementRef achievement,
                               const FinishedSongActivity& activity)
{
    choices.Take(challenge, achievement);
    DataTransaction& play = DataTransaction::Instance();
    const bool isPassed = play.IsWin() && achievement->Check(activity);
    play.gameResult = isPassed ? rvx::PlayResult::WIN : rvx::PlayResult::LOSE;

    txtGameResult->SetText(Verdict(isPassed));
    const std::string lines = achievement->GetInputResultLine(FinishedGameFilterInput(activity.record));
    // Some conditions have no numbers to show. Their description is shown instead, because players would otherwise
    // wonder what they missed in a perfect play.
    txtResult->SetText(lines.empty() ? Marked(isPassed, achievement->Description()) : lines);
    won->SetActive(isPassed);
    lost->SetActive(!isPassed);
    btnHome->SetActive(true);
    btnNext->SetActive(isPassed);
    btnReplay->SetActive(!isPassed);
    btnUnlockAndNext->SetActive(challenge->CanBePassedByAds());
    ShowCoins();
    GetObject().SetActive(true); // last: the coins fly when their panel appears
}

void ChallengeBrokenGameResult::Show(ChallengeRef challenge, ChallengeAchievementRef achievement,
                                     const FinishedGameContextFilterInput& context)
{
    choices.Take(challenge, achievement);
    constexpr int Close = 75; // percent of the song
    const bool wasClose = DataTransaction::Instance().reachedPercent >= Close;
    txtGameResult->SetText(wasClose ? Translated("So close!") : Verdict(false));
    txtContent->SetText(achievement->GetResultLine(*context.record));
    btnUnlockWithAds->GetObject().SetActive(challenge->CanBePassedByAds());
    GetObject().SetActive(true);
}

// Choices of both panels

void ChallengeChoices::Take(ChallengeRef challenge, ChallengeAchievementRef achievement)
{
    shownChallenge = std::move(challenge);
    shownAchievement = std::move(achievement);
}

void ChallengeChoices::Replay(Ref<Component> panel)
{
    const Ref<GameResultSceneController> scene = GameResultSceneController::ins;
    if (!scene->BeginLeaving())
        return;
    scene->StartLoadNextLevel();
    Start(panel, DelayedAction::Run(GameConfig::ANIM_TIME, [scene] { scene->ReplayLevel(); }));
}

void ChallengeChoices::UnlockByAds(Ref<ChallengeController> road)
{
    // The watched advertisement counts even if this screen has been closed in the meantime.
    auto succeed = [challenge = shownChallenge, achievement = shownAchievement, road] {
        achievement->MarkGotOverByAds(challenge->id);
        StoredSettings().Save();
        AnalyticsHub::Instance().ChallengeEvents->OnWatchAdsToGetOver(challenge->id, achievement->id);
        if (road)
            road->Show();
    };
    if (AdsManager::ins)
        AdsManager::ins->ShowRewardedAd({AdsManager::ins, succeed}, TellNoAds, {}, true);
    else
        TellNoAds();
}

} // namespace rvx
