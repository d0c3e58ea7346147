/*
 * Shows the songs behind one player's points, first from the kept answer and then from the
 * server's. Open stores the player's key in currentUserKey, and the callbacks of a request compare
 * it with the key they were made for, so a late answer for another player is cached but not shown.
 * GetCellView gives each row a weight that falls with its position. A click on a row comes back to
 * GoToSong, which closes both ranking screens.
 */
#include "game/menus/rankings/SongPPRankingController.h"

#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/menus/profile/ShownName.h"
#include "game/menus/rankings/PlayerPPRankingController.h"
#include "game/menus/results/GameResultSceneController.h"
#include "game/online/LeaderboardApiClient.h"
#include "game/online/PlayerPPManager.h"
#include "game/progress/PlayerInfoController.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SmallLoadingUI.h"

namespace rvx {

using namespace engine;

DESCRIBE(SongPPRankingController)
{
    FIELDS(songPPRankingItemPrefab, scroller, playerNameTxt, playerPPRankingController, playerStatisticsUI)
    FIELDS(playerStatisticsBtn)
    CALLABLE(OpenPlayerStatisticsScreen)
}

void SongPPRankingController::OnCreated()
{
    scroller->SetSource(this);
    playerStatisticsBtn->SetActive(PlayerInfoController::IsPlayerInfoCloudEnable());
}

void SongPPRankingController::OnDisabled() { SmallLoadingUI::Instance()->HideLoading(); }

void SongPPRankingController::Open(const std::string& userKey, const std::string& playerName, SpriteRef avatar)
{
    GetObject().SetActive(true);
    // The rows of this player are still in songPPList, so opening the screen again needs no work.
    if (userKey == currentUserKey && !hasFailed)
        return;
    hasFailed = false;
    currentUserKey = userKey;
    playerNameTxt->SetText(ShownName(playerName));
    avatarSprite = std::move(avatar);
    ShowSongs({}); // removes the songs of another player
    LoadCachedSongPPRanking(userKey);
    LoadSongPPRankingData(userKey);
}

void SongPPRankingController::LoadCachedSongPPRanking(const std::string& userKey)
{
    // Both the outer result and the value inside it must be there. Otherwise the list stays empty
    // until the server answers.
    const auto kept = FromJson<GetPlayerPPLeaderboardResponse>(PlayerDataPrefs::GetSongPPLeaderboardCache(userKey));
    if (kept && *kept)
        ShowSongs((*kept)->board);
}

void SongPPRankingController::LoadSongPPRankingData(const std::string& userKey)
{
    if (!PlayerPPManager::IsPPRankingEnabled() || !ILeaderboardClient::CanAsk())
        return;
    SmallLoadingUI::Instance()->ShowLoading();
    // The callbacks may run after this component is gone or shows another player. Only the cache
    // is written before this check, and that uses no member.
    const auto isShown = [self = Ref<SongPPRankingController>(this), userKey] {
        return self && self->currentUserKey == userKey;
    };
    ILeaderboardClient::current->GetPlayerPPLeaderboard(
        GetPlayerPPLeaderboardRequest(userKey),
        [this, isShown, userKey](const GetPlayerPPLeaderboardResponse& answer) {
            PlayerDataPrefs::SetSongPPLeaderboardCache(userKey, ToJson(answer));
            if (!isShown())
                return;
            if (GetObject().IsActiveInTree()) // otherwise the loading sign belongs to another screen
                SmallLoadingUI::Instance()->HideLoading();
            ShowSongs(answer.board);
        },
        [this, isShown] {
            if (isShown())
                OnLoadFailed();
        });
}

void SongPPRankingController::OnLoadFailed()
{
    // Set before the check for visibility, so that a failure while the screen is closed still
    // makes the next Open request the songs. Rows from the cache stay in the list.
    hasFailed = true;
    if (!GetObject().IsActiveInTree())
        return;
    SmallLoadingUI::Instance()->HideLoading();
    TellPlayer("Could not load the leaderboard, please try again later!");
}

void SongPPRankingController::ShowSongs(std::vector<LeaderboardSongPP> songs)
{
    songPPList = std::move(songs);
    // In these records PlayerId() holds the id of the song, not of a player. The row passes the
    // same value to GoToSong.
    for (LeaderboardSongPP& entry : songPPList)
        entry.SetName(ShownSongName(entry.PlayerId()));
    scroller->Reload();
}

Ref<CellView> SongPPRankingController::GetCellView(List& list, int dataIndex, int)
{
    Ref<SongPPRankingItemUI> row = list.Take(songPPRankingItemPrefab).As<SongPPRankingItemUI>();
    // The weight drops by one step per row and stops at 0. With a step of 5, for example, row 0
    // counts 100%, row 1 counts 95%, and row 20 and later ones count nothing.
    const int weight = std::max(0, 100 - dataIndex * PlayerPPManager::GetWeightStep());
    row->SetInfo(songPPList[size_t(dataIndex)], dataIndex, weight, this);
    return row;
}

void SongPPRankingController::OpenPlayerStatisticsScreen()
{
    // Passes on the name as it is shown, which Open has already put through ShownName.
    playerStatisticsUI->Open(currentUserKey, playerNameTxt->Text(), avatarSprite);
}

void SongPPRankingController::GoToSong(const std::string& songId)
{
    const SongRef song = SongCatalog::ins->GetSong(songId);
    // A song that isn't in the catalog leads to the whole list instead of a search for its name.
    const std::string panel = song ? "search_" + song->songName : "FreePlay";
    GetObject().SetActive(false);
    playerPPRankingController->GetObject().SetActive(false);
    // The main menu takes precedence. The result scene is used only if there is no menu, and
    // without either the screens just close.
    if (ModeSelectController::ins)
        return ModeSelectController::ins->OpenSubScreen(panel);
    if (GameResultSceneController::ins)
        GameResultSceneController::ins->GoToPanel(panel);
}

} // namespace rvx
