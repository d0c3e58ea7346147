/// Tries several loaders for the same object, one after the other, until one succeeds.
///
///     ResourceLoadQueue::Create(host).Add(std::make_shared<ResourceObjectLoader>("cast/pip")).Load<Character>()
#pragma once

#include "game/content/loading/LoadableResource.h"

#include <memory>
#include <vector>

namespace rvx {

class ResourceLoadQueue {
public:
    using Succeeded = ILoadableResource::Succeeded;
    using Failed = ILoadableResource::Failed;

    static ResourceLoadQueue Create(engine::Ref<engine::Component> host) { return ResourceLoadQueue(host); }
    ResourceLoadQueue& Add(std::shared_ptr<ILoadableResource> loader)
    {
        loaders.push_back(std::move(loader));
        return *this;
    }

    /// Returns a routine for callers that step it themselves. It yields the waits of the loaders, then a
    /// LoadedAssetResult or a LoadYieldMarker. It doesn't need the queue any more.
    engine::Routine LoadObject() const { return TryInTurn(loaders, nullptr); }
    template<class T> engine::Routine Load() const { return TryInTurn(loaders, &engine::ClassOf<T>()); }

    /// Runs on the host, then calls onSuccess or onFailed. If the host is destroyed before that, calls neither, and the
    /// returned routine counts as done.
    engine::RoutineRef LoadObject(Succeeded onSuccess, Failed onFailed) const
    {
        return Run(nullptr, std::move(onSuccess), std::move(onFailed));
    }
    template<class T> engine::RoutineRef Load(Succeeded onSuccess, Failed onFailed) const
    {
        return Run(&engine::ClassOf<T>(), std::move(onSuccess), std::move(onFailed));
    }

private:
    using Loaders = std::vector<std::shared_ptr<ILoadableResource>>;

    explicit ResourceLoadQueue(engine::Ref<engine::Component> host) : host(host) {}
    static engine::Routine TryInTurn(Loaders loaders, const engine::ClassInfo* type);
    static engine::Routine Report(engine::Routine load, Succeeded onSuccess, Failed onFailed);
    engine::RoutineRef Run(const engine::ClassInfo* type, Succeeded onSuccess, Failed onFailed) const;

    Loaders loaders;
    engine::Ref<engine::Component> host;
};

} // namespace rvx
