/// What comes back from the server. It is looked through whole before any of it counts.
#pragma once

#include "game/data/BackupData.h"

#include <vector>

namespace rvx {

struct RestoreDataResponse {
    void Describe(engine::Describer&);
    std::vector<BackupData> backupDatas;

    /// All or nothing: false, and nothing is written, when one entry is damaged or none of the player's business.
    bool Restore(bool isOfThisDevice = false) const;
    static bool CanTake(const BackupData& entry);
};

} // namespace rvx
