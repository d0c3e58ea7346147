/// Loads built-in content by its path without extension: `Resources::Load<Sprite>("ui/star")`. Package.h has the
/// details.
#pragma once

#include "engine/scene/Preload.h"

namespace engine {

struct Resources {
    /// Registers the loader for a kind of resource that isn't a described data asset. May be called before main:
    /// `static const bool registered = Resources::Register<Sprite>("Sprite", LoadSprite);`
    template<class T> static bool Register(std::string_view kind, ResourceLoader<T> load)
    {
        RegisterResourceKind(typeid(T), {kind, std::move(load)});
        return true;
    }

    template<class T> static std::shared_ptr<T> Load(std::string_view path) { return Package::BuiltIn().Load<T>(path); }
    static Ref<Object> Template(std::string_view path) { return Package::BuiltIn().Template(path); }
    /// `auto request = Resources::LoadAsync<Object>("maps/street"); co_await request; Instantiate(request->Get());`
    template<class T> static std::shared_ptr<Request<T>> LoadAsync(std::string_view path)
    {
        return Package::BuiltIn().LoadAsync<T>(path);
    }
    static void ReleaseUnused() { Package::BuiltIn().ReleaseUnused(); }

    /// Sets the folder of the built-in content, and forgets everything that was loaded. For the start of the program,
    /// and for tests.
    static void SetFolder(std::string folder);
};

} // namespace engine
