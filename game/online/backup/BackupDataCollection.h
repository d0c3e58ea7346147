/// All of the player's progress that belongs into a backup, and the request that carries it to the server.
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
    /// Takes from this device what has been sent. What has changed since then stays: the server doesn't have it.
    void DeleteAllStored() const;
};

} // namespace rvx
