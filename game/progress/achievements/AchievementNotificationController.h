/// Tells over any screen which achievements were reached just now. The rows go by themselves.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/progress/achievements/BaseAchievement.h"

namespace rvx {

class AchievementNotificationItemController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> txtTitle, txtContent;
    engine::Ref<engine::Image> icon, secondaryIcon;

    void Show(const BaseAchievement& achievement);
};

class AchievementNotificationController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> collectedAchievementContainer;
    engine::Ref<engine::Object> collectedAchievementPrefab;

    /// In place of those before. None at all changes nothing.
    void Show(const std::vector<AchievementRef>& achievements);
    void Hide() { GetObject().SetActive(false); }
};

/// The picture beside that of the achievement, when it has one.
void ShowSecondaryIcon(engine::Ref<engine::Image> image, const BaseAchievement& achievement);

} // namespace rvx
