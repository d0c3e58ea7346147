/// The ranking of players by performance points. Shows the best three on a podium and the others in a list, then the
/// player's own place if it isn't among them. Shows the stored ranking at first, and requests the current one whenever
/// the screen opens.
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
    engine::Ref<PlayerPPRankingItemUI> myPlayerPPRankingItem; ///< shown while the player's own row isn't visible
    engine::Ref<engine::List> scroller;
    engine::Ref<SongPPRankingController> songPPRankingController;
    engine::Ref<engine::Object> setNameBtn, helpBtn;
    engine::Ref<engine::Object> toMyPlayerBtn; ///< shown if the list has a row of the player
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
    int lastRequest = 0; ///< the number of the last request; answers to earlier ones aren't shown
};

} // namespace rvx
