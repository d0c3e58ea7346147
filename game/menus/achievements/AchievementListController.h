/// The list of achievements, a panel of the mode selection. A tap on an achievement opens the screen where it can be
/// reached.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/progress/achievements/AchievementCollection.h"

namespace rvx {

class AchievementItemController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> txtTitle, txtContent, txtProgressDetail, txtReward;
    engine::Ref<engine::Image> icon, secondaryIcon;
    engine::Ref<engine::Object> locked, blur; ///< shown until the achievement is collected
    engine::Ref<engine::Object> progressContainer;
    engine::Ref<engine::Image> progress;

    void Show(AchievementRef achievement);
    void OnClick();

private:
    AchievementRef boundAchievement;
};

class AchievementListController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<AchievementItemController> achievementItemPrefab;
    engine::Ref<engine::Object> achievementContainer;
    std::string collectionResourcePath;

    /// Shows the collected achievements first.
    void Show();

private:
    std::vector<engine::Ref<AchievementItemController>> rows;
};

class AchievementCenterController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<AchievementListController> achievementListController;

    void ShowAchievementList();
};

} // namespace rvx
