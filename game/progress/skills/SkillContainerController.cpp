/*
 * Fills a row with one item per skill. Show removes the old items first, so it can be called again
 * with another list.
 */
#include "game/progress/skills/SkillContainerController.h"

#include "engine/object/Describe.h"
#include "game/core/CommonUtils.h"

namespace rvx {

DESCRIBE(SkillContainerController)
{
    FIELDS(container, itemPrefab)
    CALLABLE(Hide)
}

void SkillContainerController::Clear() { CommonUtils::DestroyChildren<SkillItemController>(container); }

void SkillContainerController::Show(const SkillList& skills, bool canActivate,
                                    SkillItemController::Clicked onClickSkill)
{
    Clear();
    for (const engine::AssetRef<BaseSkill>& skill : skills) {
        const engine::Ref<SkillItemController> item = engine::Instantiate(itemPrefab, container);
        // Each item gets a copy, so set isSongRunning before Show. A later change doesn't reach
        // existing items.
        item->isSongRunning = isSongRunning;
        item->Show(skill, canActivate, onClickSkill);
    }
}

} // namespace rvx
