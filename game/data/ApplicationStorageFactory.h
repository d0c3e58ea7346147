/// All storages: `ApplicationStorageFactory::Instance().PlayerSettingStorage.GetPlayerName()`.
/// A new one gets a member here, and a place in EnumerateStorages.
#pragma once

#include "game/core/files/FileStorage.h"
#include "game/data/GameModeStorage.h"
#include "game/data/PlayerSettingStorage.h"

namespace rvx {

class ApplicationStorageFactory {
public:
    static ApplicationStorageFactory& Instance();

    rvx::PlayerSettingStorage PlayerSettingStorage;
    rvx::GameModeStorage GameModeStorage;
    FileStorage DeviceStorage; ///< files; not asked by backups

    /// Those that backups ask, in the order of the backup's entries.
    std::vector<const NonVolatineStorage*> EnumerateStorages() const;

private:
    ApplicationStorageFactory() = default;
};

} // namespace rvx
