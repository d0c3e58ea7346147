/*
 * Exchanges rows of player info with the server of the song boards, fetches a player's points for
 * each song, and uploads the player's picture. The first two build their own requests and hand
 * them to `SendRequest`, while points go through `ILeaderboardClient::current`, which has to be
 * set by then. The upload doesn't use `SendRequest`: a coroutine sends a form, waits for the call,
 * and reads the answer itself.
 */
#include "game/online/CloudApiClient.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/online/PlayerPPManager.h"
#include "game/progress/PlayerInfoController.h"

namespace rvx {

using namespace engine;
using AppHttpClient::Queries;

DESCRIBE(CloudApiClient) { BASES(RequestServiceBase) }

void CloudApiClient::GetPlayerInfo(const std::string& playerId, std::function<void(const Rows&)> onSuccess,
                                   std::function<void()> onFailed)
{
    // If this is switched off, neither callback is called, so a caller mustn't wait for one.
    if (!PlayerInfoController::IsPlayerInfoCloudEnable())
        return;
    const Place place = Find(LeaderboardApiClient::SongBoards);
    const Queries queries = {{"leaderboardKey", PlayerInfoKeyRequest(playerId).leaderboardKey}};
    OnSuccess<PlayerInfoRowsResponse> take = [onSuccess](const PlayerInfoRowsResponse& answer) {
        // An empty `std::function` throws when it is called, so a caller who passes no `onSuccess`
        // depends on this test.
        if (onSuccess)
            onSuccess(answer.board);
    };
    SendRequest(AppHttpClient::Get(place.url + "/leaderboard", place.headers, queries), std::move(take),
                std::move(onFailed));
}

void CloudApiClient::PostPlayerInfo(const PlayerInfoRowData& row, std::function<void()> onSuccess,
                                    std::function<void()> onFailed)
{
    if (!PlayerInfoController::IsPlayerInfoCloudEnable())
        return;
    const Place place = Find(LeaderboardApiClient::SongBoards);
    // The number in the answer is dropped. The caller only learns that the row was accepted.
    OnSuccess<PlayerInfoIntResponse> take = [onSuccess](const PlayerInfoIntResponse&) {
        if (onSuccess)
            onSuccess();
    };
    SendRequest(AppHttpClient::Post(place.url + "/leaderboard", PlayerScoreRowRequest(row), place.headers),
                std::move(take), std::move(onFailed));
}

/// Stores the answer, so that the screen with these points has something to show at once.
void CloudApiClient::GetSongPoints(const std::string& playerId, std::function<void(const ListPlayerPPData&)> onSuccess,
                                   std::function<void()> onFailed)
{
    // The client must be tested before it is used below. The ranking must be tested too, because
    // `GetPlayerPPLeaderboard` drops a request without calling anyone when the ranking is off.
    // Here the caller gets `onFailed` instead.
    if (!ILeaderboardClient::current || !PlayerPPManager::IsPPRankingEnabled()) {
        if (onFailed)
            onFailed();
        return;
    }
    auto take = [playerId, onSuccess](const GetPlayerPPLeaderboardResponse& answer) {
        // Stored before `onSuccess` is called, so a callback that reads the cache finds this
        // answer. It is stored even if there is no callback.
        PlayerDataPrefs::SetSongPPLeaderboardCache(playerId, ToJson(answer));
        ListPlayerPPData points;
        for (const LeaderboardSongPP& song : answer.board)
            points.listPlayerPP.push_back({song.PlayerId(), ToInt(song.Score())});
        if (onSuccess)
            onSuccess(points);
    };
    ILeaderboardClient::current->GetPlayerPPLeaderboard(GetPlayerPPLeaderboardRequest(playerId), take,
                                                        std::move(onFailed));
}

// Pictures

void CloudApiClient::UploadAvatar(ApiTaskRequest request, OnSuccess<ApiStatusRecord> onSuccess, OnFailed onFailed)
{
    // `Upload` is static and takes its parameters by value, so the coroutine itself owns the
    // picture and the callbacks while it waits.
    Start(this, Upload(std::move(request), Find("AVATARUP"), std::move(onSuccess), std::move(onFailed)));
}

static HttpRequest MakeUpload(const ApiTaskRequest& request, std::string url, AppHttpClient::Headers headers)
{
    const std::vector<std::byte> picture =
        request.avatar ? request.avatar->Pixels().EncodeJpeg() : std::vector<std::byte>();
    // The length is passed because a JPEG contains zero bytes, at which a plain C string would
    // end.
    const std::string bytes(reinterpret_cast<const char*>(picture.data()), picture.size());
    return {.url = std::move(url),
            .method = "POST",
            .headers = std::move(headers),
            .form = {{"deviceId", request.deviceId, "", ""}, {"avatar", bytes, request.fileName, "image/jpeg"}}};
}

// `answer` stays empty if there is no picture, the call fails, or the text can't be read as a
// record. So all failures meet in the one test at the end.
Routine CloudApiClient::Upload(ApiTaskRequest request, Place place, OnSuccess<ApiStatusRecord> onSuccess,
                               OnFailed onFailed)
{
    std::optional<ApiStatusRecord> answer;
    if (request.avatar && !request.avatar->Pixels().Empty()) {
        const HttpCallRef call = SendHttp(MakeUpload(request, place.url + "/userAsset/avatar/file", place.headers));
        co_await call;
        // The outer `Result` tells whether the text could be read. The `optional` inside may still
        // be empty, which also counts as a failure.
        if (call->Result() == HttpResult::Success)
            if (Result<std::optional<ApiStatusRecord>> record = FromJson<ApiStatusRecord>(call->Text()))
                answer = *record;
    }
    // The second branch tests `answer` again. With a plain `else`, a successful upload without an
    // `onSuccess` would call `onFailed`.
    if (answer && onSuccess)
        onSuccess(*answer);
    else if (!answer && onFailed)
        onFailed();
}

} // namespace rvx
