/// The built-in content by path without extension: `Resources::Load<Sprite>("ui/star")`. Package.h has the details.
#pragma once

#include "engine/scene/Preload.h"

namespace engine {

struct Resources {
    /// Tells how to load a kind of resource that is no described data asset. May stand before main:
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

    /// Where the built-in content lies. Forgets all that was loaded: for the start of the program, and for tests.
    static void SetFolder(std::string folder);
};

} // namespace engine
