/// Shows the achievements that were just reached, one after the other, in a small strip that disappears by itself.
/// During a song, at the lanterns and while a reward is shown, they wait. Results only show achievements of their own
/// song.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/progress/achievements/BaseAchievement.h"
#include "game/stage/IRunningPlay.h"

#include <deque>

namespace rvx {

class AchievementNotificationItemController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> txtTitle, txtContent;
    engine::Ref<engine::Image> icon, secondaryIcon;

    void Show(const BaseAchievement& achievement); ///< restarts its opening animation
    void Leave();
};

class AchievementNotificationController : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// The place of the notice on results and while a dialog is open.
    engine::Ref<engine::Object> resultContainer;
    engine::Ref<engine::Object> collectedAchievementContainer; ///< its place on other screens
    engine::Ref<engine::Object> collectedAchievementPrefab;

    /// Shows the achievements after those that already wait. An empty list changes nothing.
    void Show(const std::vector<AchievementRef>& achievements);
    void Hide() { GetObject().SetActive(false); }

    void OnFrame() override;

private:
    engine::Ref<engine::Object> Place() const;
    bool CoversWayBack(const engine::Object& place) const;
    void ShowNext();
    void Interrupt();
    void PutOffEarlier();

    engine::Ref<AchievementNotificationItemController> row;
    AchievementRef shown; ///< null while nothing is shown
    float shownFor = 0;   ///< seconds
    std::deque<AchievementRef> waiting;
    std::deque<AchievementRef> ofEarlierSongs; ///< shown in the next menu
    engine::Ref<IRunningPlay> play;            ///< the play to which those in `waiting` belong
};

/// Shows the achievement's second picture, or hides the image if there is none.
void ShowSecondaryIcon(engine::Ref<engine::Image> image, const BaseAchievement& achievement);

} // namespace rvx
