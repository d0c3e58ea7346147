#include "game/menus/profile/ProfilePosts.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "game/data/DebugLog.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/online/PlayerInfoClient.h"
#include "game/online/PlayerPPManager.h"
#include "game/progress/PlayerInfoController.h"

namespace rvx {

using namespace engine;

DESCRIBE(ProfilePosts) {}

/// Sends one value, and calls `remember` if that succeeds. Otherwise the value is sent again in the next run of the
/// program.
static void Post(PlayerInfoRowType type, int score, const std::string& songId, const char* what,
                 std::function<void()> remember)
{
    IPlayerInfoClient::current->PostPlayerInfo(
        PlayerInfoRowData(type, score, songId),
        [what, remember = std::move(remember)] {
            remember();
            DebugLog::Log("Post player {} success", what);
        },
        [what] { DebugLog::Log("Post player {} failed", what); });
}

// Statistics exist since a later version than points. Earlier points are copied into them once, and each of their songs
// counts as played once.

static bool MayTakeOver()
{
    return PlayerInfoController::IsPlayerInfoCloudEnable() && !PlayerDataPrefs::IsPlayerStatisticsFromPPInfoDone() &&
           PlayerPPManager::GetAllSongPPList().listPlayerPP.empty(); // older points must not replace newer ones
}

static void TakeOver(const ListPlayerPPData& points)
{
    if (!MayTakeOver())
        return;
    if (points.listPlayerPP.empty()) // there were no earlier points: the counts of this device are kept
        return PlayerDataPrefs::SetPlayerStatisticsFromPPInfoDone(1);
    ListPlayerPPData plays = points;
    for (PlayerPPData& song : plays.listPlayerPP)
        song.pp = 1;
    Outcome saved = PlayerInfoController::SetListTimePlaySongData(plays);
    if (saved)
        // Saved last: as long as this fails, MayTakeOver is true and the next visit tries again.
        saved = PlayerPPManager::SaveAllSongPPList(points);
    if (saved)
        PlayerDataPrefs::SetPlayerStatisticsFromPPInfoDone(1);
    else
        LogError("The earlier points couldn't be copied into the statistics: {}", saved.Message());
}

static void TakeOverFromThisDevice()
{
    const auto points = FromJson<ListPlayerPPData>(PlayerDataPrefs::GetPlayerPPList());
    if (!points)
        LogError("The earlier points can't be read: {}", points.Message());
    else if (*points && !(*points)->listPlayerPP.empty())
        TakeOver(**points);
}

static void TakeOverFromServer()
{
    const std::string player = GamePlayer::CurrentPlayer()->PlayerId();
    DebugLog::Log("Get data from server for user = {}", player);
    IPlayerInfoClient::current->GetSongPoints(player, TakeOver, [] {}); // the next run asks again
}

void ProfilePosts::Update()
{
    using Prefs = PlayerDataPrefs;
    if (MayTakeOver())
        TakeOverFromThisDevice();
    if (!IPlayerInfoClient::CanAsk() || std::exchange(isUpdatePlayerInfoToCloud, true))
        return;
    if (MayTakeOver())
        TakeOverFromServer();
    if (const int total = PlayerPPManager::GetAllSongTotalPP(); total > Prefs::GetTotalPPAllTimeCloud())
        Post(PlayerInfoRowType::TotalPP, total, "", "total pp", [total] { Prefs::SetTotalPPAllTimeCloud(total); });
    if (const auto best = PlayerPPManager::GetMaxPPSong(); best && best->pp > Prefs::GetMaxPPOfSongCloud())
        Post(PlayerInfoRowType::MaxPPOfSong, best->pp, best->songId, "max pp song",
             [pp = best->pp] { Prefs::SetMaxPPOfSongCloud(pp); });
    if (const auto song = PlayerInfoController::GetSongPlayMost();
        song && song->songId != Prefs::GetFavoriteSongCloud())
        Post(PlayerInfoRowType::FavoriteSong, song->pp, song->songId, "favorite song",
             [id = song->songId] { Prefs::SetFavoriteSongCloud(id); });
}

} // namespace rvx
