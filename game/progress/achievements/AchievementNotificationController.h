/// Tells which achievements were reached just now: one after the other, in a small strip that goes by itself. None is
/// lost: what comes in a song, at the lanterns, or below the window of a reward, waits for its end. A result tells only
/// what its own song has reached.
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

    void Show(const BaseAchievement& achievement); ///< arrives anew
    void Leave();
};

class AchievementNotificationController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> resultContainer;               ///< where results and open windows have room
    engine::Ref<engine::Object> collectedAchievementContainer; ///< the same for all others
    engine::Ref<engine::Object> collectedAchievementPrefab;

    /// Behind those that wait. None at all changes nothing.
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
    AchievementRef shown; ///< none while nothing is told
    float shownFor = 0;   ///< seconds
    std::deque<AchievementRef> waiting;
    std::deque<AchievementRef> ofEarlierSongs; ///< for the next menu
    engine::Ref<IRunningPlay> play;            ///< whose achievements wait
};

/// The picture beside that of the achievement, when it has one.
void ShowSecondaryIcon(engine::Ref<engine::Image> image, const BaseAchievement& achievement);

} // namespace rvx
