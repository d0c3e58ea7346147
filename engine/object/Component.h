/// Base of everything that is attached to a scene object. An override replaces the base's hook: call it if you want it.
#pragma once

#include "engine/object/Managed.h"
#include "engine/object/Object.h"

#include <string_view>

namespace engine {

class Component : public Managed {
public:
    void Describe(Describer&);

    Object& GetObject() const { return *object; }
    Transform& GetTransform() const { return object->transform; }
    const std::string& Name() const { return object->name; }
    template<class T> Ref<T> Get() const { return object->Get<T>(); }

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool value);
    /// Grows along the tree, depth first. Changes when objects come and go.
    uint32_t TreeOrder() const;
    /// Enabled, and its object active in the tree.
    bool IsRunning() const { return enabled && object->IsActiveInTree(); }

    // Hooks, in the order in which they come. Keep them public: the engine compares their addresses.
    virtual void OnCreated() {} ///< once, when the object is first active, inside the activating call
    virtual void OnEnabled() {} ///< each time it becomes active, inside the call
    virtual void OnStarted() {} ///< once, before its first frame; never inside the activating call
    virtual void OnFixedFrame() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}  ///< after routines, tweens and animators
    virtual void OnPaused(bool) {} ///< the application, not the play
    virtual void OnSceneLoaded(std::string_view) {}
    virtual void OnSceneUnloaded(std::string_view) {}
    virtual void OnDisabled() {}  ///< also at destruction, before OnDestroyed
    virtual void OnDestroyed() {} ///< only if OnCreated has run

private:
    friend class Object;
    friend class World;
    friend class Copier;

    enum State : uint8_t { Created = 1, Enabled = 2, Started = 4, Doomed = 8, Listed = 16, Indexed = 32 };

    Object* object = nullptr;
    ClassInfo* type = nullptr;
    void* self = nullptr; ///< the most derived object
    uint32_t order = 0;   ///< its number in the tree, renewed after changes
    bool enabled = true;
    uint8_t state = 0;
};

/// The object itself, or the one that the component belongs to; null for nothing.
const Object* ObjectOf(const Managed* target);

} // namespace engine
