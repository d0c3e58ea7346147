/// Moves the player's progress to the server and back, under an id that opens it to whoever knows it: the id stands in
/// no log. "BACKUPURL" and "BACKUPKEY" of the configuration lead there.
#pragma once

#include "game/online/RequestService.h"
#include "game/online/ServerInterface.h"

namespace rvx {

/// One of the two calls comes for each request, in a later frame.
class IBackupClient : public ServerInterface<IBackupClient> {
public:
    /// What the server has taken is gone from this device before `onSuccess`.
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
};

} // namespace rvx
