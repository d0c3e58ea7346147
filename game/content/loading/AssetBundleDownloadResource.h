/// A template or a data asset in a bundle on a content server.
#pragma once

#include "engine/scene/Bundles.h"
#include "game/content/loading/LoadableResource.h"

#include <string>

namespace rvx {

class AssetBundleDownloadResource : public ILoadableResource {
public:
    /// A list: cached for as long as those of songs are, and nobody waits for it.
    AssetBundleDownloadResource(std::string url, std::string assetName, bool ignoreCacheExpired,
                                bool needDownloadBeforeLoad);
    AssetBundleDownloadResource(std::string url, std::string assetName, bool ignoreCacheExpired,
                                bool needDownloadBeforeLoad, int numCachedHours, bool isAwaited = true);

    const std::string& Url() const { return url; }
    const std::string& AssetName() const { return assetName; } ///< a part of the asset's path in the bundle
    bool IsCached() const;

    /// Its bundle stays open, so that a second load costs nothing. A template goes with it: when the scene has ended,
    /// or when a newer file has come. Data assets and pictures stay with who holds them.
    engine::Routine LoadAs(const engine::ClassInfo* type, Succeeded onSuccess, Failed onFailed) override;

private:
    engine::Routine Take(engine::BundleRef bundle, const engine::ClassInfo* type,
                         std::shared_ptr<LoadedAssetResult> result) const;

    std::string url, assetName;
    bool ignoreCacheExpired;
    bool needDownloadBeforeLoad; ///< else only what is cached
    int numCachedHours;
    bool isAwaited;
};

} // namespace rvx
