/*
 * Builds the requests for the boards and describes which fields are sent and read. A
 * `leaderboardKey` selects the table, and a `userKey` the row in it. Where a table is both read
 * and written, both requests take the key from the same function, so a change to one key format
 * must happen there. Boards of game modes have no such key and are chosen by the mode's name.
 */
#include "game/online/records/BoardRecords.h"

#include "engine/app/Device.h"
#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

DESCRIBE(GetGameModeLeaderboardResponse) { FIELDS(gameMode, topPlayers) }
DESCRIBE(PostGameModeScoreRequest) { FIELDS(gameModeName, gameMode, player, score) }
DESCRIBE(PostGameModeScoreResponse) { BASES(GetGameModeLeaderboardResponse) }
DESCRIBE(GetSongLeaderboardResponse) { FIELDS(board) }
DESCRIBE(PostSongScoreRequest)
{
    BASES(ExtendedRequest)
    FIELDS(userKey, leaderboardKey, value, gameMode)
}
// Without fields, nothing of the answer's content is kept.
DESCRIBE(PostSongScoreResponse) {}
DESCRIBE(GetPlayerPPLeaderboardResponse) { FIELDS(board) }
DESCRIBE(PostPlayerPPRequest)
{
    BASES(ExtendedRequest)
    FIELDS(userKey, leaderboardKey, value, maxRank)
}
DESCRIBE(PostPlayerPPResponse) { FIELDS(board) }
DESCRIBE(GetTotalPPLeaderboardResponse) { FIELDS(board, playerPosition) }
DESCRIBE(PostTotalPPRequest)
{
    BASES(ExtendedRequest)
    FIELDS(userKey, leaderboardKey, value, maxRank)
}
DESCRIBE(PostTotalPPResponse) {}
DESCRIBE(PlayerInfoRowsResponse) { FIELDS(board) }
DESCRIBE(PlayerScoreRowRequest)
{
    BASES(ExtendedRequest)
    FIELDS(userKey, leaderboardKey, value)
}
DESCRIBE(PlayerInfoIntResponse) { FIELDS(code) }
DESCRIBE(ApiStatusRecord) { FIELDS(code, message) }

/// An empty `playerId` stands for this device.
static std::string MakeTableKey(const std::string& table, const std::string& playerId)
{
    // With the table "T" and the player "p1", the key ends in "_T_p1". With "" it ends in this
    // device's id instead.
    return std::string(Device::ApplicationId) + "_" + table + "_" + (playerId.empty() ? Device::Id() : playerId);
}

// Boards of game modes

AppHttpClient::Queries GetGameModeLeaderboardRequest::ToQueries() const
{
    AppHttpClient::Queries queries = ExtendedRequest::ToQueries();
    queries.emplace_back("gameModeName", NameOf(gameMode));
    return queries;
}

/// Returns the player of this device with the current name. The shared player keeps the name from the start of the
/// program.
static GamePlayer PlayerNow()
{
    GamePlayer& shared = *GamePlayer::CurrentPlayer();
    shared.SetAvatarId(ApplicationStorageFactory::Instance().PlayerSettingStorage.GetAvatarId());
    GamePlayer player = shared;
    // Only the copy gets the current name, whereas the picture above is set on the shared player
    // and stays there.
    player.SetName(shared.Name());
    return player;
}

// The initializers read the parameter `gameMode`, which hides the member of the same name. So
// NameOf gets the enum value, not the number.
PostGameModeScoreRequest::PostGameModeScoreRequest(GameMode gameMode, int score)
    : gameModeName(NameOf(gameMode)), gameMode(int(gameMode)), player(PlayerNow()), score(score)
{}

// Boards of songs

std::string GetSongLeaderboardRequest::MakeLeaderboardKey(const std::string& songId, GameMode gameMode)
{
    // The song's id stands last and keeps its "_", unlike in the keys of PostPlayerPPRequest.
    return std::string(Device::ApplicationId) + "_" + std::string(NameOf(gameMode)) + "_" + songId;
}

PostSongScoreRequest::PostSongScoreRequest(const Song& song, GameMode gameMode, float score)
    : userKey(MakeUserKey()), leaderboardKey(GetSongLeaderboardRequest::MakeLeaderboardKey(song.id, gameMode)),
      value(score), gameMode(int(gameMode))
{}

// Points

GetPlayerPPLeaderboardRequest::GetPlayerPPLeaderboardRequest(const std::string& playerId)
    : leaderboardKey(MakeTableKey(GameConfig::PP_RANKING_TABLE_KEY, playerId)), top(GameConfig::TOP_PP_EACH_PLAYER)
{}
// Gives the same key as a request made with "", so this device reads the table that
// PostPlayerPPRequest writes.
std::string GetPlayerPPLeaderboardRequest::MakeOwnKey() { return MakeTableKey(GameConfig::PP_RANKING_TABLE_KEY, ""); }

/// In this table, songs take the place of players.
PostPlayerPPRequest::PostPlayerPPRequest(const std::string& songId, int pp, int maxPP, int difficulty, float speed)
    : leaderboardKey(GetPlayerPPLeaderboardRequest::MakeOwnKey()), value(pp), maxRank(GameConfig::TOP_PP_EACH_PLAYER)
{
    // The inherited `deviceId` holds the song here, not the device. Packing keeps the parts of the
    // key in place: "my_song" with difficulty 2 and 300 points gives "my+song_2_300_" and then the
    // speed. LeaderboardSongPP splits this at "_" and reads 2 and 300. Unpacked, the id would fill
    // two parts, and 2 would be taken for the points.
    deviceId = LeaderboardSongPP::Pack(songId);
    userKey = Format("{0}_{1}_{2}_{3}", deviceId, difficulty, maxPP, Text(speed));
}

GetTotalPPLeaderboardRequest::GetTotalPPLeaderboardRequest()
    : leaderboardKey(MakeBoardKey()), top(GameConfig::TOP_PLAYER_PP_RANKING), before(GameConfig::NUM_PLAYER_PP_BEFORE)
{}
std::string GetTotalPPLeaderboardRequest::MakeBoardKey()
{
    // No player's id follows, so all devices with this application id share one ranking. The
    // tables of single players begin with the same text.
    return std::string(Device::ApplicationId) + "_" + GameConfig::PP_RANKING_TABLE_KEY;
}

// The row's key contains the name and picture, which LeaderboardPlayerPP later takes out of it
// again.
PostTotalPPRequest::PostTotalPPRequest(int totalPP)
    : userKey(MakeUserKey()), leaderboardKey(GetTotalPPLeaderboardRequest::MakeBoardKey()), value(totalPP),
      maxRank(GameConfig::TOTAL_PLAYER_PP_RANKING)
{}

// Players' best results

PlayerInfoKeyRequest::PlayerInfoKeyRequest(const std::string& playerId)
    : leaderboardKey(MakeTableKey(GameConfig::PLAYER_INFO_TABLE_KEY, playerId))
{}
std::string PlayerInfoKeyRequest::MakeOwnKey() { return MakeTableKey(GameConfig::PLAYER_INFO_TABLE_KEY, ""); }

// The row supplies only its key and score. The table is that of this device, whatever row is
// passed.
PlayerScoreRowRequest::PlayerScoreRowRequest(const PlayerInfoRowData& row)
    : userKey(row.UserKey()), leaderboardKey(PlayerInfoKeyRequest::MakeOwnKey()), value(row.Score())
{}

} // namespace rvx
