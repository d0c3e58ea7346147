/*
 * Splits one ranking answer into the podium, the list and the player's own row. OnCreated shows
 * the stored answer; OnEnabled sends unsent points and then asks for the current ranking, which
 * goes through the same ShowRanking. The counter lastRequest lets only the newest request change
 * the rows, while each successful answer is stored. The list leaves out the podium, so its row 0
 * is the fourth player of the board.
 */
#include "game/menus/rankings/PlayerPPRankingController.h"

#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/online/LeaderboardApiClient.h"
#include "game/online/PlayPoints.h"
#include "game/online/PlayerPPManager.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SmallLoadingUI.h"

namespace rvx {

using namespace engine;

DESCRIBE(PlayerPPRankingController)
{
    BASES(IPointsRanking)
    FIELDS(playerPPRankingItemTemplate, playerPPRankingItemTop1, playerPPRankingItemTop2, playerPPRankingItemTop3)
    FIELDS(myPlayerPPRankingItem, scroller, songPPRankingController, setNameBtn, helpBtn)
    FIELDS(toMyPlayerBtn, playerNamePopup)
    CALLABLE(LoadPPRankingData, OnScrollToMyPlayerIndex, OnClickHelp)
}

// Also the distance between board and list indices: board index 5 is list row 2.
static constexpr size_t Podium = 3;

static bool HasPlayerName() { return ApplicationStorageFactory::Instance().PlayerSettingStorage.HasPlayerName(); }

void PlayerPPRankingController::OnCreated()
{
    scroller->SetSource(this);
    scroller->scrollingChanged.Add(this, [this](List& list, bool) { ownRow.Follow(list, myPlayerPPRankingItem); });
    playerNamePopup->onClose.Add(this, [this] { OnPlayerNamePopupClosed(); });
    // OnClickHelp opens this address, so the button is hidden if there is none.
    helpBtn->SetActive(!GameConfig::PP_RANKING_HELP_URL.empty());
    LoadCachedPPRankingData();
}

void PlayerPPRankingController::OnEnabled()
{
    // Must happen before LoadPPRankingData, which checks whether the dialog is active before it
    // shows the loading sign.
    playerNamePopup->GetObject().SetActive(!HasPlayerName());
    setNameBtn->SetActive(!HasPlayerName());
    LoadPPRankingData();
}

/// Only hides the loading sign. The request continues, because its answer is stored for the next visit.
void PlayerPPRankingController::OnDisabled() { SmallLoadingUI::Instance()->HideLoading(); }

/// Sends the player's unsent points first, so that the ranking contains them.
void PlayerPPRankingController::LoadPPRankingData()
{
    // On this return the ranking shown so far stays, without a message.
    if (!PlayerPPManager::IsPPRankingEnabled() || !ILeaderboardClient::CanAsk())
        return;
    if (!playerNamePopup->GetObject().IsActive()) // the loading sign would cover the name dialog
        SmallLoadingUI::Instance()->ShowLoading();
    // If loads 3 and 4 are both under way, lastRequest is 4 and the test of load 3 is false. The
    // Ref is tested first, so the test can also run after the screen is gone.
    const auto isLatest = [self = Ref<PlayerPPRankingController>(this), own = ++lastRequest] {
        return self && self->lastRequest == own;
    };
    PlayPoints::SendUnsent([this, isLatest] {
        // A newer load asks for the ranking itself, so an overtaken one stops here.
        if (isLatest())
            AskForRanking(isLatest);
    });
}

void PlayerPPRankingController::AskForRanking(std::function<bool()> isLatest)
{
    // isLatest goes first because it checks that this object exists before GetObject is called on
    // it. A hidden screen still takes over the rows but leaves the shared loading sign alone.
    const auto isSeen = [this, isLatest] { return isLatest() && GetObject().IsActiveInTree(); };
    ILeaderboardClient::current->GetTotalPPLeaderboard(
        {},
        [this, isLatest, isSeen](const GetTotalPPLeaderboardResponse& answer) {
            // Uses nothing of this object, so it can stand before the isLatest test and also run
            // for an overtaken request.
            PlayerDataPrefs::SetTotalPPLeaderboardCache(ToJson(answer));
            if (isLatest())
                ShowRanking(answer);
            if (isSeen())
                SmallLoadingUI::Instance()->HideLoading();
        },
        [isSeen] {
            // Players who have left the screen or started a newer load get no message about this
            // failure.
            if (!isSeen())
                return;
            SmallLoadingUI::Instance()->HideLoading();
            TellPlayer("Could not load the leaderboard, please try again later!");
        });
}

void PlayerPPRankingController::LoadCachedPPRankingData()
{
    const auto ranking = FromJson<GetTotalPPLeaderboardResponse>(PlayerDataPrefs::GetTotalPPLeaderboardCache());
    // The first test is for text that can't be read, the second for text that holds no ranking.
    // Either way the screen stays as it is.
    if (ranking && *ranking)
        ShowRanking(**ranking);
}

void PlayerPPRankingController::OnPlayerNamePopupClosed()
{
    setNameBtn->SetActive(!HasPlayerName());
    LoadCachedPPRankingData(); // the player's own row is only shown if the player has a name
    if (HasPlayerName())
        LoadPPRankingData(); // sends the points that had to wait for the name
}

// Showing the ranking

void PlayerPPRankingController::ShowRanking(const GetTotalPPLeaderboardResponse& ranking)
{
    const std::vector<LeaderboardPlayerPP>& best = ranking.board;
    // A board of 10 puts 7 players into the list, a board of 2 puts none; min keeps the start from
    // passing the end.
    cellPlayers.assign(best.begin() + long(std::min(Podium, best.size())), best.end());
    // Adds the separately sent places, but not for an id that the board already contains, which
    // would then appear twice. If the board doesn't fill the podium, none is added.
    for (const LeaderboardPlayerPP& player : ranking.playerPosition)
        if (best.size() >= Podium && std::ranges::find(best, player.PlayerId(), &GamePlayer::PlayerId) == best.end())
            cellPlayers.push_back(player);
    // Reloaded before ShowOwnRow, which compares the player's row with the visible range of the
    // list.
    scroller->Reload();
    ShowPodium(best);
    ShowOwnRow(best);
}

void PlayerPPRankingController::ShowPodium(const std::vector<LeaderboardPlayerPP>& best)
{
    const Ref<PlayerPPRankingItemUI> places[] = {playerPPRankingItemTop1, playerPPRankingItemTop2,
                                                 playerPPRankingItemTop3};
    for (size_t i = 0; i < Podium; ++i) {
        // With two players on the board, the third place is hidden, so it can't keep a player from
        // an earlier ranking.
        const bool isTaken = i < best.size();
        places[i]->GetObject().SetActive(isTaken);
        if (isTaken)
            places[i]->SetInfo(best[i], int(i), this);
    }
}

void PlayerPPRankingController::ShowOwnRow(const std::vector<LeaderboardPlayerPP>& best)
{
    // An earlier ranking may have set the index and shown the copy; the return below relies on
    // both being cleared.
    ownRow.Forget(myPlayerPPRankingItem);
    const auto own = std::ranges::find_if(best, &GamePlayer::IsMainPlayer);
    // Players on the podium have no list row to jump to. The test against end() comes first, so
    // that the position is only used if the player was found.
    const bool isListed = own != best.end() && own - best.begin() >= long(Podium) && HasPlayerName();
    toMyPlayerBtn->SetActive(isListed);
    if (!isListed)
        return;
    // Board index 7 becomes list row 4.
    ownRow.index = int(own - best.begin()) - int(Podium);
    myPlayerPPRankingItem->SetInfo(*own, own->Index(), this);
    ownRow.Follow(*scroller, myPlayerPPRankingItem);
}

Ref<CellView> PlayerPPRankingController::GetCellView(List& list, int dataIndex, int)
{
    Ref<PlayerPPRankingItemUI> row = list.Take(playerPPRankingItemTemplate).As<PlayerPPRankingItemUI>();
    const LeaderboardPlayerPP& player = cellPlayers[size_t(dataIndex)];
    // The rank comes from the record and not from dataIndex, because an added last row can be a
    // place far below the one before it.
    row->SetInfo(player, player.Index(), this);
    return row;
}

void PlayerPPRankingController::OnClickHelp() { OpenLink(GameConfig::PP_RANKING_HELP_URL); }

} // namespace rvx
