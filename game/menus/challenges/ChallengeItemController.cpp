/*
 * Fills one challenge on the map and passes its clicks on. The challenge's Show stores the
 * challenge and the detail view, sets the lines and the lock, and creates one row for each task. A
 * click on a row comes back through the row's event to OnAchievementRowClicked, which reads what
 * Show stored, so Show has to run first.
 */
#include "game/menus/challenges/ChallengeItemController.h"

#include "engine/object/Describe.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/challenges/ChallengeAchievementDetail.h"

namespace rvx {

using namespace engine;

DESCRIBE(ChallengeAchievementItemController)
{
    FIELDS(icon, txtTitle, byPassIcon, collectedIcon)
    CALLABLE(OnClick)
}
DESCRIBE(ChallengeItemController)
{
    FIELDS(left, right, top, bottom, challengeAchievementContainer, challengeAchievementPrefab, lockObject)
    CALLABLE(OnChallengeItemClickedCallback)
}

void ChallengeAchievementItemController::Show(const ChallengeAchievement& achievement, const BaseChallenge& challenge)
{
    const SongRef song = SongCatalog::ins->GetSong(achievement.SongId());
    const bool isPassed = achievement.IsGotOver(challenge.id), isByAds = achievement.IsGotOverByAds(challenge.id);
    icon->sprite = song ? song->opCharacterIcon : nullptr;
    icon->color = {1, 1, 1, isPassed || !challenge.Locked() ? 1 : 0.3f}; // dimmed if it can't be played yet
    // At most one of the two marks is active, and neither is while the task isn't passed.
    collectedIcon->SetActive(isPassed && !isByAds);
    byPassIcon->SetActive(isPassed && isByAds);
    txtTitle->SetText(achievement.Title());
}

void ChallengeItemController::Show(ChallengeRef challenge, ItemPosition position,
                                   Ref<ChallengeAchievementDetail> detail)
{
    constexpr float Hidden = 0.0001f;
    boundChallenge = std::move(challenge);
    boundDetail = detail;
    left->color.a = position.hasLeft ? 1 : Hidden;
    right->color.a = position.hasRight ? 1 : Hidden;
    lockObject->SetActive(boundChallenge->Locked());
    bottom->SetActive(!boundChallenge->NextChallenges().empty());

    // Without this, a second Show would add its rows to those of the challenge shown before.
    CommonUtils::DestroyChildren<ChallengeAchievementItemController>(challengeAchievementContainer);
    for (const ChallengeAchievementRef& achievement : boundChallenge->Tasks()) {
        const Ref<ChallengeAchievementItemController> row =
            Instantiate(challengeAchievementPrefab, challengeAchievementContainer);
        row->Show(*achievement, *boundChallenge);
        // The lambda copies the reference to the task, because the loop variable is gone when the
        // click comes.
        row->OnPlayingChallengeEvent.Add(this, [this, achievement] { OnAchievementRowClicked(achievement); });
    }
}

void ChallengeItemController::OnAchievementRowClicked(ChallengeAchievementRef achievement)
{
    OnChallengeItemClickedEvent();
    // A locked challenge still raises the event above, but its detail stays closed.
    if (!boundChallenge->Locked())
        boundDetail->Show(boundChallenge, std::move(achievement));
}

} // namespace rvx
