/*
 * Fetches a character in one of two ways: GIF characters get their pictures downloaded, others run
 * their normal load routine, whose steps are passed on to the caller.
 */
#include "game/content/characters/CharacterFetching.h"

#include "game/content/characters/CharacterGif.h"

namespace rvx {

using namespace engine;

Routine FetchCharacter(AssetRef<CharacterResource> character, Ref<Component> host, std::shared_ptr<bool> isThere)
{
    if (character->IsGifCharacter()) {
        co_await CharacterGif::DownloadPictures(character->gifCharacterData);
        *isThere = character->IsDownloaded();
        co_return;
    }
    // The routine is stepped by hand instead of awaited, so that each value can be checked for a
    // loaded asset. Without one, isThere keeps the value that the caller gave it.
    Routine load = character->LoadRoutine(host);
    while (load.Step()) {
        if (load.Current().As<LoadedAssetResult>())
            *isThere = true;
        co_yield load.Current();
    }
}

} // namespace rvx
