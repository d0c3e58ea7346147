/// The requests to the boards' server, and its answers.
#pragma once

#include "game/chart/Song.h"
#include "game/online/RequestService.h"
#include "game/online/records/BoardPlayers.h"

namespace rvx {

// Boards of game modes

struct GetGameModeLeaderboardRequest : ExtendedRequest {
    explicit GetGameModeLeaderboardRequest(GameMode gameMode) : gameMode(gameMode) {}
    AppHttpClient::Queries ToQueries() const;

    GameMode gameMode;
};

struct GetGameModeLeaderboardResponse {
    void Describe(engine::Describer&);
    int gameMode = 0;
    std::vector<LeaderboardPlayer> topPlayers;
};

struct PostGameModeScoreRequest {
    PostGameModeScoreRequest(GameMode gameMode, int score);
    void Describe(engine::Describer&);

    std::string gameModeName;
    int gameMode;
    GamePlayer player;
    int score;
};

struct PostGameModeScoreResponse : GetGameModeLeaderboardResponse {
    void Describe(engine::Describer&);
};

// Boards of songs. The `leaderboardKey` says to which board a score belongs.

struct GetSongLeaderboardRequest {
    GetSongLeaderboardRequest(const std::string& songId, GameMode gameMode)
        : leaderboardKey(MakeLeaderboardKey(songId, gameMode))
    {}
    static std::string MakeLeaderboardKey(const std::string& songId, GameMode gameMode);

    std::string leaderboardKey;
};

struct GetSongLeaderboardResponse {
    void Describe(engine::Describer&);
    std::vector<SongLeaderboardPlayer> board;
};

struct PostSongScoreRequest : ExtendedRequest {
    PostSongScoreRequest(const Song& song, GameMode gameMode, float score);
    void Describe(engine::Describer&);

    std::string userKey, leaderboardKey;
    float value;
    int gameMode;
};

struct PostSongScoreResponse {
    void Describe(engine::Describer&);
};

// Points of one player's songs

struct GetPlayerPPLeaderboardRequest {
    explicit GetPlayerPPLeaderboardRequest(const std::string& playerId); ///< "" stands for this device
    static std::string MakeOwnKey();

    std::string leaderboardKey;
    int top;
};

struct GetPlayerPPLeaderboardResponse {
    /// The request fails without this member, so that the stored answer isn't replaced.
    static constexpr const char* Essential = "board";
    void Describe(engine::Describer&);
    std::vector<LeaderboardSongPP> board;
};

struct PostPlayerPPRequest : ExtendedRequest {
    PostPlayerPPRequest(const std::string& songId, int pp, int maxPP, int difficulty, float speed);
    void Describe(engine::Describer&);

    std::string userKey, leaderboardKey;
    int value, maxRank;
};

struct PostPlayerPPResponse {
    void Describe(engine::Describer&);
    std::vector<LeaderboardSongPP> board;
};

// The ranking by total points

struct GetTotalPPLeaderboardRequest : ExtendedRequest {
    GetTotalPPLeaderboardRequest();
    static std::string MakeBoardKey();

    std::string leaderboardKey;
    int top;    ///< how many of the best players
    int before; ///< and how many of those above this player
};

struct GetTotalPPLeaderboardResponse {
    static constexpr const char* Essential = "board";
    void Describe(engine::Describer&);
    std::vector<LeaderboardPlayerPP> board, playerPosition;
};

struct PostTotalPPRequest : ExtendedRequest {
    explicit PostTotalPPRequest(int totalPP);
    void Describe(engine::Describer&);

    std::string userKey, leaderboardKey;
    int value, maxRank;
};

struct PostTotalPPResponse {
    void Describe(engine::Describer&);
};

// Players' best results: each player has a table with such rows

struct PlayerInfoKeyRequest {
    explicit PlayerInfoKeyRequest(const std::string& playerId); ///< "" stands for this device
    static std::string MakeOwnKey();

    std::string leaderboardKey;
};

struct PlayerInfoRowsResponse {
    void Describe(engine::Describer&);
    std::vector<PlayerInfoRowData> board;
};

struct PlayerScoreRowRequest : ExtendedRequest {
    explicit PlayerScoreRowRequest(const PlayerInfoRowData& row);
    void Describe(engine::Describer&);

    std::string userKey, leaderboardKey;
    int value;
};

struct PlayerInfoIntResponse {
    void Describe(engine::Describer&);
    int code = 0;
};

struct ApiStatusRecord {
    void Describe(engine::Describer&);
    int code = 0;
    std::string message;
};

} // namespace rvx
