/// An object or a data asset in a bundle on a content server. There is no service that fetches bundles yet: until then
/// every load ends like a failed download, and nothing is cached.
#pragma once

#include "game/content/loading/LoadableResource.h"

#include <string>

namespace rvx {

class AssetBundleDownloadResource : public ILoadableResource {
public:
    /// Cached for as long as song lists are.
    AssetBundleDownloadResource(std::string url, std::string assetName, bool ignoreCacheExpired,
                                bool needDownloadBeforeLoad);
    AssetBundleDownloadResource(std::string url, std::string assetName, bool ignoreCacheExpired,
                                bool needDownloadBeforeLoad, int numCachedHours);

    const std::string& Url() const { return url; }
    const std::string& AssetName() const { return assetName; } ///< a part of the asset's path in the bundle
    bool IsCached() const { return false; }

    engine::Routine LoadAs(const engine::ClassInfo* type, Succeeded onSuccess, Failed onFailed) override;

private:
    std::string url, assetName;
    bool ignoreCacheExpired;
    bool needDownloadBeforeLoad; ///< else only what is cached
    int numCachedHours;
};

} // namespace rvx
