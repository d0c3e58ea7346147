/*
 * Moves progress over two routes of one server: a GET of /restore and a POST to /backup. Both
 * public methods begin with the GET in Ask. Restore applies the answer to this device, while
 * Backup joins it with the collected progress and posts the result. Progress is deleted here only
 * after the answer to the post reports success.
 */
#include "game/online/backup/ApplicationBackupClient.h"

#include "engine/app/Device.h"
#include "engine/object/Describe.h"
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

void ApplicationBackupClient::Ask(const std::string& backupDataId, OnSuccess<RestoreDataResponse> take,
                                  std::function<void()> onFailed)
{
    const Place place = Find("BACKUP");
    const AppHttpClient::Queries queries = {
        {"backupDataId", backupDataId}, {"deviceId", Device::Id()}, {"os", ExtendedRequest().os}};
    SendRequest(AppHttpClient::Get(place.url + "/restore", place.headers, queries), std::move(take), onFailed);
}

/// Asks for the earlier backup first, because the new one replaces it.
void ApplicationBackupClient::Backup(const std::string& backupDataId,
                                     std::function<void(const GeneralResponse&)> onSuccess,
                                     std::function<void()> onFailed)
{
    // Shared, because the callbacks of both requests need the collection after this method has
    // returned.
    auto sent = std::make_shared<BackupDataCollection>(backupDataId);
    sent->Collect();
    OnSuccess<GeneralResponse> finish = [sent, onSuccess, onFailed](const GeneralResponse& answer) {
        // An answer can arrive and still report failure. Then the progress stays on this device.
        if (!answer.success)
            return Call(onFailed);
        sent->DeleteAllStored();
        if (onSuccess)
            onSuccess(answer);
    };
    OnSuccess<RestoreDataResponse> send = [this, sent, finish, onFailed](const RestoreDataResponse& earlier) {
        if (!sent->Join(earlier))
            return Call(onFailed);
        const Place place = Find("BACKUP");
        // Join has just rewritten the entries of `sent`, so the post can't be built earlier.
        SendRequest(AppHttpClient::Post(place.url + "/backup", *sent, place.headers), finish, onFailed);
    };
    Ask(backupDataId, std::move(send), onFailed);
}

void ApplicationBackupClient::Restore(const std::string& backupDataId, std::function<void()> onSuccess,
                                      std::function<void()> onFailed)
{
    OnSuccess<RestoreDataResponse> take = [onSuccess, onFailed](const RestoreDataResponse& answer) {
        // An empty backup counts as failed. One that this device already continues counts as
        // success, although nothing changes.
        Call(answer.Restore() ? onSuccess : onFailed);
    };
    Ask(backupDataId, std::move(take), onFailed);
}

} // namespace rvx
