/// Long-lived services, found in the scene or made at their first use, and kept across scenes. Main thread only.
///
///     class ToastManager : public NewestSingleton<ToastManager> { ... };
///     ToastManager::Instance().ShowMessage(text);
#pragma once

#include "engine/object/World.h"

namespace rvx {

namespace detail {
void NameMadeSingleton(engine::Component& made);
void KeepMadeSingleton(engine::Component& made);
void KeepFoundSingleton(engine::Component& found, size_t count);

/// While the program ends, services that are gone still answer those that follow them.
template<class T> bool CanAnswer(const engine::Ref<T>& instance)
{
    return instance || (instance.Readable() && engine::World::Get().IsQuitting());
}
} // namespace detail

/// Of several the newest is the instance.
template<class T> class NewestSingleton : public engine::Component {
public:
    static T& Instance()
    {
        if (!detail::CanAnswer(instance))
            FindOrMake();
        return *instance;
    }

    void OnCreated() override { instance = static_cast<T*>(this); }

protected:
    /// Loads what the service needs. Not called for one that stands in a scene.
    virtual void OnSingletonCreated() {}

private:
    static void FindOrMake()
    {
        std::vector<engine::Ref<T>> found = engine::FindAll<T>();
        if (!found.empty()) {
            instance = found.front();
            return detail::KeepFoundSingleton(*instance, found.size());
        }
        instance = engine::CreateObject("")->template Add<T>();
        detail::NameMadeSingleton(*instance);
        static_cast<NewestSingleton&>(*instance).OnSingletonCreated();
        detail::KeepMadeSingleton(*instance);
    }

    static inline engine::Ref<T> instance;
};

/// Of several the oldest is the instance: later ones remove themselves.
template<class T> class OldestSingleton : public engine::Component {
public:
    static T& Instance()
    {
        if (!detail::CanAnswer(instance)) {
            instance = engine::FindFirst<T>();
            if (!instance)
                instance = engine::CreateObject(std::string(engine::ClassOf<T>().name))->template Add<T>();
            engine::KeepAcrossScenes(&instance->GetObject());
        }
        return *instance;
    }

    void OnCreated() override { EnsureSingleInstance(); }

protected:
    bool EnsureSingleInstance()
    {
        if (&Instance() == this)
            return true;
        engine::Destroy(this);
        return false;
    }

private:
    static inline engine::Ref<T> instance;
};

} // namespace rvx
