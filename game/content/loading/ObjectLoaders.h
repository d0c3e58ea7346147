/// Loaders for a single template, each from another source. They finish in their first step.
#pragma once

#include "engine/scene/Bundles.h"
#include "game/content/loading/LoadableResource.h"

#include <string>

namespace rvx {

class ObjectLoader : public ILoadableResource {
public:
    engine::Routine LoadAs(const engine::ClassInfo* type, Succeeded onSuccess, Failed onFailed) override;

protected:
    /// Returns null if the source doesn't contain the template.
    virtual engine::Ref<engine::Object> Find() const = 0;
};

/// Loads from the built-in content.
class ResourceObjectLoader : public ObjectLoader {
public:
    explicit ResourceObjectLoader(std::string resourcePath) : resourcePath(std::move(resourcePath)) {}
    const std::string& ResourcePath() const { return resourcePath; }

protected:
    engine::Ref<engine::Object> Find() const override;

private:
    std::string resourcePath;
};

/// Loads from a bundle among the delivered files. In debug mode, a character can be tested this way before it is built
/// in.
class StreamingAssetBundleLoader : public ObjectLoader {
public:
    /// Takes the full path of the bundle. Loads the first template whose path contains the name, ignoring upper and
    /// lower case.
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

/// Would load from a pack that an application store delivers. No such store is supported, so this always fails and the
/// next loader is tried.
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

/// Returns the first file in the bundle that has this extension and whose path contains the name. The result has no
/// extension. Returns "" if there is no such file.
std::string FindInBundle(const engine::Package& bundle, const std::string& assetName, std::string_view extension);

} // namespace rvx
