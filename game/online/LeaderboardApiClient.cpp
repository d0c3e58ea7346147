/*
 * Turns the typed requests for boards into HTTP calls, and leaves sending and reading the answers
 * to `SendRequest`. Boards of game modes have their own address. Those of songs and points share
 * another, and go through `AskBoard` for reading and `TellBoard` for sending. Before that, each of
 * them checks the switch of its kind of board. `OnCreated` makes this object the current client
 * and connects it to `Scores`.
 */
#include "game/online/LeaderboardApiClient.h"

#include "engine/object/Describe.h"
#include "game/data/SongLeaderboards.h"
#include "game/levels/Scores.h"
#include "game/online/PlayerPPManager.h"

namespace rvx {

using namespace engine;
using AppHttpClient::Queries;

DESCRIBE(LeaderboardApiClient) { BASES(RequestServiceBase) }

void LeaderboardApiClient::OnCreated()
{
    current = this;
    // The function doesn't capture `this`, but looks up `current` each time a score is posted.
    // Without a client, the score is dropped and `answered` isn't called. The same happens in
    // `PostSongScore` if song boards are off. `answered` is called untested, so it mustn't be
    // empty.
    Scores::postSongScore = [](SongRef song, GameMode mode, float score, std::function<void(bool)> answered) {
        if (current)
            current->PostSongScore(
                {*song, mode, score}, [answered](const auto&) { answered(true); }, [answered] { answered(false); });
    };
}

// Game modes

static constexpr const char* ModeBoards = "MODEBOARD";

// The fields travel in the address as queries, while `PostGameModeScore` sends its record as the
// body, to "/player". These two check no switch of their own.
void LeaderboardApiClient::GetGameModeLeaderboard(const GetGameModeLeaderboardRequest& request,
                                                  Success<GetGameModeLeaderboardResponse> onSuccess, Failed onFailed)
{
    const Place place = Find(ModeBoards);
    SendRequest(AppHttpClient::Get(place.url + "/", place.headers, request.ToQueries()), std::move(onSuccess),
                std::move(onFailed));
}

void LeaderboardApiClient::PostGameModeScore(const PostGameModeScoreRequest& request,
                                             Success<PostGameModeScoreResponse> onSuccess, Failed onFailed)
{
    const Place place = Find(ModeBoards);
    SendRequest(AppHttpClient::Post(place.url + "/player", request, place.headers), std::move(onSuccess),
                std::move(onFailed));
}

// Songs and points

template<class T> void LeaderboardApiClient::AskBoard(Queries queries, Success<T> onSuccess, Failed onFailed)
{
    const Place place = Find(SongBoards);
    SendRequest(AppHttpClient::Get(place.url + "/leaderboard", place.headers, std::move(queries)), std::move(onSuccess),
                std::move(onFailed));
}

// `T` follows from the type of the callback, so the callback that a method passes decides which
// record the answer is read into. The path is the same as in `AskBoard`; only the HTTP method
// differs.
template<class R, class T> void LeaderboardApiClient::TellBoard(const R& request, Success<T> onSuccess, Failed onFailed)
{
    const Place place = Find(SongBoards);
    SendRequest(AppHttpClient::Post(place.url + "/leaderboard", request, place.headers), std::move(onSuccess),
                std::move(onFailed));
}

void LeaderboardApiClient::GetSongLeaderboard(const GetSongLeaderboardRequest& request,
                                              Success<GetSongLeaderboardResponse> onSuccess, Failed onFailed)
{
    // If song boards are off, the request ends here without a callback. `PostSongScore` does the
    // same.
    if (SongLeaderboards::IsSongLeaderboardEnable())
        AskBoard({{"leaderboardKey", request.leaderboardKey}}, std::move(onSuccess), std::move(onFailed));
}

void LeaderboardApiClient::PostSongScore(const PostSongScoreRequest& request, Success<PostSongScoreResponse> onSuccess,
                                         Failed onFailed)
{
    if (SongLeaderboards::IsSongLeaderboardEnable())
        TellBoard(request, std::move(onSuccess), std::move(onFailed));
}

void LeaderboardApiClient::GetPlayerPPLeaderboard(const GetPlayerPPLeaderboardRequest& request,
                                                  Success<GetPlayerPPLeaderboardResponse> onSuccess, Failed onFailed)
{
    // Queries are texts, so the number is converted first: a `top` of 50 is sent as "50".
    if (PlayerPPManager::IsPPRankingEnabled())
        AskBoard({{"leaderboardKey", request.leaderboardKey}, {"top", std::to_string(request.top)}},
                 std::move(onSuccess), std::move(onFailed));
}

void LeaderboardApiClient::PostPlayerPP(const PostPlayerPPRequest& request, Success<PostPlayerPPResponse> onSuccess,
                                        Failed onFailed)
{
    // Sending depends on the same switch as reading, so while the ranking is off, points are
    // neither sent nor requested.
    if (PlayerPPManager::IsPPRankingEnabled())
        TellBoard(request, std::move(onSuccess), std::move(onFailed));
}

void LeaderboardApiClient::GetTotalPPLeaderboard(const GetTotalPPLeaderboardRequest& request,
                                                 Success<GetTotalPPLeaderboardResponse> onSuccess, Failed onFailed)
{
    // The server tells boards apart by their fields, and `GetPlayerPPLeaderboard` uses the same
    // address with only two of these four. So take care when you add or remove one.
    if (PlayerPPManager::IsPPRankingEnabled())
        AskBoard({{"leaderboardKey", request.leaderboardKey},
                  {"deviceId", request.deviceId},
                  {"top", std::to_string(request.top)},
                  {"before", std::to_string(request.before)}},
                 std::move(onSuccess), std::move(onFailed));
}

// Total points go to the same address as `PostPlayerPP` and `PostSongScore`. Only the content of
// the record distinguishes them.
void LeaderboardApiClient::PostTotalPP(const PostTotalPPRequest& request, Success<PostTotalPPResponse> onSuccess,
                                       Failed onFailed)
{
    if (PlayerPPManager::IsPPRankingEnabled())
        TellBoard(request, std::move(onSuccess), std::move(onFailed));
}

} // namespace rvx
