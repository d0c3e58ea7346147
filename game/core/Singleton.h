/// Base classes of services that live long. `Instance` finds the service in the scene or creates it at the first use.
/// Created services are kept when the scene changes. Main thread only.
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

/// Returns true if the instance can be used. While the program ends, this includes destroyed services, because objects
/// that are destroyed after them may still call them.
template<class T> bool CanAnswer(const engine::Ref<T>& instance)
{
    return instance || (instance.Readable() && engine::World::Get().IsQuitting());
}
} // namespace detail

/// If there are several objects of the class, the newest one is the instance.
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
    /// Loads what the service needs. Only called if `Instance` has created the service, not if it was in a scene.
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

/// If there are several objects of the class, the oldest one is the instance. The others remove themselves.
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
