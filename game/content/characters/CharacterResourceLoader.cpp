/*
 * Pairs a chosen character with the default id of its role, and turns its loading into a routine
 * that ends without a result on failure. The three factories differ only in that id.
 */
#include "game/content/characters/CharacterResourceLoader.h"

#include "game/content/characters/CharacterGif.h"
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

// Static and with the resource by value, so the routine keeps the character alive even if the
// loader is gone.
engine::Routine CharacterResourceLoader::Load(ResourceRef resource, engine::Ref<engine::Component> host)
{
    if (resource->IsGifCharacter() && !resource->IsDownloaded()) {
        co_await CharacterGif::DownloadPictures(resource->gifCharacterData);
        // Other pictures may be missing, but without an idle pose the load ends here.
        if (!resource->gifCharacterData->HasIdlePose())
            co_return;
    }
    engine::Routine load = resource->LoadRoutine(host);
    while (load.Step()) {
        const engine::Item item = load.Current();
        // The marker stands for a failed load and isn't passed on to the caller.
        if (item.As<LoadYieldMarker>())
            co_return;
        co_yield item;
    }
}

} // namespace rvx
