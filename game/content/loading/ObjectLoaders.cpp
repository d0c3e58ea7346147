#include "game/content/loading/ObjectLoaders.h"

#include "engine/base/Log.h"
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
    if (type && !result.Value->Get(*type))
        result.Value.Reset();
    if (onSuccess)
        onSuccess(result);
    co_yield result;
}

Ref<Object> ResourceObjectLoader::Find() const
{
    DebugLog::Log("START LOAD OBJECT FROM RESOUCE: {}", resourcePath);
    Ref<Object> found = Resources::Template(resourcePath);
    if (!found)
        LogError("Couldn't not load object from {}", resourcePath);
    return found;
}

Ref<Object> ResourceLoadItem::Find() const
{
    DebugLog::Log("START LOAD BUNDLE FROM GG DELIVERY: {}, {}", bundleName, assetName);
    return {};
}

} // namespace rvx
