/// A player's row in the ranking by points. A click opens the songs that the points come from.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/List.h"
#include "game/menus/rankings/AvatarPicture.h"
#include "game/online/records/BoardPlayers.h"

namespace rvx {

class PlayerPPRankingController;

class PlayerPPRankingItemUI : public engine::CellView {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> containerImg, avatarImg;
    engine::Ref<engine::Label> rankingIndexTxt, playerNameTxt, ppTxt;
    engine::Ref<engine::Object> highlightObj;

    void SetInfo(const LeaderboardPlayerPP& player, int rank, engine::Ref<PlayerPPRankingController> controller);
    void OnClick();

private:
    AvatarPicture picture;
    engine::Ref<PlayerPPRankingController> playerPPRankingController;
    std::string playerId, playerName;
};

} // namespace rvx
