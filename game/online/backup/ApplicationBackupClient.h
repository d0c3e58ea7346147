/// Moves the player's progress to the server and back. Anybody who knows the id of a backup can load it, so the id must
/// not be logged. The address and key of the server are "BACKUPURL" and "BACKUPKEY" of the configuration.
#pragma once

#include "game/online/RequestService.h"
#include "game/online/ServerInterface.h"

namespace rvx {

struct RestoreDataResponse;

/// Each request calls either `onSuccess` or `onFailed`, in a later frame. If the configuration allows no requests,
/// calls neither.
class IBackupClient : public ServerInterface<IBackupClient> {
public:
    /// After the server has stored the progress, deletes it from this device, and then calls `onSuccess`.
    virtual void Backup(const std::string& backupDataId, std::function<void(const GeneralResponse&)> onSuccess,
                        std::function<void()> onFailed) = 0;
    virtual void Restore(const std::string& backupDataId, std::function<void()> onSuccess,
                         std::function<void()> onFailed) = 0;
};

class ApplicationBackupClient : public RequestServiceBase, public IBackupClient {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { current = this; }

    void Backup(const std::string& backupDataId, std::function<void(const GeneralResponse&)> onSuccess,
                std::function<void()> onFailed) override;
    void Restore(const std::string& backupDataId, std::function<void()> onSuccess,
                 std::function<void()> onFailed) override;

private:
    void Ask(const std::string& backupDataId, OnSuccess<RestoreDataResponse> take, std::function<void()> onFailed);
};

} // namespace rvx
