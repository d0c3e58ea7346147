#include "game/progress/achievements/AchievementNotificationController.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(AchievementNotificationItemController) { FIELDS(txtTitle, txtContent, icon, secondaryIcon) }
DESCRIBE(AchievementNotificationController)
{
    FIELDS(collectedAchievementContainer, collectedAchievementPrefab)
    CALLABLE(Hide)
}

void ShowSecondaryIcon(Ref<Image> image, const BaseAchievement& achievement)
{
    image->sprite = achievement.UseAvatarAchievementFilter() ? achievement.SecondaryIcon() : nullptr;
    image->GetObject().SetActive(image->sprite != nullptr);
}

void AchievementNotificationItemController::Show(const BaseAchievement& achievement)
{
    constexpr float Stays = 6, Leaves = 0.5f; // seconds
    txtTitle->SetText(achievement.Title());
    txtContent->SetText(achievement.Content());
    icon->sprite = achievement.icon;
    ShowSecondaryIcon(secondaryIcon, achievement);
    Scale(this, 0, Leaves).Delay(Stays);
}

void AchievementNotificationController::Show(const std::vector<AchievementRef>& achievements)
{
    if (achievements.empty())
        return;
    CommonUtils::DestroyChildren<AchievementNotificationItemController>(collectedAchievementContainer);
    for (const AchievementRef& achievement : achievements) {
        const Ref<Object> row = Instantiate(collectedAchievementPrefab, collectedAchievementContainer);
        row->Get<AchievementNotificationItemController>()->Show(*achievement);
    }
    GetObject().SetActive(true);
}

} // namespace rvx
