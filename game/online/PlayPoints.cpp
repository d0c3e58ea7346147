#include "game/online/PlayPoints.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/data/BinaryObjectStore.h"
#include "game/data/GameConfig.h"
#include "game/online/LeaderboardApiClient.h"
#include "game/online/PlayerPPManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(PlayPoints) { FIELDS(songId, pp, difficultyMaxPP, difficulty, speed) }
DESCRIBE(UnsentPoints) { FIELDS(plays) }

static std::string Key() { return GameConfig::PP_RANKING_TABLE_KEY + "_Unsent"; }

static UnsentPoints Load() { return BinaryObjectStore::Instance().Load<UnsentPoints>(Key()).value_or(UnsentPoints()); }

static void Save(const UnsentPoints& unsent)
{
    if (Outcome saved = BinaryObjectStore::Instance().Save(unsent, Key()); !saved)
        LogError("Points for the rankings aren't stored: {}", saved.Message());
}

static void Remove(const std::string& songId, int pp)
{
    UnsentPoints unsent = Load();
    if (std::erase_if(unsent.plays, [&](const PlayPoints& play) { return play.songId == songId && play.pp <= pp; }) > 0)
        Save(unsent);
}

void PlayPoints::Keep(const PlayPoints& play)
{
    if (PlayerPPManager::TryAddSongPP(play.songId, play.pp)) {
        UnsentPoints unsent = Load();
        std::erase_if(unsent.plays, [&](const PlayPoints& older) { return older.songId == play.songId; });
        unsent.plays.push_back(play);
        Save(unsent);
    }
    PlayerPPManager::SetBestSongPP(play.songId, play.pp);
    SendUnsent();
}

/// First the song, then the total with it. Only both together are done.
static void Send(const PlayPoints& play)
{
    const auto remove = [id = play.songId, pp = play.pp](const PostTotalPPResponse&) { Remove(id, pp); };
    const auto postTotal = [remove](const PostPlayerPPResponse&) {
        ILeaderboardClient::current->PostTotalPP(PostTotalPPRequest(PlayerPPManager::GetTotalPP()), remove, {});
    };
    ILeaderboardClient::current->PostPlayerPP(
        {play.songId, play.pp, play.difficultyMaxPP, int(play.difficulty), play.speed}, postTotal, {});
}

void PlayPoints::SendUnsent()
{
    if (!ILeaderboardClient::current || !PlayerPPManager::IsPPRankingEnabled())
        return;
    const UnsentPoints unsent = Load();
    for (const PlayPoints& play : unsent.plays)
        Send(play);
}

} // namespace rvx
