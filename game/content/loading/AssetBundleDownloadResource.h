/// Loads a template or a data asset from a bundle on a content server.
#pragma once

#include "engine/scene/Bundles.h"
#include "game/content/loading/LoadableResource.h"

#include <string>

namespace rvx {

class AssetBundleDownloadResource : public ILoadableResource {
public:
    /// For lists. Their copies expire after the same time as song catalogues, and the player doesn't wait for the
    /// download.
    AssetBundleDownloadResource(std::string url, std::string assetName, bool ignoreCacheExpired,
                                bool needDownloadBeforeLoad);
    AssetBundleDownloadResource(std::string url, std::string assetName, bool ignoreCacheExpired,
                                bool needDownloadBeforeLoad, int numCachedHours, bool isAwaited = true);

    const std::string& Url() const { return url; }
    const std::string& AssetName() const { return assetName; } ///< a part of the asset's path in the bundle
    bool IsCached() const;

    /// Loads the asset. Its bundle stays open, so that a second load is fast. AssetBundleCenter closes it at the end of
    /// a scene, or when a newer file has arrived; its templates are usually destroyed then. Data assets and pictures
    /// stay as long as something refers to them.
    engine::Routine LoadAs(const engine::ClassInfo* type, Succeeded onSuccess, Failed onFailed) override;

private:
    engine::Routine Take(engine::BundleRef bundle, const engine::ClassInfo* type,
                         std::shared_ptr<LoadedAssetResult> result) const;

    std::string url, assetName;
    bool ignoreCacheExpired;
    bool needDownloadBeforeLoad; ///< if false, only a cached copy is loaded
    int numCachedHours;
    bool isAwaited;
};

} // namespace rvx
