/// A row of skills: to trigger in a play, to read about where singers are chosen.
#pragma once

#include "game/progress/skills/SkillItemController.h"

namespace rvx {

class SkillContainerController : public engine::Component {
public:
    using SkillList = std::vector<engine::AssetRef<BaseSkill>>;

    void Describe(engine::Describer&);

    engine::Ref<engine::Object> container;
    engine::Ref<SkillItemController> itemPrefab;
    std::function<bool()> isSongRunning; ///< for the items

    void Show(const SkillList& skills, bool canActivate, SkillItemController::Clicked onClickSkill = {});
    void Clear();
    void Hide() { GetObject().SetActive(false); }
};

} // namespace rvx
