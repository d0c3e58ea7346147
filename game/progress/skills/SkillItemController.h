/// One skill. In a play a tap triggers it; then it counts its effect down and recharges, in the time of the song.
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
    engine::Ref<engine::Image> imgRefill; ///< covers what has yet to recharge
    engine::Ref<engine::Label> countDown, extraInfo;
    std::function<bool()> isSongRunning; ///< none: always. What holds the song takes nothing from a skill

    void Show(engine::AssetRef<BaseSkill> skill, bool canActivate, Clicked onClickSkill);
    void OnClick();

    void OnStarted() override;
    void OnFrame() override;

private:
    engine::AssetRef<BaseSkill> skill;
    std::shared_ptr<ISkill> active; ///< the same, if it can be triggered
    Clicked onClickSkill;
    float elapsedTime = 0;
    bool isInUse = false;
};

} // namespace rvx
