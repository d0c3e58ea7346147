/// Data assets in bundles on a content server: lists of singers and looks. Without an address nothing happens, else the
/// routine reports like every load (LoadableResource.h).
#pragma once

#include "game/content/loading/CloudAssetResource.h"
#include "game/content/loading/LoadableResource.h"

#include <string>

namespace rvx {

class CloudAssetFetcher {
public:
    using Succeeded = ILoadableResource::Succeeded;
    using Failed = ILoadableResource::Failed;

    /// Only what was downloaded before, however old.
    template<class T>
    static engine::Routine Load(std::string url, std::string assetName, Succeeded onSuccess = {}, Failed onFailed = {})
    {
        return Fetch(url, assetName, &engine::ClassOf<T>(), false, std::move(onSuccess), std::move(onFailed));
    }
    /// Asks the server unless the copy is new. Who has seen that copy already breaks off then.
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
