/// A row of skills. Players trigger them in a play, and read about them where they choose singers.
#pragma once

#include "game/progress/skills/SkillItemController.h"

namespace rvx {

class SkillContainerController : public engine::Component {
public:
    using SkillList = std::vector<engine::AssetRef<BaseSkill>>;

    void Describe(engine::Describer&);

    engine::Ref<engine::Object> container;
    engine::Ref<SkillItemController> itemPrefab;
    std::function<bool()> isSongRunning; ///< passed on to the items

    void Show(const SkillList& skills, bool canActivate, SkillItemController::Clicked onClickSkill = {});
    void Clear();
    void Hide() { GetObject().SetActive(false); }
};

} // namespace rvx
