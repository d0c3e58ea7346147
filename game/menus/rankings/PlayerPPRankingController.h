/// The ranking of all players by their points: the best three on a podium, the others in a list, behind them the
/// player's own place. What came last is there at once, and is asked for anew whenever the screen opens.
#pragma once

#include "game/menus/profile/PlayerNamePopup.h"
#include "game/menus/rankings/OwnRow.h"
#include "game/menus/rankings/PlayerPPRankingItemUI.h"
#include "game/menus/rankings/SongPPRankingController.h"
#include "game/menus/results/ResultPorts.h"

namespace rvx {

class PlayerPPRankingController : public engine::Component, public engine::ListSource, public IPointsRanking {
public:
    void Describe(engine::Describer&);

    engine::Ref<PlayerPPRankingItemUI> playerPPRankingItemTemplate;
    engine::Ref<PlayerPPRankingItemUI> playerPPRankingItemTop1, playerPPRankingItemTop2, playerPPRankingItemTop3;
    engine::Ref<PlayerPPRankingItemUI> myPlayerPPRankingItem; ///< stands in for the own row while that is out of sight
    engine::Ref<engine::List> scroller;
    engine::Ref<SongPPRankingController> songPPRankingController;
    engine::Ref<engine::Object> setNameBtn, helpBtn;
    engine::Ref<engine::Object> toMyPlayerBtn; ///< there while the own row is
    engine::Ref<PlayerNamePopup> playerNamePopup;
    OwnRow ownRow;

    void LoadPPRankingData();
    void OnScrollToMyPlayerIndex() { ownRow.JumpTo(*scroller, myPlayerPPRankingItem); }
    void OnClickHelp();

    int GetNumberOfCells(engine::List&) override { return int(cellPlayers.size()); }
    float GetCellViewSize(engine::List&, int) override { return 200; }
    engine::Ref<engine::CellView> GetCellView(engine::List& list, int dataIndex, int cellIndex) override;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void AskForRanking(std::function<bool()> isLatest);
    void LoadCachedPPRankingData();
    void OnPlayerNamePopupClosed();
    void ShowRanking(const GetTotalPPLeaderboardResponse& ranking);
    void ShowPodium(const std::vector<LeaderboardPlayerPP>& best);
    void ShowOwnRow(const std::vector<LeaderboardPlayerPP>& best);

    std::vector<LeaderboardPlayerPP> cellPlayers;
    int lastRequest = 0; ///< its number: failures of earlier ones are no news
};

} // namespace rvx
