/// A backup that the server has sent. All of it is checked before any value is restored.
#pragma once

#include "game/data/BackupData.h"

#include <vector>

namespace rvx {

struct RestoreDataResponse {
    /// A backup that doesn't exist has an empty list. An answer without the list comes from another server.
    static constexpr const char* Essential = "backupDatas";

    void Describe(engine::Describer&);
    std::vector<BackupData> backupDatas;

    /// Combines the backup with the progress of this device. If a single entry is damaged or may not be restored,
    /// changes nothing and returns false.
    bool Restore() const;
    /// Returns the values of the backup, with a ledger. Leaves out those that can't be restored, and those that belong
    /// to a device: backups of earlier versions contain some.
    engine::Settings Progress() const;
    static bool CanTake(const BackupData& entry);
};

} // namespace rvx
