/// The storages of the game: `ApplicationStorageFactory::Instance().PlayerSettingStorage.GetPlayerName()`.
/// To add a storage, add a member here.
#pragma once

#include "game/data/AchievementProgressStore.h"
#include "game/data/AdsBannerStorage.h"
#include "game/data/ChallengeStorage.h"
#include "game/data/CloudAssetStorage.h"
#include "game/data/GameIntroStorage.h"
#include "game/data/GameModeStorage.h"
#include "game/data/PlayerSettingStorage.h"
#include "game/data/files/FileStorage.h"

namespace rvx {

// Owns one object of each storage. They are created together and live until the program ends.
class ApplicationStorageFactory {
public:
    static ApplicationStorageFactory& Instance();

    // The prefix rvx:: is needed where a member has the same name as its type; without it, the
    // name would change its meaning inside the class.
    rvx::ChallengeStorage ChallengeStorage;
    AchievementProgressStore AchievementStorage;
    rvx::AdsBannerStorage AdsBannerStorage;
    rvx::PlayerSettingStorage PlayerSettingStorage;
    rvx::CloudAssetStorage CloudAssetStorage;
    rvx::GameIntroStorage GameIntroStorage;
    rvx::GameModeStorage GameModeStorage;
    FileStorage DeviceStorage;

private:
    // Private, so that other code has to use Instance().
    ApplicationStorageFactory() = default;
};

} // namespace rvx
