/// What can be loaded, from wherever it comes: built in, delivered by a store, or downloaded. Loads report by the items
/// of their routine, so whoever steps one hands on what it doesn't know.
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

/// The item of a load that succeeded.
struct LoadedAssetResult {
    engine::Ref<engine::Object> Value;     ///< a template: copy it. None when it lacks the component that was asked for
    engine::AssetRef<engine::Asset> Asset; ///< for loads of data assets

    /// A component of the template, or the data asset. None when it is something else.
    template<class T> auto Get() const
    {
        if constexpr (std::is_base_of_v<engine::Asset, T>)
            return std::dynamic_pointer_cast<T>(Asset);
        else
            return Value ? Value->Get<T>() : engine::Ref<T>();
    }
};

/// The item of a load that failed.
struct LoadYieldMarker {};

class ILoadableResource {
public:
    using Succeeded = std::function<void(const LoadedAssetResult&)>;
    using Failed = std::function<void()>;

    virtual ~ILoadableResource() = default;

    /// Calls one of the two, then yields a LoadedAssetResult or a LoadYieldMarker. Needs the resource until it ends.
    engine::Routine LoadObject(Succeeded onSuccess = {}, Failed onFailed = {})
    {
        return LoadAs(nullptr, std::move(onSuccess), std::move(onFailed));
    }
    /// The same for a template with this component, or for a data asset.
    template<class T> engine::Routine Load(Succeeded onSuccess = {}, Failed onFailed = {})
    {
        return LoadAs(&engine::ClassOf<T>(), std::move(onSuccess), std::move(onFailed));
    }

    virtual engine::Routine LoadAs(const engine::ClassInfo* type, Succeeded onSuccess, Failed onFailed) = 0;
};

} // namespace rvx
