/// Requests players' best results from the server, and sends those of this player. Also sends the player's picture.
#pragma once

#include "engine/graphics/Texture.h"
#include "game/online/LeaderboardApiClient.h"
#include "game/online/PlayerInfoClient.h"

namespace rvx {

struct ApiTaskRequest : ExtendedRequest {
    ApiTaskRequest(std::string fileName, std::shared_ptr<engine::Texture> avatar)
        : fileName(std::move(fileName)), avatar(std::move(avatar))
    {}
    std::string fileName;
    std::shared_ptr<engine::Texture> avatar;
};

class CloudApiClient : public RequestServiceBase, public IPlayerInfoClient {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { current = this; }

    void GetPlayerInfo(const std::string& playerId, std::function<void(const Rows&)> onSuccess,
                       std::function<void()> onFailed) override;
    void PostPlayerInfo(const PlayerInfoRowData& row, std::function<void()> onSuccess,
                        std::function<void()> onFailed) override;
    void GetSongPoints(const std::string& playerId, std::function<void(const ListPlayerPPData&)> onSuccess,
                       std::function<void()> onFailed) override;

    /// Sends the picture as a JPEG, even if the configuration allows no requests. Calls either `onSuccess` or
    /// `onFailed`.
    void UploadAvatar(ApiTaskRequest request, OnSuccess<ApiStatusRecord> onSuccess, OnFailed onFailed);

private:
    static engine::Routine Upload(ApiTaskRequest request, Place place, OnSuccess<ApiStatusRecord> onSuccess,
                                  OnFailed onFailed);
};

} // namespace rvx
