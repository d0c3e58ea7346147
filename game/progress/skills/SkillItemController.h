/// Shows one skill. In a play, a tap or the space bar triggers it. If several skills are ready, the space bar triggers
/// the first one. The item then counts down the time of the effect and the time to recharge, both only while the song
/// runs.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/content/characters/ISkill.h"

#include <functional>

namespace rvx {

class SkillItemController : public engine::Component {
public:
    using Clicked = std::function<void(const BaseSkill&)>;

    void Describe(engine::Describer&);

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Image> imgRefill; ///< covers the part that isn't recharged yet
    engine::Ref<engine::Label> countDown, extraInfo;
    engine::Ref<engine::Object> keyName; ///< names the key while it works
    /// Returns false before the music starts and while the song is paused. Then the times of the skill stop, and the
    /// space bar doesn't trigger it. If empty, the song counts as running.
    std::function<bool()> isSongRunning;

    void Show(engine::AssetRef<BaseSkill> skill, bool canActivate, Clicked onClickSkill);
    void OnClick();

    void OnStarted() override;
    void OnFrame() override;

private:
    void TakeKey();

    engine::AssetRef<BaseSkill> skill;
    std::shared_ptr<ISkill> active; ///< the same skill if the player can trigger it, else null
    Clicked onClickSkill;
    float elapsedTime = 0;
    bool isInUse = false;
};

} // namespace rvx
