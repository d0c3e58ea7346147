/*
 * Keeps a stored list of plays whose points still have to be sent. Keep puts a play in and calls
 * SendUnsent, which hands each stored play to Send. Once the server has accepted a play, Remove
 * takes it out.
 */
#include "game/online/PlayPoints.h"

#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/data/StoredKey.h"
#include "game/online/LeaderboardApiClient.h"
#include "game/online/PlayerPPManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(PlayPoints) { FIELDS(songId, pp, difficultyMaxPP, difficulty, speed) }
DESCRIBE(UnsentPoints) { FIELDS(plays) }

static std::string Key() { return GameConfig::PP_RANKING_TABLE_KEY + "_Unsent"; }

static UnsentPoints Load()
{
    const auto unsent = FromJson<UnsentPoints>(StoredText(Key()));
    return unsent && *unsent ? **unsent : UnsentPoints();
}

// Loads the list again, because Keep may have changed it since the request was sent. If 50 points
// were sent and the song has 60 in the list by now, 60 <= 50 is false and the better play stays.
static void Remove(const std::string& songId, int pp)
{
    UnsentPoints unsent = Load();
    if (std::erase_if(unsent.plays, [&](const PlayPoints& play) { return play.songId == songId && play.pp <= pp; }) > 0)
        Store(Key(), ToJson(unsent));
}

/// The unsent points are stored before the best songs, so that both reach the disk with the same save.
void PlayPoints::Keep(const PlayPoints& play)
{
    const std::string before = StoredText(Key());
    UnsentPoints unsent = Load();
    std::erase_if(unsent.plays, [&](const PlayPoints& older) { return older.songId == play.songId; });
    unsent.plays.push_back(play);
    Store(Key(), ToJson(unsent));
    // A play that doesn't get into the best songs isn't to be sent, so the old list is put back,
    // with the song's earlier entry if it had one.
    if (!PlayerPPManager::TryAddSongPP(play.songId, play.pp))
        Store(Key(), before);
    PlayerPPManager::SetBestSongPP(play.songId, play.pp);
    SendUnsent();
}

/// Sends the song's points, and then the new total. Only removes them from the unsent points after both were accepted.
static void Send(const PlayPoints& play, const std::function<void()>& answered)
{
    // Copies the id and the points, since `play` belongs to a list that is gone once SendUnsent
    // returns.
    const auto remove = [id = play.songId, pp = play.pp, answered](const PostTotalPPResponse&) {
        Remove(id, pp);
        answered();
    };
    const auto postTotal = [remove, answered](const PostPlayerPPResponse&) {
        ILeaderboardClient::current->PostTotalPP(PostTotalPPRequest(PlayerPPManager::GetTotalPP()), remove, answered);
    };
    ILeaderboardClient::current->PostPlayerPP(
        {play.songId, play.pp, play.difficultyMaxPP, int(play.difficulty), play.speed}, postTotal, answered);
}

void PlayPoints::SendUnsent(std::function<void()> answered)
{
    const bool canSend = ILeaderboardClient::current && PlayerPPManager::IsPPRankingEnabled() &&
                         ApplicationStorageFactory::Instance().PlayerSettingStorage.HasPlayerName();
    const UnsentPoints unsent = canSend ? Load() : UnsentPoints();
    if (unsent.plays.empty())
        return answered();
    // All copies of this function share one counter. With three plays it goes from 3 to 0, and
    // `answered` runs after the last.
    const auto countDown = [left = std::make_shared<size_t>(unsent.plays.size()), answered = std::move(answered)] {
        if (--*left == 0)
            answered();
    };
    for (const PlayPoints& play : unsent.plays)
        Send(play, countDown);
}

} // namespace rvx
