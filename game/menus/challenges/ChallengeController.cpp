#include "game/menus/challenges/ChallengeController.h"

#include "engine/motion/TweenTemplates.h"
#include "engine/object/Describe.h"
#include "game/levels/SubScreens.h"
#include "game/ui/loading/ScreenReady.h"

namespace rvx {

using namespace engine;

DESCRIBE(ChallengeController)
{
    BASES(SceneController)
    FIELDS(challengeRoadMap, rootContainer, singleChallengePrefab, forkChallengePrefab, branchPrefab)
    FIELDS(challengeAchievementDetail, scrollContainer)
    CALLABLE(Show, Hide, OnBack)
}

void ChallengeController::OnStarted()
{
    BuildRoadMap();
    RestoreScrollPosition();
    ScreenReady();
}

void ChallengeController::Show()
{
    const bool hasStarted = rootContainer->ChildCount() > 0; // otherwise OnStarted builds the map
    GetObject().SetActive(true);
    if (hasStarted)
        BuildRoadMap();
}

/// Forgets the remembered panel, so that the mode selection opens with the buttons of all modes.
void ChallengeController::OnBack()
{
    RememberSubScreen(SCENE_MODE_SELECT(), "");
    LoadScene(SCENE_MODE_SELECT());
}

void ChallengeController::BuildRoadMap()
{
    CommonUtils::DestroyChildren(rootContainer);
    const Challenges first = BaseChallenge::Present({challengeRoadMap->start});
    for (const ChallengeRef& challenge : first)
        challenge->CanPlay = true;
    BuildLevel(rootContainer, first);
    if (const Ref<ChallengeItemController> step = rootContainer->GetInChildren<ChallengeItemController>())
        step->top->SetActive(false); // no line leads to the first challenge
}

/// Adds these challenges and, below them, the ones that follow. A single challenge continues the column. Several are
/// placed side by side, each at the top of a new column.
void ChallengeController::BuildLevel(ObjectRef column, const Challenges& level)
{
    for (const ChallengeRef& challenge : level)
        for (const ChallengeRef& next : challenge->NextChallenges())
            next->CanPlay = challenge->IsGotOver();
    const ObjectRef row = level.size() > 1 ? Instantiate(forkChallengePrefab, column) : ObjectRef();
    for (size_t i = 0; i < level.size(); ++i) {
        const ObjectRef branch = row ? Instantiate(branchPrefab, row) : column;
        CreateChallengeItem(branch, level[i], {i > 0, i + 1 < level.size()});
        BuildLevel(branch, level[i]->NextChallenges());
    }
}

void ChallengeController::CreateChallengeItem(ObjectRef column, ChallengeRef challenge,
                                              ChallengeItemController::ItemPosition position)
{
    const Ref<ChallengeItemController> item = Instantiate(singleChallengePrefab, column);
    item->OnChallengeItemClickedEvent.Add(this, [this] { SaveScrollPosition(); });
    item->Show(std::move(challenge), position, challengeAchievementDetail);
}

/// After a challenge was played, scrolls smoothly to the place where the player chose it.
void ChallengeController::RestoreScrollPosition()
{
    if (!BaseChallenge::PlayingChallenge)
        return;
    const float from = scrollContainer->VerticalPosition(), to = BaseChallenge::VerticalMapScrollValue;
    Change(scrollContainer, from, to, 1, [view = scrollContainer](float at) { view->SetVerticalPosition(at); });
}

} // namespace rvx
