/// What is asked of the boards' server, and what it answers.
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

// Boards of songs. Whatever stands on one board goes there under its `leaderboardKey`.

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
    explicit GetPlayerPPLeaderboardRequest(const std::string& playerId); ///< "": this device's
    static std::string MakeOwnKey();

    std::string leaderboardKey;
    int top;
};

struct GetPlayerPPLeaderboardResponse {
    static constexpr const char* Essential = "board"; ///< else what was kept of earlier answers stays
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

// All points of all players

struct GetTotalPPLeaderboardRequest : ExtendedRequest {
    GetTotalPPLeaderboardRequest();
    static std::string MakeBoardKey();

    std::string leaderboardKey;
    int top;    ///< how many of the best
    int before; ///< and how many above this player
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

// What players are best at: each has a table of such rows

struct PlayerInfoKeyRequest {
    explicit PlayerInfoKeyRequest(const std::string& playerId); ///< "": this device's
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
