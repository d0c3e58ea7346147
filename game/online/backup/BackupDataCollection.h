/// The player's progress that belongs in a backup, and the request that sends it to the server.
#pragma once

#include "game/data/BackupData.h"
#include "game/online/RequestService.h"

namespace rvx {

struct BackupDataCollection : ExtendedRequest {
    explicit BackupDataCollection(std::string backupDataId = "") : backupDataId(std::move(backupDataId)) {}
    void Describe(engine::Describer&);

    std::vector<BackupData> backupDatas;
    std::string backupDataId;

    void Collect();
    /// Deletes from this device what was sent. Values that have changed since then stay, because the server doesn't
    /// have them.
    void DeleteAllStored() const;
};

} // namespace rvx
