/// Requests to the server of the boards: scores of game modes and songs, and performance points.
///
///     ILeaderboardClient::current->GetSongLeaderboard(request, onSuccess, onFailed);
///
/// A request calls either `onSuccess` or `onFailed` in a later frame, even if the screen that sent it was closed. So
/// the callbacks must check whether the screen still exists. If the configuration disables all requests or this kind of
/// board, neither is called. So check `CanAsk` and the board's own switch before you show that something is loading.
#pragma once

#include "game/online/ServerInterface.h"
#include "game/online/records/BoardRecords.h"

namespace rvx {

class ILeaderboardClient : public ServerInterface<ILeaderboardClient> {
public:
    template<class T> using Success = RequestServiceBase::OnSuccess<T>;
    using Failed = RequestServiceBase::OnFailed;

    virtual void GetGameModeLeaderboard(const GetGameModeLeaderboardRequest& request,
                                        Success<GetGameModeLeaderboardResponse> onSuccess, Failed onFailed) = 0;
    virtual void GetPlayerPPLeaderboard(const GetPlayerPPLeaderboardRequest& request,
                                        Success<GetPlayerPPLeaderboardResponse> onSuccess, Failed onFailed) = 0;
    virtual void PostGameModeScore(const PostGameModeScoreRequest& request,
                                   Success<PostGameModeScoreResponse> onSuccess, Failed onFailed) = 0;
    virtual void GetSongLeaderboard(const GetSongLeaderboardRequest& request,
                                    Success<GetSongLeaderboardResponse> onSuccess, Failed onFailed) = 0;
    virtual void PostTotalPP(const PostTotalPPRequest& request, Success<PostTotalPPResponse> onSuccess,
                             Failed onFailed) = 0;
    virtual void PostPlayerPP(const PostPlayerPPRequest& request, Success<PostPlayerPPResponse> onSuccess,
                              Failed onFailed) = 0;
    virtual void PostSongScore(const PostSongScoreRequest& request, Success<PostSongScoreResponse> onSuccess,
                               Failed onFailed) = 0;
    virtual void GetTotalPPLeaderboard(const GetTotalPPLeaderboardRequest& request,
                                       Success<GetTotalPPLeaderboardResponse> onSuccess, Failed onFailed) = 0;
};

class LeaderboardApiClient : public RequestServiceBase, public ILeaderboardClient {
public:
    static constexpr const char* SongBoards = "SONGBOARD"; ///< the place of all boards except those of game modes

    void Describe(engine::Describer&);
    void OnCreated() override;

    void GetGameModeLeaderboard(const GetGameModeLeaderboardRequest& request,
                                Success<GetGameModeLeaderboardResponse> onSuccess, Failed onFailed) override;
    void GetPlayerPPLeaderboard(const GetPlayerPPLeaderboardRequest& request,
                                Success<GetPlayerPPLeaderboardResponse> onSuccess, Failed onFailed) override;
    void PostGameModeScore(const PostGameModeScoreRequest& request, Success<PostGameModeScoreResponse> onSuccess,
                           Failed onFailed) override;
    void GetSongLeaderboard(const GetSongLeaderboardRequest& request, Success<GetSongLeaderboardResponse> onSuccess,
                            Failed onFailed) override;
    void PostTotalPP(const PostTotalPPRequest& request, Success<PostTotalPPResponse> onSuccess,
                     Failed onFailed) override;
    void PostPlayerPP(const PostPlayerPPRequest& request, Success<PostPlayerPPResponse> onSuccess,
                      Failed onFailed) override;
    void PostSongScore(const PostSongScoreRequest& request, Success<PostSongScoreResponse> onSuccess,
                       Failed onFailed) override;
    void GetTotalPPLeaderboard(const GetTotalPPLeaderboardRequest& request,
                               Success<GetTotalPPLeaderboardResponse> onSuccess, Failed onFailed) override;

private:
    // Boards of songs and of points share one address. The fields of a request tell the server which board is meant.
    template<class T> void AskBoard(AppHttpClient::Queries queries, Success<T> onSuccess, Failed onFailed);
    template<class R, class T> void TellBoard(const R& request, Success<T> onSuccess, Failed onFailed);
};

} // namespace rvx
