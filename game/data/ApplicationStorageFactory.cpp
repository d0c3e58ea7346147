#include "game/data/ApplicationStorageFactory.h"

namespace rvx {

ApplicationStorageFactory& ApplicationStorageFactory::Instance()
{
    static ApplicationStorageFactory instance;
    return instance;
}

std::vector<const NonVolatineStorage*> ApplicationStorageFactory::EnumerateStorages() const
{
    return {&ChallengeStorage,  &AchievementStorage, &AdsBannerStorage, &PlayerSettingStorage,
            &CloudAssetStorage, &GameIntroStorage,   &GameModeStorage};
}

} // namespace rvx
