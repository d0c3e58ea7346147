#include "game/content/characters/CharacterResourceLoader.h"

#include "game/data/PlayerSettingStorage.h"
#include "game/progress/IncreaseCoinSkill.h"

namespace rvx {

CharacterLoaderRef CharacterResourceLoader::ForBoyfriend(ResourceRef resource)
{
    return CharacterLoaderRef(
        new CharacterResourceLoader(std::move(resource), PlayerSettingStorage::DefaultBoyfriendId));
}

CharacterLoaderRef CharacterResourceLoader::ForGirlfriend(ResourceRef resource)
{
    return CharacterLoaderRef(
        new CharacterResourceLoader(std::move(resource), PlayerSettingStorage::DefaultGirlfriendId));
}

CharacterLoaderRef CharacterResourceLoader::ForOpponent(ResourceRef resource)
{
    return CharacterLoaderRef(
        new CharacterResourceLoader(std::move(resource), PlayerSettingStorage::DefaultOpponentId));
}

int CharacterResourceLoader::CoinMultiplier() const
{
    for (const engine::AssetRef<BaseSkill>& skill : Skills())
        if (auto coins = std::dynamic_pointer_cast<IncreaseCoinSkill>(skill))
            return coins->XTimes();
    return 1;
}

engine::Routine CharacterResourceLoader::Load(ResourceRef resource, engine::Ref<engine::Component> host)
{
    engine::Routine load = resource->LoadRoutine(host);
    while (load.Step()) {
        const engine::Item item = load.Current();
        if (item.As<LoadYieldMarker>())
            co_return;
        co_yield item;
    }
}

} // namespace rvx
