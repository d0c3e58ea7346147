#include "game/content/characters/CharacterResourceLoader.h"

#include "game/data/PlayerSettingStorage.h"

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
