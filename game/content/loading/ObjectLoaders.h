/// Loaders of one template, each from one kind of place. They have it within their first step.
#pragma once

#include "engine/scene/Bundles.h"
#include "game/content/loading/LoadableResource.h"

#include <string>

namespace rvx {

class ObjectLoader : public ILoadableResource {
public:
    engine::Routine LoadAs(const engine::ClassInfo* type, Succeeded onSuccess, Failed onFailed) override;

protected:
    /// None when the place doesn't have it.
    virtual engine::Ref<engine::Object> Find() const = 0;
};

/// From the built-in content.
class ResourceObjectLoader : public ObjectLoader {
public:
    explicit ResourceObjectLoader(std::string resourcePath) : resourcePath(std::move(resourcePath)) {}
    const std::string& ResourcePath() const { return resourcePath; }

protected:
    engine::Ref<engine::Object> Find() const override;

private:
    std::string resourcePath;
};

/// From a bundle among the delivered files. In debug mode a figure can be tried this way before it is built in.
class StreamingAssetBundleLoader : public ObjectLoader {
public:
    /// By the file's whole path. The template is the first one whose path holds the name, in any case.
    StreamingAssetBundleLoader(std::string bundleUrl, std::string assetName)
        : bundleUrl(std::move(bundleUrl)), assetName(std::move(assetName))
    {}
    static StreamingAssetBundleLoader CreateFromStreamingAssets(const std::string& fileName, std::string assetName);
    const std::string& AssetName() const { return assetName; }
    const std::string& BundleName() const { return bundleUrl; }

protected:
    engine::Ref<engine::Object> Find() const override;

private:
    std::string bundleUrl, assetName;
};

/// From packs that an application store delivers. No store does so here, so the next place has its turn.
class ResourceLoadItem : public ObjectLoader {
public:
    ResourceLoadItem(std::string assetName, std::string bundleName)
        : bundleName(std::move(bundleName)), assetName(std::move(assetName))
    {}
    const std::string& AssetName() const { return assetName; }
    const std::string& BundleName() const { return bundleName; }
    static bool IsDelivered(const std::string& /*assetName*/, const std::string& /*bundleName*/) { return false; }

protected:
    engine::Ref<engine::Object> Find() const override;

private:
    std::string bundleName, assetName;
};

/// The first file of this kind in a bundle whose path holds the name, without its extension; "" when there is none.
std::string FindInBundle(const engine::Package& bundle, const std::string& assetName, std::string_view extension);

} // namespace rvx
