#include "game/progress/achievements/AchievementNotificationController.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/StepBack.h"
#include "game/progress/FreeForQuestion.h"
#include "game/progress/gacha/GachaPopup.h"
#include "game/stage/PlayUnderWay.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(AchievementNotificationItemController) { FIELDS(txtTitle, txtContent, icon, secondaryIcon) }
DESCRIBE(AchievementNotificationController)
{
    FIELDS(resultContainer, collectedAchievementContainer, collectedAchievementPrefab)
    CALLABLE(Hide)
}

void ShowSecondaryIcon(Ref<Image> image, const BaseAchievement& achievement)
{
    image->sprite = achievement.UseAvatarAchievementFilter() ? achievement.SecondaryIcon() : nullptr;
    image->GetObject().SetActive(image->sprite != nullptr);
}

void AchievementNotificationItemController::Show(const BaseAchievement& achievement)
{
    txtTitle->SetText(achievement.Title());
    txtContent->SetText(achievement.Content());
    icon->sprite = achievement.icon;
    ShowSecondaryIcon(secondaryIcon, achievement);
    KillTweens(&GetObject());
    GetObject().SetActive(false);
    GetTransform().SetLocalScale({1, 1, 1});
    GetObject().SetActive(true);
}

void AchievementNotificationItemController::Leave() { Scale(this, 0, 0.5f); }

void AchievementNotificationController::Show(const std::vector<AchievementRef>& achievements)
{
    if (achievements.empty())
        return;
    PutOffEarlier();
    waiting.insert(waiting.end(), achievements.begin(), achievements.end());
    GetObject().SetActive(true);
}

/// Returns whether a notice would cover the notes of a play or the prizes of the lanterns.
static bool Disturbs() { return IsPlayUnderWay() || FindFirst<GachaPopup>(); }

static bool IsResult()
{
    const std::string& scene = World::Get().ActiveScene();
    return scene.find("GameResult") != std::string::npos || scene.starts_with("End-"); // of the story
}

void AchievementNotificationController::OnFrame()
{
    constexpr float Stays = 6, StaysWhileOthersWait = 2; // seconds
    if (!shown && waiting.empty() && ofEarlierSongs.empty())
        return;
    if (Disturbs()) {
        Interrupt();
        return PutOffEarlier();
    }
    if (!IsFreeForQuestion())
        return; // the notice would be hidden, or lie behind a question
    if (!IsResult()) {
        waiting.insert(waiting.begin(), ofEarlierSongs.begin(), ofEarlierSongs.end());
        ofEarlierSongs.clear();
    }
    // The progress may have been deleted or replaced from a backup since.
    std::erase_if(waiting, [](const AchievementRef& achievement) { return !achievement->Collected(); });
    shownFor += Time::Delta();
    if (shown && shownFor < (waiting.empty() ? Stays : StaysWhileOthersWait))
        row->GetObject().SetParent(Place(), false);
    else if (!waiting.empty())
        ShowNext();
    else if (std::exchange(shown, nullptr))
        row->Leave();
}

Ref<Object> AchievementNotificationController::Place() const
{
    const bool isAbove = IsResult() || Interface::Get().HasCover(); // an open dialog needs the middle of the screen
    return isAbove && resultContainer && !CoversWayBack(*resultContainer) ? resultContainer
                                                                          : collectedAchievementContainer;
}

static Rect OnScreen(const Object& element, const Rect& local)
{
    const Vec2 low = Canvas::ScreenPoint(element, {local.x, local.y});
    const Vec2 high = Canvas::ScreenPoint(element, {local.Right(), local.Top()});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

/// Returns whether the notice would cover a button that leads back. Dialogs over a result may have theirs at the place
/// that results leave free for notices.
bool AchievementNotificationController::CoversWayBack(const Object& place) const
{
    const Rect strip = OnScreen(place, place.transform.LocalRect());
    return std::ranges::any_of(FindAll<StepBack>(), [&](const Ref<StepBack>& way) {
        const Rect area = OnScreen(way->GetObject(), way->GetTransform().LocalRect());
        const Rect common = Intersection(strip, area);
        // The dimmed area around a dialog may be such a button too. It is so large that the notice can lie on it.
        const bool isInside = area.Contains({strip.x, strip.y}) && area.Contains({strip.Right(), strip.Top()});
        return common.width > 0 && common.height > 0 && !isInside && !Interface::Get().IsCovered(*way);
    });
}

void AchievementNotificationController::ShowNext()
{
    if (!row)
        row = Instantiate(collectedAchievementPrefab, collectedAchievementContainer)
                  ->Get<AchievementNotificationItemController>();
    row->GetObject().SetParent(Place(), false);
    shown = std::move(waiting.front());
    waiting.pop_front();
    shownFor = 0;
    row->Show(*shown);
}

/// Hides the notice at once. If it was shown for less than a second, shows it again later.
void AchievementNotificationController::Interrupt()
{
    if (!shown)
        return;
    if (shownFor < 1)
        waiting.push_front(shown);
    shown = nullptr;
    row->GetObject().SetActive(false);
}

/// When a new play has begun, keeps the achievements of earlier songs for the next menu. On the result of the new play
/// they would seem to belong to it.
void AchievementNotificationController::PutOffEarlier()
{
    if (!IRunningPlay::current || play == IRunningPlay::current)
        return;
    play = IRunningPlay::current;
    ofEarlierSongs.insert(ofEarlierSongs.end(), waiting.begin(), waiting.end());
    waiting.clear();
}

} // namespace rvx
