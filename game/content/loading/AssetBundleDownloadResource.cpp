/*
 * Gets one template or data asset out of a bundle file. LoadAs obtains the bundle through
 * CachedFileLoader, from the server or only from the cache, and passes on the waits. Take then
 * finds the asset in the bundle and writes it into a shared result. LoadAs reports that result
 * twice, first through a callback and then as the last item of the routine.
 */
#include "game/content/loading/AssetBundleDownloadResource.h"

#include "engine/graphics/PictureMemory.h"
#include "engine/object/Component.h"
#include "engine/scene/Preload.h"
#include "game/content/downloads/CachedFileLoader.h"
#include "game/content/loading/ObjectLoaders.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

AssetBundleDownloadResource::AssetBundleDownloadResource(std::string url, std::string assetName,
                                                         bool ignoreCacheExpired, bool needDownloadBeforeLoad)
    : AssetBundleDownloadResource(std::move(url), std::move(assetName), ignoreCacheExpired, needDownloadBeforeLoad,
                                  GameConfig::NUM_HOUR_EXPIRE_SONGDATA, false)
{}

AssetBundleDownloadResource::AssetBundleDownloadResource(std::string url, std::string assetName,
                                                         bool ignoreCacheExpired, bool needDownloadBeforeLoad,
                                                         int numCachedHours, bool isAwaited)
    : url(std::move(url)), assetName(std::move(assetName)), ignoreCacheExpired(ignoreCacheExpired),
      needDownloadBeforeLoad(needDownloadBeforeLoad), numCachedHours(numCachedHours), isAwaited(isAwaited)
{}

bool AssetBundleDownloadResource::IsCached() const { return CachedFileLoader::HasValidCache(url, numCachedHours); }

Routine AssetBundleDownloadResource::LoadAs(const ClassInfo* type, Succeeded onSuccess, Failed onFailed)
{
    DebugLog::Log("START LOAD BUNDLE FROM URL: {}, {} ignoreCacheExpired: {} needDownloadBeforeLoad: {} "
                  "numCachedHours: {}",
                  url, assetName, ignoreCacheExpired, needDownloadBeforeLoad, numCachedHours);
    BundleRef bundle;
    // An empty name must not get as far as FindInBundle, where it would match the first file with
    // the right extension. If either text is empty, `bundle` stays expired and the load fails
    // below.
    if (!url.empty() && !assetName.empty()) {
        Routine load = needDownloadBeforeLoad
                           ? CachedFileLoader::DownloadAssetBundle(url, numCachedHours, isAwaited)
                           : CachedFileLoader::LoadCachedAssetBundle(url, ignoreCacheExpired, numCachedHours);
        // The waits go on to the caller. The last item stays readable after the loop and carries
        // the bundle if the load succeeded.
        while (load.Step())
            co_yield load.Current();
        if (const AssetBundleHandle* handle = load.Current().As<AssetBundleHandle>())
            bundle = handle->AssetBundle;
    }
    auto result = std::make_shared<LoadedAssetResult>();
    co_await Take(bundle, type, result);
    if (result->Value || result->Asset) {
        // A template without the requested component still counts as a success, but with a null
        // `Value`. onFailed is only for the case that nothing was found.
        if (type && result->Value && !result->Value->Get(*type))
            result->Value.Reset();
        if (onSuccess)
            onSuccess(*result);
        co_yield *result;
        co_return;
    }
    DebugLog::Log("Couldn't load pack {} : {} from {}", assetName, url, needDownloadBeforeLoad ? "server" : "cache");
    if (onFailed)
        onFailed();
    co_yield LoadYieldMarker();
}

/// Limits the memory for pictures in bundles that contain only lists, because lists stay loaded until the program ends.
/// All lists in a bundle share this limit. Bundles with templates need a higher one.
static void BoundPicturesOfList(Package& bundle)
{
    // An empty name matches every path, so an empty answer means that the bundle has no template
    // at all.
    if (!bundle.pictureRoom->IsForIcons() && FindInBundle(bundle, "", ".template").empty())
        bundle.pictureRoom = PictureMemory::ForIcons();
}

Routine AssetBundleDownloadResource::Take(BundleRef bundle, const ClassInfo* type,
                                          std::shared_ptr<LoadedAssetResult> result) const
{
    // The reference is weak and is locked anew for each use. During the wait only the request is
    // held, not the bundle.
    if (bundle.expired())
        co_return;
    // Without a type, or with a component type, a template is loaded. Any other type means a data
    // asset.
    if (type && !type->IsA(ClassOf<Component>())) { // a data asset
        // Comes before the request, so that the limit is already set when the asset is loaded.
        BoundPicturesOfList(*bundle.lock());
        const auto request = bundle.lock()->LoadAsync<Asset>(FindInBundle(*bundle.lock(), assetName, ".asset"));
        co_await request;
        result->Asset = request->Get();
    } else {
        const auto request = bundle.lock()->LoadAsync<Object>(FindInBundle(*bundle.lock(), assetName, ".template"));
        co_await request;
        result->Value = request->Get();
    }
}

} // namespace rvx
