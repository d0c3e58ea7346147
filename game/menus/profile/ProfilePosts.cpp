#include "game/menus/profile/ProfilePosts.h"

#include "engine/object/Describe.h"
#include "game/data/DebugLog.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/online/PlayerInfoClient.h"
#include "game/online/PlayerPPManager.h"
#include "game/progress/PlayerInfoController.h"

namespace rvx {

DESCRIBE(ProfilePosts) {}

/// What has arrived is remembered; anything else is sent again in the next run.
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

void ProfilePosts::Update()
{
    using Prefs = PlayerDataPrefs;
    if (!IPlayerInfoClient::CanAsk() || std::exchange(isUpdatePlayerInfoToCloud, true))
        return;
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
