/// What comes back from the server. It is looked through whole before any of it counts.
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

    /// All or nothing: false, and nothing is written, when one entry is damaged or none of the player's business.
    bool Restore(bool isOfThisDevice = false) const;
    static bool CanTake(const BackupData& entry);
};

/// Leaves of a copy of the settings what may take the place of the present ones: the better score stays here, too.
void JoinWithStored(engine::Settings& copy);

} // namespace rvx
