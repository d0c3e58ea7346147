/*
 * Fills one entry of the points ranking and opens that player's song ranking on a click. SetInfo
 * serves list rows, podium places and the copy of the player's own row alike. It keeps the id, the
 * name and the controller because OnClick needs them later.
 */
#include "game/menus/rankings/PlayerPPRankingItemUI.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/menus/profile/ShownName.h"
#include "game/menus/rankings/PlayerPPRankingController.h"

namespace rvx {

using namespace engine;

DESCRIBE(PlayerPPRankingItemUI)
{
    BASES(CellView)
    FIELDS(containerImg, avatarImg, rankingIndexTxt, playerNameTxt, ppTxt, highlightObj)
    CALLABLE(OnClick)
}

void PlayerPPRankingItemUI::SetInfo(const LeaderboardPlayerPP& player, int rank,
                                    Ref<PlayerPPRankingController> controller)
{
    constexpr Color Own{1, 227 / 255.0f, 0, 1}, Other{1, 1, 1, 1};
    playerId = player.PlayerId();
    // Kept as stored; only the label gets the translated form from ShownName.
    playerName = player.Name();
    playerPPRankingController = controller;
    // This label, containerImg and highlightObj may be null; the other fields must be set.
    if (rankingIndexTxt)
        rankingIndexTxt->SetText(std::to_string(rank));
    playerNameTxt->SetText(ShownName(playerName));
    ppTxt->SetText(Text(player.Score()));
    picture.Show(avatarImg, player.AvatarId());
    const bool isOwn = player.IsMainPlayer();
    if (containerImg)
        containerImg->color = isOwn ? Own : Other;
    if (highlightObj)
        highlightObj->SetActive(isOwn);
}

void PlayerPPRankingItemUI::OnClick()
{
    // Passes on the picture shown at this moment, which is still the default one if the player's
    // own hasn't arrived.
    if (!playerId.empty())
        playerPPRankingController->songPPRankingController->Open(playerId, playerName, avatarImg->sprite);
}

} // namespace rvx
