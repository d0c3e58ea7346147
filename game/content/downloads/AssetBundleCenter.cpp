/*
 * Keeps a list of opened bundles by path, so that a second request for a path gets the bundle that
 * is already open. Both load methods search the list, open the file if necessary and give the
 * result to Keep. The references in the list can expire; such an entry counts as not open and is
 * filled again by the next load or removed when a scene ends. OnSceneLoaded must have marked an
 * entry before OnSceneUnloaded closes its bundle.
 */
#include "game/content/downloads/AssetBundleCenter.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/stage/PlayUnderWay.h"
#include "game/ui/loading/SceneLoading.h"

#include <algorithm>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(AssetBundleCenter) {}

Outcome CheckBundle(const std::string& file)
{
    Result<Archive> archive = OpenArchive(file);
    if (archive)
        return Done{};
    return Error{archive.Message()};
}

// The pointer leads into the vector, so it is only valid until an entry is added or removed. Don't
// hold it across a co_await.
AssetBundleCenter::LoadedAssetBundleEntry* AssetBundleCenter::Find(const std::string& path)
{
    auto found = std::ranges::find(assetBundleInfos, path, &LoadedAssetBundleEntry::AbsoluteLocalAssetPath);
    return found == assetBundleInfos.end() ? nullptr : &*found;
}

/// Stores an opened bundle. If it couldn't be opened, deletes the damaged download, so that the next try downloads it
/// again.
BundleRef AssetBundleCenter::Keep(const std::string& path, BundleRef bundle, bool isManualRelease,
                                  const std::string& scene)
{
    if (bundle.expired()) {
        // A file outside the persistent folder isn't a download that could be fetched again, so it
        // stays even if it can't be opened.
        if (FileExists(path) && IsInside(GetFolders().persistent, path))
            if (Outcome deleted = DeleteFile(path); !deleted)
                LogError("{}", deleted.Message());
    } else if (LoadedAssetBundleEntry* known = Find(path)) {
        // Only the reference is renewed. The entry keeps the scene and the release mode of its
        // first load.
        known->AssetBundle = bundle;
    } else {
        assetBundleInfos.push_back({path, bundle, isManualRelease, scene});
    }
    return bundle;
}

BundleRef AssetBundleCenter::LoadLocalAssetBundle(const std::string& absoluteLocalAssetPath, bool isManualRelease)
{
    if (const LoadedAssetBundleEntry* known = Find(absoluteLocalAssetPath); known && !known->AssetBundle.expired())
        return known->AssetBundle;
    const Result<BundleRef> opened = Bundles::Open(absoluteLocalAssetPath);
    return Keep(absoluteLocalAssetPath, opened ? *opened : BundleRef(), isManualRelease, World::Get().ActiveScene());
}

Routine AssetBundleCenter::LoadLocalAssetBundleAsync(std::string absoluteLocalAssetPath, bool isManualRelease,
                                                     std::string loadingText, Loaded onLoaded)
{
    // Read before the first wait, because another scene can be active when the bundle is open. The
    // bundle belongs to the scene that asked for it.
    const std::string scene = World::Get().ActiveScene();
    const LoadedAssetBundleEntry* known = Find(absoluteLocalAssetPath);
    BundleRef bundle = known ? known->AssetBundle : BundleRef();
    if (bundle.expired()) {
        const std::shared_ptr<BundleOpening> request = Bundles::OpenAsync(absoluteLocalAssetPath);
        while (!request->IsDone()) {
            if (!loadingText.empty())
                SceneLoading::Instance()->ShowCustomLoadingText(
                    fmt::format("{}...{}%", Translated(loadingText), int(request->Progress() * 100)));
            co_await NextFrame();
        }
        // Keep searches the list again, since it can have changed during the wait.
        bundle = Keep(absoluteLocalAssetPath, request->Get(), isManualRelease, scene);
    }
    // Also called if opening failed, then with an expired reference, so the callback has to check
    // it.
    if (onLoaded)
        onLoaded(bundle);
}

/// Keeps the templates during a play, because its stage and the player's looks still make copies of them.
void AssetBundleCenter::Forget(const std::string& absoluteLocalAssetPath)
{
    if (const LoadedAssetBundleEntry* known = Find(absoluteLocalAssetPath))
        Bundles::Close(known->AssetBundle, IsPlayUnderWay() ? Bundles::Loaded::Lives : Bundles::Loaded::Dies);
}

void AssetBundleCenter::OnSceneLoaded(std::string_view scene)
{
    for (LoadedAssetBundleEntry& entry : assetBundleInfos)
        if (entry.ActivatedScene == scene)
            entry.IsActivatedSceneLoaded = true;
}

void AssetBundleCenter::OnSceneUnloaded(std::string_view scene)
{
    for (const LoadedAssetBundleEntry& entry : assetBundleInfos)
        if (entry.ActivatedScene == scene && !entry.IsManualRelease && entry.IsActivatedSceneLoaded)
            Bundles::Close(entry.AssetBundle, Bundles::Loaded::Dies);
    // Runs after the loop, because erasing inside it would disturb the iteration. It also removes
    // entries whose bundles were closed elsewhere, for example by Forget.
    std::erase_if(assetBundleInfos, [](const LoadedAssetBundleEntry& entry) { return entry.AssetBundle.expired(); });
}

} // namespace rvx
