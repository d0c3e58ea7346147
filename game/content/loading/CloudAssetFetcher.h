/// Loads lists of singers and looks, which are data assets in bundles on a content server. Does nothing if the address
/// is empty. Otherwise the routine yields its result like every load (LoadableResource.h).
#pragma once

#include "game/content/loading/CloudAssetResource.h"
#include "game/content/loading/LoadableResource.h"

#include <string>

namespace rvx {

class CloudAssetFetcher {
public:
    using Succeeded = ILoadableResource::Succeeded;
    using Failed = ILoadableResource::Failed;

    /// Loads only the copy that was downloaded before, however old it is.
    template<class T>
    static engine::Routine Load(std::string url, std::string assetName, Succeeded onSuccess = {}, Failed onFailed = {})
    {
        return Fetch(url, assetName, &engine::ClassOf<T>(), false, std::move(onSuccess), std::move(onFailed));
    }
    /// Loads the copy if it is new enough, else downloads a newer one. If `breakWhenHaveCached` is true, ignores a new
    /// copy, because the caller has already loaded it.
    template<class T>
    static engine::Routine LoadCollection(std::string url, std::string assetName, bool breakWhenHaveCached,
                                          Succeeded onSuccess = {}, Failed onFailed = {})
    {
        if (breakWhenHaveCached && HasNewCopy(url))
            return {};
        return Fetch(url, assetName, &engine::ClassOf<T>(), true, std::move(onSuccess), std::move(onFailed));
    }
    static void DeleteCachedAsset(ICloudAssetResource& resource);

private:
    static bool HasNewCopy(const std::string& url);
    static engine::Routine Fetch(std::string url, std::string assetName, const engine::ClassInfo* type, bool isDownload,
                                 Succeeded onSuccess, Failed onFailed);
};

} // namespace rvx
