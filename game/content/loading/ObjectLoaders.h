/// Loaders of one template, each from one kind of place. They have it within their first step.
#pragma once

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

} // namespace rvx
