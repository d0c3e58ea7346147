/*
 * Merges the collections of the three roles into one list, looks characters up by id, and starts
 * the routines that fetch a newer copy of the whole asset. Both routines leave the work to
 * CloudAssetFetcher and name the same address and asset, so they concern the same download.
 */
#include "game/content/characters/ResourceManager.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/content/CachedFilePath.h"
#include "game/content/loading/CloudAssetFetcher.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

DESCRIBE(ResourceManager)
{
    FIELDS(allCharacters, boyfriends, girlfriends, opponents, assetUrl)
    OPEN_CLASS()
}

std::vector<AssetRef<CharacterResource>> ResourceManager::SelectedCharacters() const
{
    std::vector<AssetRef<CharacterResource>> all;
    // The list works on the vector it is given: what AddRange adds has to end up in the returned
    // vector.
    CharacterResourceList list(all);
    if (boyfriends)
        list.AddRange(boyfriends->characterResources);
    // An id that is already listed is skipped, so someone who is both boyfriend and opponent keeps
    // the earlier place among the boyfriends.
    for (const CollectionRef& more : {girlfriends, opponents})
        if (more)
            for (const AssetRef<CharacterResource>& one : more->characterResources)
                if (one && !list.Find(one->Id()))
                    all.push_back(one);
    return all;
}

bool ResourceManager::HasCharacter(std::string_view characterId)
{
    return CharacterResourceList(allCharacters).Find(characterId) != nullptr;
}

void ResourceManager::AddCharacter(AssetRef<CharacterResource> resource)
{
    CharacterResourceList(allCharacters).AddUnique(std::move(resource), false);
}

static constexpr const char* BundleAssetName = "resourceManager";

Routine ResourceManager::DownloadCor()
{
    const std::string& url = GameConfig::CHARACTER_CLOUD_URL;
    if (url.empty())
        return {};
    LogInfo("DOWNLOAD CHARACTER: {}", url);
    return CloudAssetFetcher::LoadCollection<ResourceManager>(url, BundleAssetName, false);
}

Routine ResourceManager::LoadCor()
{
    // Unlike DownloadCor, this also needs IS_CALL_API_REQUEST to be at least 1.
    const bool isWanted = !GameConfig::CHARACTER_CLOUD_URL.empty() && GameConfig::IS_CALL_API_REQUEST >= 1;
    return isWanted ? CloudAssetFetcher::Load<ResourceManager>(GameConfig::CHARACTER_CLOUD_URL, BundleAssetName)
                    : Routine();
}

void ResourceManager::DeleteDownloadedAssetFile() { DeleteDownloadedFile(GameConfig::CHARACTER_CLOUD_URL); }

} // namespace rvx
