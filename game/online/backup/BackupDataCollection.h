/// The player's progress that belongs in a backup, and the request that sends it to the server.
#pragma once

#include "game/data/BackupData.h"
#include "game/online/RequestService.h"

namespace rvx {

struct RestoreDataResponse;

struct BackupDataCollection : ExtendedRequest {
    explicit BackupDataCollection(std::string backupDataId = "") : backupDataId(std::move(backupDataId)) {}
    void Describe(engine::Describer&);

    std::vector<BackupData> backupDatas;
    std::string backupDataId;

    /// Collects the progress of this device.
    void Collect();
    /// Combines the collected progress with that of the earlier backup, which the new one replaces. Returns false if
    /// the ledger can't be saved: then the backup must not be sent, because its counts would later be added twice.
    bool Join(const RestoreDataResponse& earlier);
    /// Deletes the collected progress from this device. Values that have changed since then stay, because the server
    /// doesn't have them.
    void DeleteAllStored() const;

private:
    engine::Settings collected;
};

} // namespace rvx
