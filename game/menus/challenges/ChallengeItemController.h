/// A challenge on the map, with its tasks and the lines to its neighbours.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/progress/challenges/BaseChallenge.h"

namespace rvx {

class ChallengeAchievementDetail;

class ChallengeAchievementItemController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Label> txtTitle;
    /// Shown if the task was passed by an advertisement, or by playing.
    engine::Ref<engine::Object> byPassIcon, collectedIcon;
    engine::Event<> OnPlayingChallengeEvent;

    void Show(const ChallengeAchievement& achievement, const BaseChallenge& challenge);
    void OnClick() { OnPlayingChallengeEvent(); }
};

class ChallengeItemController : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// Whether other challenges stand to the left and right.
    struct ItemPosition {
        bool hasLeft = false, hasRight = false;
    };

    engine::Ref<engine::Image> left, right;
    engine::Ref<engine::Object> top, bottom;
    engine::Ref<engine::Object> challengeAchievementContainer; ///< only its task rows are replaced by Show
    engine::Ref<ChallengeAchievementItemController> challengeAchievementPrefab;
    engine::Ref<engine::Object> lockObject;
    engine::Event<> OnChallengeItemClickedEvent;

    void Show(ChallengeRef challenge, ItemPosition position, engine::Ref<ChallengeAchievementDetail> detail);
    void OnChallengeItemClickedCallback() { OnChallengeItemClickedEvent(); }

private:
    void OnAchievementRowClicked(ChallengeAchievementRef achievement);

    ChallengeRef boundChallenge;
    engine::Ref<ChallengeAchievementDetail> boundDetail;
};

} // namespace rvx
