#include "game/online/backup/ApplicationBackupClient.h"

#include "engine/app/Device.h"
#include "engine/object/Describe.h"
#include "game/data/PlayerSettingStorage.h"
#include "game/data/StoredKey.h"
#include "game/online/backup/BackupDataCollection.h"
#include "game/online/backup/RestoreDataResponse.h"

namespace rvx {

using namespace engine;

DESCRIBE(ApplicationBackupClient) { BASES(RequestServiceBase) }

static void Call(const std::function<void()>& callback)
{
    if (callback)
        callback();
}

void ApplicationBackupClient::Backup(const std::string& backupDataId,
                                     std::function<void(const GeneralResponse&)> onSuccess,
                                     std::function<void()> onFailed)
{
    auto sent = std::make_shared<BackupDataCollection>(backupDataId);
    sent->Collect();
    const Place place = Find("BACKUP");
    OnSuccess<GeneralResponse> take = [sent, onSuccess, onFailed](const GeneralResponse& answer) {
        if (!answer.success)
            return Call(onFailed);
        sent->DeleteAllStored();
        if (onSuccess)
            onSuccess(answer);
    };
    SendRequest(AppHttpClient::Post(place.url + "/backup", *sent, place.headers), std::move(take), onFailed);
}

void ApplicationBackupClient::Restore(const std::string& backupDataId, std::function<void()> onSuccess,
                                      std::function<void()> onFailed)
{
    const Place place = Find("BACKUP");
    const AppHttpClient::Queries queries = {
        {"backupDataId", backupDataId}, {"deviceId", Device::Id()}, {"os", ExtendedRequest().os}};
    const bool isOwn = backupDataId == StoredText(PlayerSettingStorage::BackupDataIdKey);
    OnSuccess<RestoreDataResponse> take = [isOwn, onSuccess, onFailed](const RestoreDataResponse& answer) {
        Call(answer.Restore(isOwn) ? onSuccess : onFailed);
    };
    SendRequest(AppHttpClient::Get(place.url + "/restore", place.headers, queries), std::move(take), onFailed);
}

} // namespace rvx
