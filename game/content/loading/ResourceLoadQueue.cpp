/*
 * Runs loaders in order until one yields a LoadedAssetResult. TryInTurn joins their routines into
 * one, and Report turns the end of that routine into a callback for loads that run on the host.
 */
#include "game/content/loading/ResourceLoadQueue.h"

#include "engine/base/Log.h"
#include "game/data/DebugLog.h"

namespace rvx {

using namespace engine;

Routine ResourceLoadQueue::TryInTurn(Loaders loaders, const ClassInfo* type)
{
    for (const std::shared_ptr<ILoadableResource>& loader : loaders) {
        Routine load = loader->LoadAs(type, {}, {});
        while (load.Step()) {
            const Item item = load.Current();
            // The failure of one loader isn't the failure of the queue. Its marker is dropped, and
            // a single marker follows after the last loader.
            if (item.As<LoadYieldMarker>())
                continue;
            co_yield item;
            if (item.As<LoadedAssetResult>())
                co_return;
        }
    }
    LogInfo("LOAD OBJECT FAILED");
    co_yield LoadYieldMarker();
}

RoutineRef ResourceLoadQueue::Run(const ClassInfo* type, Succeeded onSuccess, Failed onFailed) const
{
    DebugLog::Log("START LOAD OBJECT: {}", loaders.size());
    return Start(host, Report(TryInTurn(loaders, type), std::move(onSuccess), std::move(onFailed)));
}

Routine ResourceLoadQueue::Report(Routine load, Succeeded onSuccess, Failed onFailed)
{
    while (load.Step()) {
        const Item item = load.Current();
        if (const LoadedAssetResult* result = item.As<LoadedAssetResult>()) {
            if (onSuccess)
                onSuccess(*result);
            // Returning here keeps onFailed for routines that end without a result.
            co_return;
        }
        if (!item.As<LoadYieldMarker>())
            co_yield item;
    }
    if (onFailed)
        onFailed();
}

} // namespace rvx
