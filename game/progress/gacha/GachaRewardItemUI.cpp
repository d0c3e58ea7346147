/*
 * Fills one field with a prize and remembers its id, which the popup compares to find where the
 * light may stop.
 */
#include "game/progress/gacha/GachaRewardItemUI.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(GachaRewardItemUI)
{
    FIELDS(icon, numText, selected, backgroundImg)
    RUNTIME(rewardId)
}

void GachaRewardItemUI::SetInfo(std::string id, engine::SpriteRef picture, int num)
{
    rewardId = std::move(id);
    icon->sprite = std::move(picture);
    // Prizes without a countable amount show no number.
    numText->SetText(num < 1 ? "" : "x" + std::to_string(num));
}

void GachaRewardItemUI::SetBackground(engine::SpriteRef picture, engine::Color color)
{
    if (picture)
        backgroundImg->sprite = std::move(picture);
    backgroundImg->color = color;
}

} // namespace rvx
