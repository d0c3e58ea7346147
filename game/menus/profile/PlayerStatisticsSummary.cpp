/*
 * Reduces a player's rows, or the records on this device, to a total and two best songs. Both ways
 * use TakeBetter for the songs, and start from the defaults of the fields. As those scores start
 * at -1, a song with 0 still replaces the unknown name.
 */
#include "game/menus/profile/PlayerStatisticsSummary.h"

#include "game/core/AppUtils.h"
#include "game/online/PlayerPPManager.h"
#include "game/progress/PlayerInfoController.h"

namespace rvx {

static void TakeBetter(int score, const std::string& songId, int& best, std::string& name)
{
    // If two songs have the same score, the first one stays.
    if (score <= best)
        return;
    best = score;
    name = ShownSongName(songId);
}

PlayerStatisticsSummary::PlayerStatisticsSummary(std::span<const PlayerInfoRowData> rows)
{
    for (const PlayerInfoRowData& row : rows) {
        // The key consists of the row's type, "_" and the song's id, which may contain "_" itself.
        const std::string key = row.PlayerId();
        // Splits at the first "_", so "T_my_song" gives the type "T" and the song "my_song".
        // Without "_", the whole key is the type and the song's id is empty.
        const size_t end = key.find('_');
        const std::string songId = end == key.npos ? "" : key.substr(end + 1);
        switch (AppUtils::ParseEnum(key.substr(0, end), PlayerInfoRowType::TotalPP)) {
        case PlayerInfoRowType::TotalPP:
            totalPP = row.Score();
            break;
        case PlayerInfoRowType::MaxPPOfSong:
            TakeBetter(row.Score(), songId, maxPP, maxPPSongName);
            break;
        case PlayerInfoRowType::FavoriteSong:
            TakeBetter(row.Score(), songId, favoriteSongPlayCount, favoriteSongName);
            break;
        }
    }
}

PlayerStatisticsSummary PlayerStatisticsSummary::OfThisDevice()
{
    // An empty list of rows leaves all the defaults, which then stand for records that this device
    // doesn't have.
    PlayerStatisticsSummary summary({});
    summary.totalPP = PlayerPPManager::GetAllSongTotalPP();
    if (const std::optional<PlayerPPData> best = PlayerPPManager::GetMaxPPSong())
        TakeBetter(best->pp, best->songId, summary.maxPP, summary.maxPPSongName);
    if (const std::optional<PlayerPPData> favorite = PlayerInfoController::GetSongPlayMost())
        TakeBetter(favorite->pp, favorite->songId, summary.favoriteSongPlayCount, summary.favoriteSongName);
    return summary;
}

} // namespace rvx
