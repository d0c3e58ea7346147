/// The interface of everything that can be loaded: built in, delivered by a store, or downloaded. The routine of a load
/// yields the result as an item. A caller that steps the routine must yield all other items itself, because these are
/// waits.
///
///     Routine load = resource->LoadRoutine(this);
///     while (load.Step()) {
///         if (auto* result = load.Current().As<LoadedAssetResult>())
///             Use(result->Get<Character>());
///         co_yield load.Current();
///     }
#pragma once

#include "engine/object/Asset.h"
#include "engine/object/Object.h"
#include "engine/object/Routine.h"

#include <functional>

namespace rvx {

/// The item that a successful load yields.
struct LoadedAssetResult {
    /// The template, which must be copied before use. Null if it doesn't have the requested component.
    engine::Ref<engine::Object> Value;
    engine::AssetRef<engine::Asset> Asset; ///< for loads of data assets

    /// Returns a component of the template, or the data asset. Returns null if there is none of this type.
    template<class T> auto Get() const
    {
        if constexpr (std::is_base_of_v<engine::Asset, T>)
            return std::dynamic_pointer_cast<T>(Asset);
        else
            return Value ? Value->Get<T>() : engine::Ref<T>();
    }
};

/// The item that a failed load yields.
struct LoadYieldMarker {};

class ILoadableResource {
public:
    using Succeeded = std::function<void(const LoadedAssetResult&)>;
    using Failed = std::function<void()>;

    virtual ~ILoadableResource() = default;

    /// Calls onSuccess or onFailed, then yields a LoadedAssetResult or a LoadYieldMarker. The resource must exist until
    /// the routine ends.
    engine::Routine LoadObject(Succeeded onSuccess = {}, Failed onFailed = {})
    {
        return LoadAs(nullptr, std::move(onSuccess), std::move(onFailed));
    }
    /// Does the same for a template with this component, or for a data asset of this class.
    template<class T> engine::Routine Load(Succeeded onSuccess = {}, Failed onFailed = {})
    {
        return LoadAs(&engine::ClassOf<T>(), std::move(onSuccess), std::move(onFailed));
    }

    virtual engine::Routine LoadAs(const engine::ClassInfo* type, Succeeded onSuccess, Failed onFailed) = 0;
};

} // namespace rvx
