/// A backup that the server has sent. All of it is checked before any value is restored.
#pragma once

#include "game/data/BackupData.h"

#include <vector>

namespace engine {
class Settings;
}

namespace rvx {

struct RestoreDataResponse {
    void Describe(engine::Describer&);
    std::vector<BackupData> backupDatas;

    /// Restores the backup. If a single entry is damaged or may not be restored, changes nothing and returns false.
    bool Restore(bool isOfThisDevice = false) const;
    static bool CanTake(const BackupData& entry);
};

/// Removes from a copy of the settings the values that are better now, such as scores, and combines its lists with the
/// current ones.
void JoinWithStored(engine::Settings& copy);

} // namespace rvx
