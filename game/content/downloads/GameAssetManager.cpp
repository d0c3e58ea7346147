/*
 * Holds the names of asset packs, and registers the bundles and pictures loaded from them by name.
 * The lists of names are described fields, while the two maps are filled at run time through the
 * Add methods. For each name the first entry stays, and a new picture is announced by an event.
 */
#include "game/content/downloads/GameAssetManager.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"

namespace rvx {

using namespace engine;

DESCRIBE(GameAssetManager)
{
    FIELDS(installtimeAssetPackNameList, fastfollowAssetPackNameList, ondemandAssetPackNameList)
    FIELDS(discreteAssetNameList, discreteAssetPackName)
}

Ref<GameAssetManager> GameAssetManager::Find()
{
    // The object is found by its name in the world, so renaming it in a scene breaks this.
    const Ref<Object> object = FindObject("GameAssetManager");
    const Ref<GameAssetManager> found = object ? object->Get<GameAssetManager>() : nullptr;
    if (!found)
        LogError("Failed to find GameAssetManager");
    return found;
}

/// Keeps this object when the scene changes, and destroys that of an earlier visit.
void GameAssetManager::OnCreated()
{
    // FindAll can also return this object, which must be spared. The newest object stays, with its
    // own lists and empty maps.
    for (const Ref<GameAssetManager>& other : FindAll<GameAssetManager>())
        if (other != this)
            Destroy(&other->GetObject());
    KeepAcrossScenes(&GetObject());
}

GameAssetManager::Names GameAssetManager::GetAssetPackNameList() const
{
    Names all;
    for (const Names* names : {&installtimeAssetPackNameList, &fastfollowAssetPackNameList, &ondemandAssetPackNameList})
        all.insert(all.end(), names->begin(), names->end());
    return all;
}

void GameAssetManager::AddAssetBundle(const std::string& name, BundleRef bundle)
{
    if (!AssetBundles.emplace(name, std::move(bundle)).second)
        LogError("There is a pack \"{}\" already", name);
}

void GameAssetManager::AddSpriteAsset(const std::string& name, SpriteRef sprite)
{
    // A picture whose name is taken is dropped, and the event isn't raised for it.
    if (!SpriteAssets.emplace(name, std::move(sprite)).second)
        return LogError("There is a picture \"{}\" already", name);
    NewSpriteEvent();
}

BundleRef GameAssetManager::GetAssetBundleForName(const std::string& name) const
{
    // Searches without adding, so an unknown name gives an empty reference and leaves no entry
    // behind.
    auto found = AssetBundles.find(name);
    return found == AssetBundles.end() ? BundleRef() : found->second;
}

} // namespace rvx
