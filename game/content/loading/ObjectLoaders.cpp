/*
 * Finds single templates in the built-in content or in a delivered bundle. Each loader only
 * implements Find, which returns at once. The shared LoadAs turns its answer into the callbacks
 * and the final item that callers of a load expect.
 */
#include "game/content/loading/ObjectLoaders.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/scene/Resources.h"
#include "game/data/DebugLog.h"

namespace rvx {

using namespace engine;

Routine ObjectLoader::LoadAs(const ClassInfo* type, Succeeded onSuccess, Failed onFailed)
{
    LoadedAssetResult result{Find(), {}};
    if (!result.Value) {
        if (onFailed)
            onFailed();
        co_yield LoadYieldMarker();
        co_return;
    }
    // The template exists but lacks the component. This is still reported as a success with a null
    // `Value`, so a ResourceLoadQueue stops here and doesn't try its next loader.
    if (type && !result.Value->Get(*type))
        result.Value.Reset();
    if (onSuccess)
        onSuccess(result);
    co_yield result;
}

Ref<Object> ResourceObjectLoader::Find() const
{
    DebugLog::Log("START LOAD OBJECT FROM RESOUCE: {}", resourcePath);
    // The path may come from a downloaded list of singers or looks.
    Ref<Object> found = Package::IsOpenTemplate(resourcePath) ? Resources::Template(resourcePath) : Ref<Object>();
    if (!found)
        LogError("Couldn't not load object from {}", resourcePath);
    return found;
}

StreamingAssetBundleLoader StreamingAssetBundleLoader::CreateFromStreamingAssets(const std::string& fileName,
                                                                                 std::string assetName)
{
    const Result<std::string> path = JoinInside(GetFolders().streaming, fileName);
    // An empty name or a path that JoinInside rejects becomes an empty `bundleUrl`, for which Find
    // returns null.
    return {fileName.empty() || !path ? "" : *path, std::move(assetName)};
}

Ref<Object> StreamingAssetBundleLoader::Find() const
{
    if (bundleUrl.empty())
        return {};
    DebugLog::Log("START LOAD OBJECT FROM STREAMING ASSET: {}", bundleUrl);
    const Result<BundleRef> opened = Bundles::Open(bundleUrl);
    const std::shared_ptr<Package> bundle = opened ? opened->lock() : nullptr;
    if (!bundle)
        return {};
    const std::string path = FindInBundle(*bundle, assetName, ".template");
    return path.empty() ? Ref<Object>() : bundle->Template(path);
}

Ref<Object> ResourceLoadItem::Find() const
{
    DebugLog::Log("START LOAD BUNDLE FROM GG DELIVERY: {}, {}", bundleName, assetName);
    return {};
}

// Ignores case in the name but not in the extension. For example, "pip" and ".template" find
// "cast/Pip.template" and return "cast/Pip", with the spelling of the bundle. An empty name
// matches the first file with the extension.
std::string FindInBundle(const Package& bundle, const std::string& assetName, std::string_view extension)
{
    for (const std::string& name : Bundles::Names(bundle))
        if (name.ends_with(extension) && ToLower(name).find(ToLower(assetName)) != name.npos)
            return name.substr(0, name.size() - extension.size());
    return "";
}

} // namespace rvx
