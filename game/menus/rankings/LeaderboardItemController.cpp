/*
 * Fills a row of the board with one player's position, name, score and avatar, and marks the row
 * of the player of this device by its color.
 */
#include "game/menus/rankings/LeaderboardItemController.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/TextUtil.h"
#include "game/menus/profile/ShownName.h"

namespace rvx {

using namespace engine;

DESCRIBE(LeaderboardItemController)
{
    BASES(CellView)
    FIELDS(txtPlayerName, txtOrder, textPlayerScore, background, avatar)
}

void LeaderboardItemController::Show(const LeaderboardPlayer& player, int position)
{
    constexpr Color Own{0, 1, 0, 1}, Other{1, 1, 1, 1};
    txtOrder->SetText(std::to_string(position));
    txtPlayerName->SetText(ShownName(player.Name()));
    textPlayerScore->SetText(TextUtil::FormatScore(player.Score()));
    // Set for other players too, because a reused row may still have the Own color.
    background->color = player.IsMainPlayer() ? Own : Other;
    picture.Show(avatar, player.AvatarId());
}

} // namespace rvx
